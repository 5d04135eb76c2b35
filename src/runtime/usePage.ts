import { inject, onScopeDispose, provide, type InjectionKey, type Ref } from 'vue';
import { toast } from './feedback';
import { rememberInPage, topPage, type OpenPage } from './pages';
import { staysFor } from './staysFor';

export interface PageHooks {
  show: Set<() => void>;
  hide: Set<() => void>;
  pullDown: Set<() => unknown>;
  reachBottom: Set<() => void>;
}

export interface PageContext {
  page: OpenPage;
  hooks: PageHooks;
  /** The element that scrolls, once it is drawn. */
  scroller: Ref<HTMLElement | undefined>;
}

export const PAGE: InjectionKey<PageContext> = Symbol('page');

function context(): PageContext {
  const found = inject(PAGE);
  if (!found) throw new Error('Only a screen and its components have a page.');
  return found;
}

/**
 * The page that a screen runs in. A screen's set-up is its load step, and its unmounting its
 * unload step; the hooks below are the steps between.
 */
export function usePage() {
  const { page, scroller } = context();
  return {
    route: page.route,
    query: page.query,
    scroller,
    /** Shows this title in place of the configured one. */
    setTitle(title: string) {
      page.title.value = title;
    },
    /** The value that `remember` stored before a reload. */
    remembered: page.saved,
    remember: (value: unknown) => rememberInPage(page, value),
    /**
     * Like the function of that name, for this page: also false if the user had left it before the
     * call.
     */
    staysFor: (time: number | Promise<unknown>) => staysFor(time, page),
    /** Shows a message about this page, unless the user has left it. */
    async tell(text: string) {
      if (topPage.value === page) await toast(text);
    },
  };
}

function hook<K extends keyof PageHooks>(name: K) {
  return (run: PageHooks[K] extends Set<infer F> ? F : never): void => {
    const hooks = context().hooks[name] as Set<typeof run>;
    hooks.add(run);
    onScopeDispose(() => hooks.delete(run));
  };
}

/** Runs each time the page becomes visible, the first time included. */
export const onPageShow = hook('show');
/** Runs when another page covers this one, or the app goes to the background. */
export const onPageHide = hook('hide');
/** Switches the pull-down gesture on; its indicator closes when the returned promise settles. */
export const onPullDownRefresh = hook('pullDown');
export const onReachBottom = hook('reachBottom');

/**
 * For a part of a page that scrolls by itself: components inside it get this element as `scroller`.
 */
export function useOwnScroller(scroller: Ref<HTMLElement | undefined>): void {
  provide(PAGE, { ...context(), scroller });

  // Some browsers lose the scroll position of a hidden element.
  let place: ScrollToOptions = {};
  onPageHide(() => {
    if (scroller.value) place = { left: scroller.value.scrollLeft, top: scroller.value.scrollTop };
  });
  onPageShow(() => scroller.value?.scrollTo(place));
}
