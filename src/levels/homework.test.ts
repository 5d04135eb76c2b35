// @vitest-environment jsdom
import { expect, it } from 'vitest';
import { setLanguage } from '@/i18n';
import english from '@/i18n/catalogues/en';
import chinese from '@/i18n/catalogues/zh-CN';
import { commentToRead, findHomework, isHomeworkId } from './homework';

const of = (language: string, nodeId: string, status: string) => ({ language, nodeId, status });
const list = [
  of('mongolian', 'node40-1-1', 'approved'),
  of('nushu', 'node40-1-2', 'approved'),
  of('nushu', 'node40-1-1', 'pending'),
  of('nushu', 'node40-1-1', 'rejected'),
];

it.each([
  ['nushu', 'node40-1-1', 'pending'],
  ['mongolian', 'node40-1-1', 'approved'],
  ['mongolian', 'node40-1-2', undefined],
])('in %s the homework of %s is %s', (language, nodeId, status) => {
  expect(findHomework(list, language, nodeId)?.status).toBe(status);
});

it('recognises the ids of homework levels', () => {
  const ids = ['node40-1-1', 'node_1_2', 'unit_3', ''];
  expect(ids.map(isHomeworkId)).toEqual([true, false, false, false]);
});

it('translates the standard comments, and leaves those that a reviewer typed', async () => {
  await setLanguage('en');
  for (const key of ['homeworkApprovedComment', 'homeworkRejectedComment'] as const) {
    expect(commentToRead(chinese[key])).toBe(english[key]);
  }
  expect(commentToRead('第三个字少一笔')).toBe('第三个字少一笔');
});
