import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(['word', '词条'], 'shzu', { definition: '水' }, everywhere('shzu', '水')),
  ...inAny(['definition', '释义', 'meaning'], '水', { word: 'shzu' }, everywhere('shzu', '水')),
  ...inAny(
    ['pronunciation', 'phonetic'],
    'ʂdzu',
    { word: 'shzu', meaning: 'meaning', 释义: '释义', definition: '水', pos: '名词' },
    {
      dictionary: ['shzu', 'ʂdzu', '名词', '水'],
      card: ['shzu', '水'],
      detail: ['shzu', 'ʂdzu', '水'],
    },
  ),
] satisfies Case[];
