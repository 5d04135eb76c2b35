export interface ScriptFont {
  file: string;
}

const packaged = (name: string): ScriptFont => ({ file: `/static/fonts/${name}.woff2` });

/** The packaged faces by family name. A script without an entry is drawn by the system's faces. */
export const SCRIPT_FONTS: Partial<Record<string, ScriptFont>> = {
  Hannom: packaged('Hannom'),
  HanziDaQuan: packaged('HanziDaQuan'),
  Huanzhuangzisong: packaged('Huanzhuangzisong'),
  Manchu: packaged('Mengguwen'),
  Mengguwen: packaged('Mengguwen'),
  Naskh: packaged('Naskh'),
  Nushu: packaged('Nushu'),
  Tailue: packaged('Tailue'),
  Tibetan: packaged('Tibetan'),
  Xixiawen: packaged('Xixiawen'),
  Yiyu: packaged('Yiyu'),
};

/**
 * What stands behind a script's family in a style: Song faces, because the packaged Han faces hold
 * only the characters that phones lack, and a word should look like one hand wrote it.
 */
export const SCRIPT_FALLBACK =
  '"Songti SC", STSong, "Noto Serif CJK SC", "Source Han Serif SC", SimSun, serif';
