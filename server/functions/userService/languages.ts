import { Type } from 'typebox';
import { Refusal, done } from '../../answer';
import { changeUser } from '../../accounts/users';
import { action } from '../../dispatch';
import { isInterfaceLanguage, isStudyLanguage } from '../../languages';

const code = Type.String({ maxLength: 32 });

function known(code: string, isKnown: (code: string) => boolean): string {
  if (!isKnown(code)) throw new Refusal(400, 'unknownLanguage');
  return code;
}

export const languageActions = {
  getLanguagePreference: action({
    who: 'signed-in',
    input: {},
    run: (_, { user }) => done({ data: { languagePreference: user.languagePreference } }),
  }),

  saveLanguagePreference: action({
    who: 'signed-in',
    input: { language: code },
    async run({ language }, call) {
      const languagePreference = known(language, isStudyLanguage);
      await changeUser(call, call.user, { languagePreference });
      return done();
    },
  }),

  updateLastLanguage: action({
    who: 'signed-in',
    input: { lastLanguage: code },
    async run({ lastLanguage }, call) {
      await changeUser(call, call.user, { lastLanguage: known(lastLanguage, isStudyLanguage) });
      return done();
    },
  }),

  getAppLanguage: action({
    who: 'signed-in',
    input: {},
    run: (_, { user }) => done({ data: { appLanguage: user.appLanguage } }),
  }),

  updateAppLanguage: action({
    who: 'signed-in',
    input: { appLanguage: code },
    async run({ appLanguage }, call) {
      await changeUser(call, call.user, { appLanguage: known(appLanguage, isInterfaceLanguage) });
      return done();
    },
  }),
};
