/** The text as the sheet shows it: dashes at its end are hidden while the user types. */
export const withoutDashes = (text: string): string =>
  text.replace(/[-\u00ad\u2010-\u2015\u2212\ufe63\uff0d]+$/u, '');

/** The text as it is copied: only the usual dashes are removed from its end. */
export const toCopy = (text: string): string => text.replace(/[-\u2013\u2014\u2212\uff0d]+$/u, '');
