import { endings, NOTHING, type Beginning, type Inflection } from '@/text/forms';

/** One spelling where people have several: っちゅ is also ちゅ, をぅん うぅん, and しぇー せー. */
const write = (text: string): string =>
  text
    .trim()
    .replace(/^っ(?=.)/, '')
    .replace(/をぅ/g, 'うぅ')
    .replace(/んー/g, 'んん')
    .replace(/([てでとど])[ぇぉ]/g, '$1')
    .replace(/しぇ/g, 'せ')
    .replace(/じぇ/g, 'ぜ')
    .replace(/ちぇ/g, 'て');

const NOUN = endings(
  'んちゃー ぬちゃー ちゃー ぐゎー',
  'ぬ が んかい かい に なかい から さーに っし とぅ やか までぃ うてぃ うぅてぃ うとーてぃ んじ びけーん ぐとぅ',
  'や ん どぅ んでぃ',
  'どー やん やる やさ やしが やくとぅ やが やみ やらー やてぃ やてぃん やたん やんどー あらん ' +
    'やいびーん やいびーる やいびーが やいびーみ やいびーさ やいびーしが やいびーたん やいびたん でーびる',
);
/** With や, the last sound of a word changes: くり becomes くれー, いゆ いよー, and むん むのー. */
const LAST = 'いきぎしじちにびみりぃうくぐすぬぶむゆるぅゅん';
const WITH_YA = 'えけげせぜてねべめれぇおこごそのぼもよろぉょの';
const withYa = (name: string): string => {
  const place = LAST.indexOf(name.slice(-1));
  return write(`${place < 0 ? name : name.slice(0, -1) + WITH_YA[place]}ー`);
};

const LAST_ENDINGS =
  '(?:ん(?:どー|なー?|てー)?|るー?|み|が|さ|しが|くとぅ|らー?|らん|たん|たる|たしが|たくとぅ)';
/** Behind かち, "write and", stand から and others; it changes in かちゃん, "wrote", and かちょーん, "is writing". */
const FROM_TE: Readonly<Record<string, string>> = {
  ...{ ち: 'ちゃ|ちょー|てー', じ: 'じゃ|じょー|ぜー', てぃ: 'た|とー|てー', でぃ: 'だ|どー|でー' },
};
/** How verbs go on: かちゅる, かちゃびーん, かかん, かちみせーん, かけー, かち. */
const VERBS = Object.entries({
  ちゅん: 'ちゅ ちゃ か|た ち け|て っ?ち',
  じゅん: 'じゅ じゃ が|だ じ げ|で じ|ち|てぃ',
  すん: 'す さ さ し せ ち',
  ぶん: 'ぶ ば ば び べ でぃ',
  むん: 'む|ぬ ま|な ま|な み|に め|ね でぃ',
  ぬん: 'む|ぬ ま|な ま|な み|に め|ね でぃ',
  ゆん: 'ゆ|い(?=ん)|ー や|い|ー ら い? れ てぃ',
}).map(([last, sounds]): Beginning => {
  const [now, polite, not, kind, order, te = ''] = sounds.split(' ');
  const past = te.replace(/[ちじ]|[てで]ぃ/g, (sound) => `(?:${FROM_TE[sound]})`);
  const all = [
    `(?:${now}|(?:${past})(?:い?びー)?)${LAST_ENDINGS}`,
    `(?:${polite})びー?${LAST_ENDINGS}`,
    `(?:${not})(?:な|ん(?:たん|しが|くとぅ|ぐとぅ|どー)?)`,
    `(?:${kind})(?:(?:みせー|ー?ぶさ)${LAST_ENDINGS}|みそーれー|みそーち|ーねー)`,
    `(?:${order})ー`,
    `(?:${te})(?:から|ん)?`,
  ];
  return [last, new RegExp(`^(?:${all.join('|')})$`)];
});
const ADJECTIVE = new RegExp(
  `^(?:さ(?:い?びー?)?${LAST_ENDINGS}|さ|さぬ|さよー|く|こー(?:ねーん|ねーらん|ねーびらん)?)$`,
);

export default {
  write,
  beginningsOf: (name) => {
    if (!/^[ぁ-んー]{2,}$/.test(name)) return [];
    const found: Beginning[] = [
      [name, NOUN],
      [withYa(name), NOTHING],
    ];
    for (const [last, ends] of [...VERBS, ['さん', ADJECTIVE] as const]) {
      if (name.endsWith(last) && name !== last) found.push([name.slice(0, -last.length), ends]);
    }
    return found;
  },
  others: {
    わん: 'わんねー わー わんにん',
    やん: 'やいびーん やいびーる やいびーが やいびーみ やたん やる やさ やが やみ やてぃ やくとぅ でーびる',
    あん: 'あいびーん あいびーが あいびーみ あたん ある あみ あが あしが あくとぅ あてぃ',
    うぅん: 'うぅいびーん うぅいびーが うぅたん うぅる うぅみ うぅが うぅらん うぅてぃ',
    ねーん: 'ねーらん ねーんたん ねーびらん ねーやびらん ねーんしが',
    すん: 'さん そーん そーる そーが そーたん そーいびーん する すが すみ すしが さびーん さびら さびたん っし しみせーん しみそーれー しぶさん',
    いちゅん: 'んじ んじゃん んじゃる んじょーん',
    ちゅーん:
      'っち ちゃん ちゃる ちょーん ちょーる ちゅーる くーん くーんたん ちゃーびーん ちゃーびら ちゃーびたん',
    しゆん: 'しっちょーん しっちょーる しっちょーみ しっちょーが しっちょーいびーん',
    しぬん: 'しじ しじゃん',
  },
} satisfies Inflection;
