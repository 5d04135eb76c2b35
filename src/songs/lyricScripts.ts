import type { TextKey } from '@/i18n';
import { loadConverter } from '@/vocabulary/conversions';

/** The script in which learners of a language read the lyrics. */
export interface LyricScript {
  /** The conversion that writes the lyrics (`src/vocabulary/conversions.ts`), and its form. */
  type: string;
  form?: string;
  /** The language code of the text, so that the device picks a font for it. */
  lang?: string;
  look?: 'centred' | 'rtl';
  /** Text between the words. */
  between?: string;
  /** Of several entries for a word the table's first one is used, not its last. */
  firstEntry?: true;
  /**
   * Text key of the message when the table doesn't load. Without it the lines stay Chinese
   * silently.
   */
  failure?: TextKey;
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

/** Undefined when the table didn't load. */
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
