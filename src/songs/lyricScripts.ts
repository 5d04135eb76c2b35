import { loadConverter } from '@/vocabulary/conversions';

/** How the lyrics are written for who studies a language. */
export interface LyricScript {
  /** The conversion that writes them, and its form. */
  type: string;
  form?: string;
  /** Whose letters they are, so that the device takes its faces for them. */
  lang?: string;
  look?: 'centred' | 'rtl';
  /** Stands between the words. */
  between?: string;
  /** Of several entries for a word the first one counts, not the last. */
  firstEntry?: true;
  /** Tells that there is no table to write with; without it the lines just stay Chinese. */
  failure?: string;
}

const SCRIPTS = {
  nushu: { type: 'nushu' },
  xiaoerjing: { type: 'xiaoerjing', look: 'rtl' },
  kana: {
    type: 'jiaming',
    form: 'hiragana_no_tone',
    lang: 'ja',
    firstEntry: true,
    failure: 'kanaTableFailed',
  },
  hangul: {
    type: 'yanwen',
    lang: 'ko',
    look: 'centred',
    between: ' ',
    failure: 'hangulTableFailed',
  },
} satisfies Record<string, LyricScript>;

const BY_LANGUAGE: Readonly<Partial<Record<string, LyricScript>>> = {
  liuqiuyu: SCRIPTS.kana,
  chaoxianyu: SCRIPTS.hangul,
  huiyu: SCRIPTS.xiaoerjing,
  weiwueryu: SCRIPTS.xiaoerjing,
  hasakeyu: SCRIPTS.xiaoerjing,
  dongxiangyu: SCRIPTS.xiaoerjing,
};

export const lyricScriptOf = (language: string): LyricScript =>
  (Object.hasOwn(BY_LANGUAGE, language) && BY_LANGUAGE[language]) || SCRIPTS.nushu;

export type Write = (text: string) => string;

/** Undefined when there is no table to write with. */
export async function loadWriter(script: LyricScript): Promise<Write | undefined> {
  const { type, form, firstEntry, between } = script;
  const converter = await loadConverter(type, form, { firstEntry });
  if (!converter || between === undefined) return converter?.write;
  return (text) =>
    converter
      .pieces(text)
      .map(({ source, entry }) => entry ?? source)
      .join(between);
}
