import { shallowReactive } from 'vue';
import type { IconName } from './LineIcon';
import type { OpenPage } from './pages';

export interface TabItem {
  pagePath: string;
  text: string;
  icon: IconName;
  /** Path of a picture that takes the icon's place. */
  emblem?: string;
}

/**
 * The texts and tabs of the frame around the screens. The app derives them from its own state, so
 * they are right at every moment and nothing has to be set again after a change.
 */
export const shell = shallowReactive({
  titleOf: (page: OpenPage): string => page.config.window.navigationBarTitleText,
  tabs: (): TabItem[] => [],
  backText: (): string => '',
  /** Says that a tab didn't open. */
  failureText: (): string => '',
  /** Runs at each show of a page, before the page's own show step. */
  beforeShow: (_page: OpenPage): void => undefined,
});
