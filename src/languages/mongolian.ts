import { mongolianAudioBaseUrl } from '@/config';
import { first, type Row } from '@/text/record';
import { sixQuestions } from '@/text/rules';
import { markless, rankedBy } from './dictionary';
import { soundParts } from '@/text/soundParts';
import type { StudyLanguage } from './types';

/** The archive's two collections name a clip by the word's transcription. */
function recording(row: Row) {
  const name = first(row, ['transcription']).trim();
  if (!mongolianAudioBaseUrl || !name) return [];
  const clip = (folder: string, file: string) =>
    `${mongolianAudioBaseUrl}/${folder}/imagedata/soundmp3?soundPath=menghan_snd/${encodeURIComponent(file)}.mp3`;
  return [[clip('p06', name), clip('p01', name.replaceAll('/', '-'))]];
}

export const mongolian: StudyLanguage = {
  code: 'mongolian',
  source: '蒙古文-蒙古语/蒙古文单词卡/mongolian.csv',
  course: '蒙古文-蒙古语/关卡和题库/data.json',
  fields: { word: ['word', 'mongol_word'], meaning: ['translation', 'definition'] },
  derive: soundParts,
  card: {
    reading: [['transcription', 'pinyin']],
    badge: ['Part of Speech', 'partOfSpeech'],
    vertical: true,
  },
  font: 'Mengguwen',
  direction: 'vertical',
  emblem: 'mengguwen',
  keyboard: true,
  routes: {
    dictionary: '/pages/dict/mengguyuvue',
    detail: '/pages/wordDetail/mongolianWordDetail',
  },
  dictionary: {
    search: markless(
      rankedBy(sixQuestions, 'word', 'transcription', 'meaning', 'phonetic', 'definition_eng'),
    ),
    lines: [
      { field: 'transcription', label: 'phoneticLabel' },
      'phonetic',
      'meaning',
      { field: 'definition_eng', senses: true },
    ],
    badge: 'partOfSpeech',
    keyboard: true,
    setsLanguage: true,
  },
  detail: {
    badge: 'partOfSpeech',
    sections: [
      { label: 'transcription', field: 'transcription' },
      { label: 'ipa', field: 'ipa' },
      { label: 'cyrillic', field: 'cyrillic' },
      { label: 'definition', field: 'meaning', senses: true },
      { label: 'englishDefinition', field: 'definition_eng', senses: true },
    ],
  },
  voice: { clips: recording },
};
