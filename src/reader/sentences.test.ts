import { expect, it } from 'vitest';
import { sentencesOf } from './sentences';

it('cuts a text into sentences and keeps its paragraphs apart', () => {
  expect(sentencesOf('<b>一。二；三</b>\n四\n\n五！')).toEqual([
    '一。',
    '二；',
    '三',
    '四',
    '',
    '五！',
  ]);
});
