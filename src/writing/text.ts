/** While a text is written, the dashes at its end don't count yet. */
export const withoutDashes = (text: string): string =>
  text.replace(/[-\u00ad\u2010-\u2015\u2212\ufe63\uff0d]+$/u, '');

/** What is copied keeps the rarer ones. */
export const toCopy = (text: string): string => text.replace(/[-\u2013\u2014\u2212\uff0d]+$/u, '');
