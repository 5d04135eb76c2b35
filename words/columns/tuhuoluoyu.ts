import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(['word', '词汇'], 'war', { definition: '水' }, everywhere('war', '水')),
  ...inAny(['definition', 'meaning', '中文释义'], '水', { word: 'war' }, everywhere('war', '水')),
  ...inAny(
    ['grammar', '中文语法'],
    '中性名词',
    { 词汇: '词汇', word: 'war', 中文释义: '中文释义', meaning: 'meaning', definition: '水' },
    {
      dictionary: ['war', '水', '中性名词'],
      card: ['war', '水'],
      detail: ['war', '水', '中性名词'],
    },
  ),
] satisfies Case[];
