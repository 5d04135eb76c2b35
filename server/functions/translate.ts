import { Type } from 'typebox';
import { done, Refusal } from '../answer';
import { countAttempt } from '../accounts/limits';
import { action, type Call } from '../dispatch';
import { tellFailure } from '../firstThisHour';
import { HOUR } from '../time';
import { inTurns } from '../turns';
import { addressOf, LONGEST_SPOKEN } from './speech';

const FOREIGN = ['en', 'ja', 'ko', 'fr', 'ru', 'de', 'es', 'it', 'th', 'vi'];
const LONGEST_TEXT = 5000;

const language = Type.Enum(['zh-CHS', ...FOREIGN]);
const turn = inTurns(4);

/** Logs what is wrong with the service for the operator; the caller hears only that it failed. */
const served = <T>(answer: Promise<T>): Promise<T> =>
  answer.catch((error: Error) => {
    tellFailure('The translation service', error);
    throw new Refusal(503, 'translationFailed');
  });

const callerOf = (call: Call): string => call.user?._id ?? call.ip;

/** Refuses a caller who asks too much of the service. */
const countCall = (call: Call) =>
  countAttempt(call, [{ key: `translate ${callerOf(call)}`, most: 300, within: HOUR }]);

async function translateText(call: Call, text: string, from: string, to: string): Promise<string> {
  const { translator } = call;
  if (!translator) throw new Refusal(503, 'noTranslator');
  if (text.length > LONGEST_TEXT) throw new Refusal(413, 'tooLarge');
  await countCall(call);
  return served(turn(callerOf(call), () => translator.translate(text, from, to)));
}

/** Gives undefined in place of a refusal. */
const ifPossible = <T>(answer: Promise<T>): Promise<T | undefined> =>
  answer.catch((error: unknown) => {
    if (error instanceof Refusal) return undefined;
    throw error;
  });

/** The languages that can be translated into Chinese; none where no service is set up. */
export const translatedLanguages = action({
  who: 'everyone',
  input: {},
  async run(_, call) {
    const { translator } = call;
    if (!translator) return done({ data: [] });
    await countCall(call);
    return done({ data: await served(translator.readable(FOREIGN)) });
  },
});

export const translate = action({
  who: 'everyone',
  input: {
    text: Type.String({ pattern: /\S/ }),
    from: language,
    to: language,
    /** The text is to be heard, too, if its language has a voice. */
    needAudio: Type.Optional(Type.Boolean()),
  },
  async run({ text, from, to, needAudio }, call) {
    const isSpoken = needAudio && text.length <= LONGEST_SPOKEN;
    const audioUrl = isSpoken && (await ifPossible(addressOf(call, from.slice(0, 2), text)));
    const translating = translateText(call, text, from, to);
    if (!audioUrl) return done({ data: { translation: [await translating] } });
    // The sound is an answer too, even if the translation fails.
    const translation = await ifPossible(translating);
    return done({ data: { translation: translation && [translation], audioUrl } });
  },
});
