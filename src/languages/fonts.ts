export interface ScriptFont {
  file: string;
  /** The face comes in numbered files, each with the characters of one range. */
  ranges?: readonly string[];
}

const packaged = (name: string): ScriptFont => ({ file: `/static/fonts/${name}.woff2` });

/**
 * Where each file of the rare characters of the Kangxi dictionary begins and ends. The common characters
 * are in none of them: a phone would fetch the file in vain.
 */
const KANGXI =
  `3400-3978 3979-3E79 3E7A-4305 4306-4792 4793-4C17 4C18-4DBF,U+9FA6-20788 20789-211E2 211E3-21EEB 21EEC-227A7 227A8-230E8 230E9-23AE6 23AE7-245EB 245EC-24FA2 24FA3-2593B 2593C-26094 26095-2693B 2693F-2711E 2711F-27795 27796-27E87 27E88-287C0 287C1-291AF 291B0-298FD 298FE-2A0D5 2A0D6-2CE75`.split(
    /\s+/,
  );

/**
 * The packaged faces by family name. Where a language names a face that isn't here, its words stand
 * in other letters, and the app says so beside them; an entry for the face ends that.
 */
export const SCRIPT_FONTS: Partial<Record<string, ScriptFont>> = {
  Hannom: packaged('Hannom'),
  HanziDaQuan: packaged('HanziDaQuan'),
  Huanzhuangzisong: packaged('Huanzhuangzisong'),
  Kangxi: { file: '/static/fonts/Kangxi/#.woff2', ranges: KANGXI },
  Latin: packaged('Latin'),
  Manchu: packaged('Mengguwen'),
  Mengguwen: packaged('Mengguwen'),
  Naskh: packaged('Naskh'),
  Nushu: packaged('Nushu'),
  Phagspa: packaged('Phagspa'),
  Siddham: packaged('Siddham'),
  Tailue: packaged('Tailue'),
  Tibetan: packaged('Tibetan'),
  Xixiawen: packaged('Xixiawen'),
  Yiyu: packaged('Yiyu'),
};

/**
 * Faces that an operator can lay into the content store, where no free one exists or the packaged
 * one lacks characters.
 */
export const STORE_FONTS: Partial<Record<string, string>> = Object.fromEntries(
  Object.entries({
    Huanzhuangzisong: 'HUANZHUANGZISONG',
    Jiaguwen: 'bnujgw',
    Yangwen: 'yangwen',
    NAXI: 'naxidongba-Regular',
    Yiwen: 'Yiwen',
    Shuishu: 'shuishu',
    Diannanguyiwen: 'diannanguyiwen',
    ZhongshanZhuan: 'zhongshanzhuan',
    ChuguoBoshu: 'chuguoboshu',
    NiaoChongZhuan: 'niaochongzhuan',
    DaojiaYunzhuan: 'daojiaoyunzhuan',
  }).map(([family, name]) => [family, `静态资源/字体/${name}.ttf`]),
);

/**
 * The faces behind a script's own: one for Latin and Cyrillic letters with all their marks, then
 * Song faces, because the packaged Han faces hold only the characters that phones lack, and a word
 * should look like one hand wrote it.
 */
export const SCRIPT_FALLBACK =
  'Latin, "Songti SC", STSong, "Noto Serif CJK SC", "Source Han Serif SC", SimSun, serif';
