import { getAudioUrl } from '@/utils/cdn';
import { slots, type Row } from '@/text/record';
import { tiers } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

/** Sentences and their clips stand in two cells, paired by place. */
function pairExamples({ examples, examples_text, examples_audio }: Row): readonly unknown[] {
  if (Array.isArray(examples) && examples.length > 0) return examples;
  const clips = slots(examples_audio, '|');
  return slots(examples || examples_text, '｜')
    .map((text, place) => ({ text, audio: clips[place] ?? '' }))
    .filter(({ text }) => text);
}

const recordingAt = (clip: unknown) =>
  typeof clip === 'string' && clip ? [[getAudioUrl('wenzhouhua', clip)]] : [];

export const wenzhouhua: StudyLanguage = {
  code: 'wenzhouhua',
  source: STORE.wenzhouhua.words,
  byLine: true,
  fields: { meaning: ['definition', 'meaning'] },
  derive: (row) => ({ examples: pairExamples(row) }),
  card: { reading: false },
  font: 'HanziDaQuan',
  emblem: 'wuyu',
  plainTab: true,
  dialectReadings: true,
  handOver: 'wenzhouhuaWordDetail',
  dictionary: {
    search: tiers(['word'], ['meaning']),
    lines: ['meaning'],
    placeholder: 'searchPlaceholderWenzhou',
    setsLanguage: true,
  },
  detail: {
    sections: [
      { label: 'definition', field: 'meaning' },
      {
        label: 'examples',
        field: 'examples',
        list: {
          cutAt: '｜',
          lines: [['text', 'content', 'example']],
          clips: ({ audio, audioUrl }) => recordingAt(audio || audioUrl),
        },
      },
    ],
  },
  voice: {
    clips: ({ word_audio, wordAudio, audio }) => recordingAt(word_audio || wordAudio || audio),
    restarts: true,
  },
};
