import type { Case } from '../columnCase';

export default [
  {
    row: { word: '村长', 角色名称: '慢羊羊', meaning: '羊村村长', 简介: '动作很慢' },
    dictionary: ['村长', '慢羊羊', '羊村村长'],
    card: ['村长', '慢羊羊', '羊村村长'],
    detail: ['村长', '羊村村长', '动作很慢'],
  },
  {
    row: {
      word: '村长',
      角色名称: '慢羊羊',
      拼音: 'màn yáng yáng',
      meaning: '羊村村长',
      definition: '年长的发明家',
      简介: '动作很慢',
    },
    dictionary: ['村长', 'màn yáng yáng', '羊村村长'],
    card: ['村长', '慢羊羊', '羊村村长'],
    detail: ['村长', '羊村村长', 'màn yáng yáng', '年长的发明家'],
  },
] satisfies Case[];
