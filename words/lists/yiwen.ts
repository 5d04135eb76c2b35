import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Western Ningyuan Pinghua (Zhonghe) in Chinese characters, or in phonetic transcription where no character is known; raised numbers = pitch, l is also said as n or ȵ.',
  word: /^(\p{Script=Han}+|[^\s\d\p{Script=Han}]+[¹²³⁴⁵]( [^\s\d\p{Script=Han}]+[¹²³⁴⁵])*)$/u,
  reading: /^[^\s\d~–]+[¹²³⁴⁵]( [^\s\d~–]+[¹²³⁴⁵])*$/,
  files: [
    {
      path: STORE.yiwen.words,
      row: ({ word, reading, zh, en }) => ({
        word,
        dialect: word,
        phonetic: reading,
        mandarin: zh,
        usage: '',
        english: en,
      }),
    },
  ],
} satisfies WordList;
