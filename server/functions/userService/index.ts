import { accountActions } from './account';
import { administrationActions } from './administration';
import { languageActions } from './languages';
import { profileActions } from './profile';
import { signInActions } from './signIn';

export const userService = {
  ...signInActions,
  ...profileActions,
  ...languageActions,
  ...accountActions,
  ...administrationActions,
};
