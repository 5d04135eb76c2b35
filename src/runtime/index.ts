export { takeBackButton } from './backButton';
export { actionSheet, confirm, hideLoading, showLoading, toast } from './feedback';
export type { Question } from './feedbackParts';
export {
  back,
  checkPage,
  getCurrentPages,
  pageExists,
  push,
  redirect,
  relaunch,
  switchTab,
} from './pages';
export { LineIcon, type IconName } from './LineIcon';
export { ignoreSecondTap } from './secondTap';
export { staysFor } from './staysFor';
export { pageAddress, decodeText } from './url';
export {
  onPageHide,
  onPageShow,
  onPullDownRefresh,
  onReachBottom,
  useOwnScroller,
  usePage,
} from './usePage';
