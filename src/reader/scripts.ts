import { CONVERSIONS } from '@/vocabulary/conversions';

/** The screens that convert a text of the user's own, each with its script. */
export const CONVERTERS: Readonly<Record<string, string>> = {
  '/pages/memo/xiaoerjing-converter': 'xiaoerjing',
  '/pages/memo/hanyujiaming-converter': 'jiaming',
  '/pages/memo/hanyuyangwen-converter': 'yanwen',
};

/** The conversions that are offered; the others are reached by their address. */
export const OFFERED = CONVERSIONS.slice(0, 10).map(({ type }) => type);

export const readerOf = (type: string): string =>
  `/pages/read/${type === 'nushu' ? 'book' : type}-reader`;
