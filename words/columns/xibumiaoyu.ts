import { everywhere, inAny, type Case } from '../columnCase';

export default [
  ...inAny(['word', 'Hmub'], 'dej', { meaning: '水' }, everywhere('dej', '水')),
  ...inAny(['meaning', 'Chinese', 'definition'], '水', { word: 'dej' }, everywhere('dej', '水')),
  {
    row: {
      word: 'word',
      Hmub: 'Hmub',
      meaning: 'meaning',
      Chinese: 'Chinese',
      definition: 'definition',
    },
    dictionary: ['word', 'meaning'],
    card: ['word', 'definition'],
    detail: ['Hmub', 'Chinese'],
  },
] satisfies Case[];
