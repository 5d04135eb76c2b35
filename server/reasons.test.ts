import { expect, it } from 'vitest';
import { REASONS } from './reasons';

// The app has type settings of its own, so its modules are named as plain text here.
const { default: texts } = await import('../src/i18n/catalogues/zh-CN' as string);

it('gives no reason that the app has no words for', () => {
  const wanted = Object.entries(REASONS).map(([reason, text]) => [`refused_${reason}`, text]);
  expect(texts).toMatchObject(Object.fromEntries(wanted));
});
