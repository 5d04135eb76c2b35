import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { countAttempt } from '../accounts/limits';
import { action } from '../dispatch';
import { HOUR } from '../time';

const LANGUAGES = ['zh-CHS', 'en', 'ja', 'ko', 'fr', 'ru', 'de', 'es', 'it', 'th', 'vi'];
const LONGEST_TEXT = 5000;

const language = Type.Enum(LANGUAGES);

export const translate = action({
  who: 'everyone',
  input: { text: Type.String({ pattern: /\S/ }), from: language, to: language },
  async run({ text, from, to }, call) {
    if (!call.translator) throw new Refusal(503, 'noTranslator');
    if (text.length > LONGEST_TEXT) throw new Refusal(413, 'tooLarge');
    await countAttempt(call, [{ key: `translate ${call.ip}`, most: 300, within: HOUR }]);
    const translation = await call.translator(text, from, to).catch((error: Error) => {
      console.error(error.message);
      throw new Refusal(503, 'translationFailed');
    });
    return done({ data: { translation: [translation] } });
  },
});
