const FOLDER = '道家云篆/太上洞玄灵宝无量度人上品妙经字符图大全/png';
const MOST = 8;

/** The pictures that one character may have; the first has no number. */
export const cloudSealPictures = (character: string): string[] =>
  Array.from({ length: MOST }, (_, index) => `${FOLDER}/${character}${index ? index + 1 : ''}.png`);

/**
 * The catalogue of all cloud seals: the names of their pictures, each with a title and a line
 * below.
 */
export const CATALOGUE = '道家云篆/mapping.json';
export const CATALOGUE_PICTURES = '道家云篆/道教字符图片大全';
