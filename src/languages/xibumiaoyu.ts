import { getCdnBaseUrl } from '@/utils/cdn';
import { first, type Row } from '@/text/record';
import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

const WORD = ['word', 'Hmub'];
const FOLDER = encodeURIComponent('苗语-苗族/西部苗语/mp3');

/**
 * A syllable's file may be named in small or capital letters, with the marks of the word or
 * without.
 */
function syllables(row: Row) {
  return first(row, WORD)
    .split(/\s+/)
    .filter(Boolean)
    .map((syllable) => {
      const plain = syllable.replace(/[^a-z0-9]/gi, '');
      const small = syllable.toLowerCase();
      const names = [small, syllable.toUpperCase(), syllable, plain.toLowerCase(), plain];
      return [...new Set(names)].map((name) => `${getCdnBaseUrl()}/${FOLDER}/${name}.mp3`);
    });
}

export const xibumiaoyu: StudyLanguage = {
  code: 'xibumiaoyu',
  appLanguage: 'hmn',
  source: STORE.xibumiaoyu.words,
  fields: { word: WORD, meaning: ['meaning', 'Chinese', 'definition'] },
  card: { reading: false, meaning: ['definition', 'meaning'], meaningLength: 20 },
  emblem: 'miaoyu',
  plainTab: true,
  routes: { dictionary: '/pages/dict/xibumiaoyu' },
  dictionary: { search: rankedBy(anywhere, 'word', 'meaning'), lines: ['meaning'] },
  detail: {
    fields: { word: ['Hmub'], meaning: ['Chinese'] },
    sections: [{ label: 'definition', field: 'meaning' }],
  },
  voice: { clips: syllables },
};
