import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Hakka in traditional characters, as in Taiwan; readings of Sixian beside the other accents, numbers = pitch.',
  word: /^[\p{Script=Han}〇]+$/u,
  reading: /^[a-z]+\d+( [a-z]+\d+)*$/,
  files: [
    {
      path: STORE.hakka.words,
      row: ({ word, reading, pos, zh, ...sounds }, place) => ({
        id: place + 1,
        word,
        pos,
        category: '',
        pron_sixian: reading,
        pron_hailu: sounds.hailu,
        pron_dapu: sounds.dapu,
        pron_raoping: sounds.raoping,
        pron_zhaoan: sounds.zhaoan,
        pron_nansixian: sounds.nansixian,
        definition: zh,
        mandarin_equiv: zh,
        synonym: '',
        zhaoan_related: '',
        zhaoan_related_pron: '',
      }),
    },
  ],
} satisfies WordList;
