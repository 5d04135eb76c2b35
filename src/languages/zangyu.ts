import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const zangyu: StudyLanguage = {
  code: 'zangyu',
  appLanguage: 'bo',
  source: STORE.zangyu.words,
  course: STORE.zangyu.levels,
  fields: {
    word: ['word', '藏文'],
    reading: ['transliteration', 'pinyin', '转写'],
    meaning: ['definition', 'meaning', '释义'],
  },
  forms: () => import('./forms/zangyu'),
  card: { meaningLength: 30 },
  font: 'Tibetan',
  dictionary: {
    badge: 'wordClass',
    failure: 'readDataFailed',
    copyKey: 'lang_registry_dict_zangyu',
    setsLanguage: true,
    handOver: 'zangyuWordDetail',
  },
  detail: {
    source: STORE.zangyu.dictionary,
    sections: [
      { label: 'latinTranscription', field: 'reading' },
      { label: 'partOfSpeech', field: 'wordClass' },
      { label: 'definition', field: 'meaning', senses: true },
    ],
  },
  voice: { speech: { call: 'zangyuTTS', tags: ['bo'] } },
};
