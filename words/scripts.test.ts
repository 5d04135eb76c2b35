import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { longest, walk } from '@/text/convert';
import { makeScripts } from './scripts';
import { readings } from './sounds';
import { at, table } from './table';

it('the store holds what the syllables say; `npm run scripts` brings it up to date', () => {
  const old = makeScripts().filter(
    ([path, text]) => readFileSync(at(`../content/${path}`), 'utf8') !== text,
  );
  expect(old.map(([path]) => path)).toEqual([]);
});

it.each([
  ['hiragana', 'katakana'],
  ['devanagari', 'siddham'],
])('%s and %s spell each syllable with the same letters', (one, other) => {
  const partners = new Map<string, string>();
  const faults = table('syllables.csv').filter((row) => {
    const letters = [...(row[one] ?? '')];
    const others = [...(row[other] ?? '')];
    return (
      letters.length !== others.length ||
      letters.some((letter, place) => {
        const partner = others[place] ?? '';
        if (!partners.has(letter)) partners.set(letter, partner);
        return partners.get(letter) !== partner;
      })
    );
  });
  expect(faults).toEqual([]);
});

const words = new Map(
  readings
    .filter(({ reading }) => reading.includes(' '))
    .flatMap(({ forms, reading }) => forms.map((form) => [form, reading] as const)),
);

it.each([
  ['一家银行行长', '一 家 yín háng háng zhǎng'],
  ['人参', 'rén shēn'],
  ['有人参加', '有 rén cān jiā'],
  ['房子著火', 'fáng zi zháo huǒ'],
  ['坐着火车', '坐 zhe huǒ chē'],
  ['学校对学生', 'xué xiào 对 xué sheng'],
  ['类似的', 'lèi sì 的'],
  ['那只狗，这只是一只狗', 'nà zhī 狗 ， zhè zhǐ shì yī zhī 狗'],
  ['吃不了，不了解', '吃 bù liǎo ， bù liǎo jiě'],
  ['我以为你为他', '我 yǐ wéi 你 wèi tā'],
  ['没空，所有空间', 'méi kòng ， suǒ yǒu 空 间'],
  ['在行，在行李里', 'zài háng ， zài xíng li 里'],
  ['种树，这种树', 'zhòng shù ， zhè zhǒng 树'],
  ['四周一只鸟，很多只是借口', 'sì zhōu yī zhī 鸟 ， 很 duō zhǐ shì 借 口'],
  ['多种树，很多种树', '多 zhòng shù ， hěn duō zhǒng 树'],
  ['上当，早上当然', 'shàng dàng ， zǎo shàng 当 然'],
  ['理论上当然，多种花卉', '理 论 shàng dāng rán ， duō zhǒng huā huì'],
  ['只能干等，这只剩一个', '只 néng gān děng ， zhè zhǐ shèng 一 个'],
  ['身为你的朋友，睡不着', 'shēn wéi nǐ 的 朋 友 ， shuì bu zháo'],
  ['有空着的，边想着想法', 'yǒu kōng zhe 的 ， 边 xiǎng zhe xiǎng 法'],
])('a word changes a sound only where it is meant: %s', (text, read) => {
  const pieces = walk(text, [longest(words)]);
  expect(pieces.map(({ source, entry = source }) => entry).join(' ')).toBe(read);
});
