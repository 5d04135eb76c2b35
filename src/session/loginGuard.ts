import { redirect } from '@/runtime';
import { SIGN_IN } from './toSignIn';
import { clearUserData, getToken, getUserInfo } from './user';

/** Screens that need an account; a route belongs to the list when it contains an entry. */
const PROTECTED = [
  'pages/mine/editProfile',
  'pages/mine/registerProfile',
  'pages/level/play',
  'pages/level/listening',
  'pages/level/choose',
  'pages/yinpin/recording',
  'pages/yinpin/word-list',
  'pages/yinpin/language-management',
];

const isWellFormed = (token: string | null): boolean =>
  token !== null &&
  /^(v2_h5_|h5_token_|user_)/.test(token) &&
  token.length >= 20 &&
  token.split('_').length >= 3;

/**
 * Runs at each show of a page; leads a guest away from protected screens, to the sign-in screen.
 */
export function loginGuard(route: string): void {
  if (!PROTECTED.some((entry) => route.includes(entry))) return;
  const user = getUserInfo();
  if (!user || !isWellFormed(getToken())) clearUserData();
  else if (user.id) return;
  void redirect(SIGN_IN);
}
