export interface ScriptFont {
  file: string;
  /** Puts right what the file says about its own letters. */
  metrics?: FontFaceDescriptors;
}

const packaged = (name: string): ScriptFont => ({ file: `/static/fonts/${name}.woff2` });

/**
 * The packaged faces by family name. Where a language names a face that isn't here, its words stand
 * in other letters, and the app says so beside them; an entry for the face ends that.
 */
export const SCRIPT_FONTS: Partial<Record<string, ScriptFont>> = {
  Hannom: packaged('Hannom'),
  HanziDaQuan: packaged('HanziDaQuan'),
  Huanzhuangzisong: packaged('Huanzhuangzisong'),
  Latin: packaged('Latin'),
  Manchu: packaged('Mengguwen'),
  Mengguwen: packaged('Mengguwen'),
  Naskh: packaged('Naskh'),
  Nushu: packaged('Nushu'),
  Tailue: packaged('Tailue'),
  // The file leaves room for stacks of letters that no word of the language has.
  Tibetan: {
    ...packaged('Tibetan'),
    metrics: { ascentOverride: '115%', descentOverride: '60%' },
  },
  Xixiawen: packaged('Xixiawen'),
  Yiyu: packaged('Yiyu'),
};

/**
 * What stands behind a script's family in a style: a face for Latin and Cyrillic letters with all
 * their marks, then Song faces, because the packaged Han faces hold only the characters that phones
 * lack, and a word should look like one hand wrote it.
 */
export const SCRIPT_FALLBACK =
  'Latin, "Songti SC", STSong, "Noto Serif CJK SC", "Source Han Serif SC", SimSun, serif';
