// @vitest-environment jsdom
import { beforeAll, expect, it } from 'vitest';
import { setLanguage } from '@/i18n';
import { loadHanzi } from '@/text/hanzi';
import { ethnicGroupsNamed } from './ethnicGroups';

beforeAll(loadHanzi);

// The second row finds nothing because only the translated and the Latin name are searched, so 壮
// from an English reader matches neither.
it.each([
  ['en', ' zhuang', ['壮族']],
  ['en', '壮', []],
  ['en', ' ', []],
  ['zh-TW', '壯', ['壮族']],
])('to a reader of %s, "%s" names %j', async (reader, text, groups) => {
  await setLanguage(reader);
  expect(ethnicGroupsNamed(text)).toEqual(groups);
});
