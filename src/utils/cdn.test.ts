/*
 * Runs tables of paths and addresses through the three functions of `cdn.ts` and compares the
 * results with what the configured base address gives.
 */
import { expect, it, vi } from 'vitest';
import { getAudioUrl, getCdnBaseUrl, getCdnUrl, isBelow } from './cdn';

const base = getCdnBaseUrl();
/**
 * The folder name is expected encoded here, while `getCdnUrl` must leave Chinese names as they
 * are.
 */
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

it.each([
  ['/content/书/a.txt', true],
  ['https://app.example/content/a.txt', true],
  ['/content/../api/files/a.png', false],
  ['/content/%2E%2E/api/files/a.png', false],
  ['/contents/a.txt', false],
  ['//other.example/content/a.txt', false],
  ['https://other.example/content/a.txt', false],
  ['https://', false],
])('%s is below /content: %s', (address, isThere) => {
  vi.stubGlobal('location', { origin: 'https://app.example' });
  expect(isBelow('/content', address)).toBe(isThere);
});
