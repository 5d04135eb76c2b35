import { Readable } from 'node:stream';
import type { Answer } from './answer';

/** A list that is too long to lie in memory whole, as an answer's `data`. */
export class InParts<T = unknown> {
  constructor(readonly parts: AsyncIterable<T[]>) {}
}

async function* write(fields: Answer, { parts }: InParts): AsyncGenerator<string> {
  const end = ']}}';
  yield JSON.stringify({ result: { ...fields, data: [] } }).slice(0, -end.length);
  let joint = '';
  for await (const part of parts) {
    if (part.length === 0) continue;
    yield joint + JSON.stringify(part).slice(1, -1);
    joint = ',';
  }
  yield end;
}

/** The JSON of an `InParts` answer: each part is read when the caller has taken the one before. */
export function sentInParts({ data, ...fields }: Answer): Readable | undefined {
  return data instanceof InParts
    ? Readable.from(write(fields, data), { objectMode: false })
    : undefined;
}
