/*
 * Describes rows that carry pronunciations for several accents under short, romanised or Chinese
 * column names. A helper builds the rows for each accent, and the list adds rows with many columns
 * filled to fix which one wins and in what order the extras follow.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * A pronunciation follows the headword in the dictionary, comes after the meaning on the word
 * screen and is absent from the card.
 */
const bySound = (...names: string[]) =>
  inAny(
    names,
    'sui31',
    { word: '水', definition: '一种液体' },
    {
      dictionary: ['水', 'sui31', '一种液体'],
      card: ['水', '一种液体'],
      detail: ['水', '一种液体', 'sui31'],
    },
  );

/**
 * With both sets of names filled, the word screen takes 釋義 and 四縣腔音讀, the dictionary definition
 * and pron_sixian.
 */
export default [
  ...inAny(
    ['word', '詞目', '词目', '詞', '词'],
    '水',
    { definition: '一种液体' },
    everywhere('水', '一种液体'),
  ),
  ...inAny(
    ['definition', 'meaning', '釋義', '释义'],
    '一种液体',
    { word: '水' },
    everywhere('水', '一种液体'),
  ),
  ...bySound('pron_sixian', 'pinyin', '四縣腔音讀'),
  ...bySound('pron_hailu', 'hailu', '海陸腔音讀'),
  ...bySound('pron_dapu', 'dapu', '大埔腔音讀'),
  ...bySound('pron_raoping', 'raoping', '饒平腔音讀'),
  ...bySound('pron_zhaoan', 'zhaoan', '詔安腔音讀'),
  ...bySound('pron_nansixian', 'nanxian', '南四縣腔音讀'),
  {
    row: {
      word: '水',
      meaning: 'meaning',
      釋義: '釋義',
      definition: 'definition',
      pron_sixian: 'pron_sixian',
      四縣腔音讀: '四縣腔音讀',
      mandarin_equiv: 'mandarin_equiv',
      zhaoan_related: 'zhaoan_related',
      zhaoan_related_pron: 'zhaoan_related_pron',
      synonym: 'synonym',
      category: 'category',
    },
    dictionary: ['水', 'pron_sixian', 'definition'],
    card: ['水', 'definition'],
    detail: [
      '水',
      '釋義',
      '四縣腔音讀',
      'mandarin_equiv',
      'zhaoan_related',
      'zhaoan_related_pron',
      'synonym',
      'category',
    ],
  },
  {
    row: {
      詞目: '水',
      釋義: '一种液体',
      對應國語: '對應國語',
      詔安腔相關字詞: '詔安腔相關字詞',
      詔安腔相關字詞音讀: '詔安腔相關字詞音讀',
      近義詞: '近義詞',
      詞目索引分類: '詞目索引分類',
    },
    detail: [
      '水',
      '一种液体',
      '對應國語',
      '詔安腔相關字詞',
      '詔安腔相關字詞音讀',
      '近義詞',
      '詞目索引分類',
    ],
  },
] satisfies Case[];
