/*
 * Checks interchangeable columns along with two clean-ups of the text itself: bracketed characters
 * after a headword and circled numbers in a meaning.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * 'みじ【水】' is cut to 'みじ' except on the card. '①水②雨水' is broken before ② into two lines on the word
 * screen.
 */
export default [
  ...inAny(
    ['word', 'wordRaw', '词头', 'character'],
    'みじ【水】',
    { writing: 'mizi', meaning: '水' },
    {
      dictionary: ['みじ', 'mizi', '水'],
      card: ['みじ【水】', 'mizi', '水'],
      detail: ['みじ', 'mizi', '水'],
    },
  ),
  ...inAny(
    ['writing', '写法', 'romanization', '罗马字', 'pinyin'],
    'mizi',
    { word: 'みじ', meaning: '水' },
    everywhere('みじ', 'mizi', '水'),
  ),
  ...inAny(
    ['meaning', 'definition', '汉语释义', '含义'],
    '水',
    { word: 'みじ' },
    everywhere('みじ', '水'),
  ),
  {
    row: {
      word: 'みじ',
      pinyin: 'pinyin',
      写法: '写法',
      writing: 'writing',
      含义: '含义',
      汉语释义: '①水②雨水',
      meaning: 'meaning',
      方言: '首里',
      常用例: 'みじ飲むん',
    },
    dictionary: ['みじ', 'writing', 'meaning'],
    card: ['みじ', 'writing', 'meaning'],
    detail: ['みじ', '写法', '首里', '①水\n②雨水', '含义', 'みじ飲むん'],
  },
] satisfies Case[];
