// @vitest-environment jsdom
import { readFileSync } from 'node:fs';
import { beforeAll, expect, it, vi } from 'vitest';
import { setLanguage } from '@/i18n';
import { APP_LANGUAGES } from '@/i18n/languages';
import { readsChinese } from '@/i18n/translation';
import { ethnicName } from '@/recording/ethnicGroups';
import { meaningTold } from '@/recording/meaningTold';
import { placeOf } from '@/recording/regions';
import { allMeanings, translate } from '@/vocabulary/meanings';

beforeAll(() => {
  vi.stubGlobal(
    'fetch',
    async (url: string) => new Response(readFileSync(url.slice(url.indexOf('content/')))),
  );
});

const words = Object.keys(
  JSON.parse(readFileSync('content/语言音频录制/录制词汇/word_frequency.json', 'utf8')) as object,
);
const provinces = Object.keys(
  JSON.parse(readFileSync('public/static/regions.json', 'utf8')) as object,
);

const readers = APP_LANGUAGES.map(({ code }) => code).filter((code) => !readsChinese(code));

it.each(readers)('speakers who read %s are told what each word to record means', async (reader) => {
  await allMeanings(reader);
  const untold = [...words, ...provinces].filter(
    (word) => translate(word, {}, reader).language !== reader,
  );
  expect(untold).toEqual([]);
});

it.each([
  ['zh-CN', '国家', '', '广东省广州市', '壮族'],
  ['zh-TW', '国家', '國家', '廣東省廣州市', '壯族'],
  ['en', '国家', 'country; state', 'Guangdong 广州市', 'Zhuang'],
])('%s: a word, a place and a people', async (reader, word, meaning, place, people) => {
  await setLanguage(reader);
  await allMeanings(reader);
  expect(meaningTold(word)).toBe(meaning);
  expect(placeOf({ province: '广东省', city: '广州市' })).toBe(place);
  expect(ethnicName('壮族')).toBe(people);
});
