/* No screen of the app uses this module: it is offered to other callers. */
import { PAGES } from '../pages.config';
import type { TextKey } from './';

/** Titles of routes that links may still name although they have no page of their own. */
const FORMER_ROUTES: Record<string, TextKey> = {
  'pages/enter/practice': 'practice',
  'pages/read/nushu-detail': 'nushuReader',
  'pages/zaozi/zifuzhizuo': 'characterSynthesisTool',
  'pages/daojiayunzhuan/daojiaoyunzhuantongyi': 'daojiaoyunzhuan',
};

/** Catalogue key of a route's title (the route without its leading "/"), or "". */
export const getTitleFromRoute = (route: string): TextKey | '' =>
  PAGES.get(route)?.titleKey ?? FORMER_ROUTES[route] ?? '';
