/**
 * A program of its own: speaks what it reads, in the voice that it is called with, and writes a WAV
 * file to its output. Without the speech package it writes nothing.
 */
import { text } from 'node:stream/consumers';

const FILE = 'clip.wav';
const { default: createSpeaker } = await import('espeak-ng').catch((error) => {
  if (error.code !== 'ERR_MODULE_NOT_FOUND') throw error;
  process.exit();
});
// Without the line feed, the last character would be misread.
const letters = new TextEncoder().encode(`${await text(process.stdin)}\n`);
let place = 0;

const { FS } = await createSpeaker({
  arguments: ['-v', process.argv[2], '-w', FILE, '--stdin'],
  stdin: () => letters[place++] ?? null,
  print: () => {},
  printErr: () => {},
});
process.stdout.write(FS.readFile(FILE));
