import { expect, it, vi } from 'vitest';
import type { StudyLanguage } from '@/languages';
import type { Inflection } from '@/text/forms';
import type { Row } from '@/text/record';
import { otherForms } from './otherForms';

const rules: Inflection = {
  write: (text) => text,
  beginningsOf: (name) => [[name, /^(ин|ы)?$/]],
};
const words = ['дом', 'дома', 'домик', 'у дома'].map((word): Row => ({ word }));
const [house, exact, small, phrase] = words;

const finder = (forms: StudyLanguage['forms']) =>
  otherForms(
    words,
    { code: 'x', forms },
    () => '',
    (word) => [String(word.word)],
  );

it('forms come behind what is just this, and before what only holds it', async () => {
  const add = finder(async () => ({ default: rules }));
  expect(await add('домин', [phrase!])).toEqual([house, phrase]);
  expect(await add('домы', [small!, phrase!])).toEqual([house, small, phrase]);
  expect(await add('дома', [exact!, phrase!])).toEqual([exact, phrase]);
});

it('rules that fail cost no hit and are asked for again; late ones complete the answer', async () => {
  const load = vi.fn<NonNullable<StudyLanguage['forms']>>().mockRejectedValue(new Error('offline'));
  const add = finder(load);
  expect(await add('домин', [phrase!], () => undefined)).toEqual([phrase]);
  load.mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 400));
    return { default: rules };
  });
  const retry = vi.fn();
  expect(await add('домин', [phrase!], retry)).toEqual([phrase]);
  await vi.waitFor(() => expect(retry).toHaveBeenCalledOnce());
  expect(await add('домин', [phrase!])).toEqual([house, phrase]);
});
