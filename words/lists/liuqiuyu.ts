import { island } from '../island';

export default island('首里', {
  spelling:
    'Okinawan of Shuri in hiragana, with its sounds in Latin letters as Japanese is romanised.',
  word: /^[\p{Script=Hiragana}ー]+$/u,
  reading: /^[a-z]+$/,
});
