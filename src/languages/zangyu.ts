import type { StudyLanguage } from './types';

export const zangyu: StudyLanguage = {
  code: 'zangyu',
  appLanguage: 'bo',
  source: '藏语-藏族语言/藏语字典/zangyu.csv',
  course: '藏语-藏族语言/关卡目录/zangyu_data.json',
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
    source: '藏语-藏族语言/藏语字典/藏汉大辞典.json',
    sections: [
      { label: 'latinTranscription', field: 'reading' },
      { label: 'partOfSpeech', field: 'wordClass' },
      { label: 'definition', field: 'meaning', senses: true },
    ],
  },
  voice: { speech: { call: 'zangyuTTS', tags: ['bo'] } },
};
