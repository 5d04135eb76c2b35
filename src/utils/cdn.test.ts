import { expect, it } from 'vitest';
import { getAudioUrl, getCdnBaseUrl, getCdnUrl } from './cdn';

const base = getCdnBaseUrl();
const wenzhou = `${base}/${encodeURIComponent('汉族温州话')}/Audio`;

it.each([
  ['女书词汇音频文件/nushu.csv', `${base}/女书词汇音频文件/nushu.csv`],
  ['/fonts/a.ttf', `${base}/fonts/a.ttf`],
  ['//double', `${base}//double`],
  ['https://example.org/a', 'https://example.org/a'],
  ['', ''],
  [undefined, ''],
])('getCdnUrl(%s)', (path, url) => expect(getCdnUrl(path)).toBe(url));

it.each([
  ['wenzhouhua', 'a.mp3', `${wenzhou}/a.mp3`],
  ['wenzhouhua', 'Audio/a.mp3', `${wenzhou}/a.mp3`],
  ['yueyu', 'a.mp3', `${base}/cloudstorage/a.mp3`],
  ['yueyu', 'Audio/a.mp3', `${base}/cloudstorage/a.mp3`],
  ['yueyu', 'cloudstorage/a.mp3', `${base}/cloudstorage/a.mp3`],
  ['yueyu', 'http://example.org/a.mp3', 'http://example.org/a.mp3'],
  ['yueyu', '', ''],
])('getAudioUrl(%s, %s)', (language, path, url) => {
  expect(getAudioUrl(language, path)).toBe(url);
});
