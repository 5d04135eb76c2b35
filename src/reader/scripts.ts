import { CONVERSIONS } from '@/vocabulary/conversions';

/** The conversions that are offered; the others are reached by their address. */
export const OFFERED = CONVERSIONS.slice(0, 10).map(({ type }) => type);

export const readerOf = (type: string): string =>
  `/pages/read/${type === 'nushu' ? 'book' : type}-reader`;
