import { setImmediate } from 'node:timers/promises';
import { expect, it } from 'vitest';
import { inTurns } from './turns';

it('runs two pieces of work at a time, and lets nobody wait for all the work of another', async () => {
  const turn = inTurns(2);
  const began: string[] = [];
  let underWay = 0;
  let most = 0;
  const work = async (caller: string) => {
    began.push(caller);
    most = Math.max(most, ++underWay);
    await setImmediate();
    underWay--;
    if (caller === 'x') throw new Error('no answer');
  };
  const answers = [...'aaaaaaxb'].map((caller) => turn(caller, () => work(caller)));
  const failed = (await Promise.allSettled(answers)).filter(({ status }) => status === 'rejected');
  expect([began.join(''), failed.length, most, underWay]).toEqual(['aaaxbaaa', 1, 2, 0]);
});
