import { endings, type Beginning, type Inflection } from '@/text/forms';

const FIRST = [...'ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ'];
const MIDDLE = [...'ㅏㅐㅑㅒㅓㅔㅕㅖㅗㅘㅙㅚㅛㅜㅝㅞㅟㅠㅡㅢㅣ'];
const LAST = ['', ...'ㄱㄲㄳㄴㄵㄶㄷㄹㄺㄻㄼㄽㄾㄿㅀㅁㅂㅄㅅㅆㅇㅈㅊㅋㅌㅍㅎ'];

function lettersOf(syllable: string): string {
  const place = syllable.charCodeAt(0) - 0xac00;
  return [
    FIRST[Math.floor(place / 588)],
    MIDDLE[Math.floor(place / 28) % 21],
    LAST[place % 28],
  ].join('');
}

/** Vowels that two others have become: 와 is 오아, 마셔 is 마시어. */
const JOINED: Readonly<Record<string, string>> = {
  ...{ ㅘ: 'ㅗㅇㅏ', ㅝ: 'ㅜㅇㅓ', ㅕ: 'ㅣㅇㅓ', ㅙ: 'ㅚㅇㅓ' },
};

/** The letters of a text, as Seoul spells them: 되였다 is 되었다, and 바다가 바닷가. */
const write = (text: string): string =>
  text
    .replace(/[가-힣]/g, lettersOf)
    .replace(/(?<=[ㅏㅐㅔㅚㅟㅢㅣ])ㅇㅕ/g, 'ㅇㅓ')
    .replace(/(?<!ㅇ)ㅕ|[ㅘㅝㅙ]/g, (vowel) => JOINED[vowel] ?? vowel);

const IS =
  '이다 다 입니다 입니까 이에요 예요 이예요 이었다 였다 이였다 이었습니다 였습니다 이였습니다 이었어요 였어요 ' +
  '인 이던 일 이고 이며 이지만 이면 라면 이라면 이라고 라고 이라는 라는 인데 이라서 라서 이야 야 이죠 죠 이지 인가';
const NOUN = endings(
  write('들 님'),
  write(
    '에서 에게서 한테서 에게 한테 께서 께 에 으로서 로서 으로써 로써 으로 로 와 과 랑 이랑 하고 보다 처럼 만큼 마다 부터 까지 만 밖에 뿐 대로',
  ),
  write(`이 가 은 는 을 를 의 도 만 부터 까지 나 이나 라도 이라도 ${IS}`),
);

const HELPERS = write(
  '어주 아주 주 어보 아보 보 어지 아지 지 어버리 아버리 버리 어드리 아드리 드리 어놓 아놓 놓',
);
const POLITE = write('으시 시');
const TENSES = write('었었 았었 었겠 았겠 ㅆ었 었 았 ㅆ 겠');
const LAST_ENDINGS = write(
  '다 습니다 ㅂ니다 습니까 ㅂ니까 ㅂ시다 읍시다 ㅂ시오 어요 아요 요 어 아 지요 죠 지 네요 네 군요 구나 는구나 니 으니 니까 으니까 ' +
    '다가 냐 느냐 고 고서 며 으며 면 으면 면서 으면서 면서도 거나 든지 나 으나 나요 지만 는데 은데 ㄴ데 던데 는데요 은데요 ㄴ데요 어서 아서 서 ' +
    '어도 아도 도 어야 아야 야 려고 으려고 러 으러 려 으려 려면 으려면 게 도록 기 기도 기에 기를 기가 기는 음 ㅁ 은 ㄴ 는 을 ㄹ 던 ' +
    'ㄴ다 는다 ㄴ다고 는다고 다고 라고 으라고 자고 자 자마자 ㄹ까 을까 ㄹ가 을가 ㄹ까요 을까요 ㄹ가요 을가요 ㄹ게요 을게요 ㄹ게 을게 ' +
    'ㄹ래요 을래요 ㄹ래 을래 거든 거든요 ㄹ수록 을수록 지는 지도 지를 어라 아라 라 으라 ㄹ지 을지 는지 은지 ㄴ지 ㄴ가 는가 은가 ㄴ가요 는가요 은가요 세요 으세요 셔요',
);
const VERB = endings(HELPERS, POLITE, TENSES, LAST_ENDINGS);
/** 하다 and its like behind a noun: 공부했습니다. */
const DONE = new RegExp(`^(?:ㅎㅏ|ㅎㅐ|ㄷㅚ)${VERB.source.slice(1)}`, 'u');
/** Verb endings of which only some stand behind a letter. */
const behind = (pattern: string) => new RegExp(`^(?=${pattern})${VERB.source.slice(1)}`, 'u');
const SOME = behind('.');
const BEHIND_L = behind('(?!ㅇㅡ).');
const WITHOUT_L = behind('[ㄴㅂㅅ]');

/** How a verb begins that changes its last letters: 듣다 and 들어요, 돕다 and 도와요. */
const CHANGES: readonly (readonly [last: RegExp, ...changed: string[]])[] = [
  [/ㅎㅏ$/, 'ㅎㅐ'],
  [/ㅂ$/, 'ㅇㅜ', 'ㅇㅗ'],
  [/ㄷ$/, 'ㄹ'],
  [/ㅅ$/, ''],
  // Only words like 그렇다 and 빨갛다, not 넣다.
  [/(?<=...)ㅎ$/, ''],
  [/(?<=...)[ㅓㅏ]ㅎ$/, 'ㅐ'],
  [/ㄹㅡ$/, 'ㄹㄹㅏ', 'ㄹㄹㅓ'],
  [/ㅡ$/, 'ㅏ', 'ㅓ'],
];

function verbBeginnings(stem: string): Beginning[] {
  // 살다 is 살면, but 사는 and 삽니다.
  if (stem.endsWith('ㄹ'))
    return [
      [stem, BEHIND_L],
      [stem.slice(0, -1), WITHOUT_L],
    ];
  const changed = CHANGES.flatMap(([last, ...others]) =>
    last.test(stem) ? others.map((other) => stem.replace(last, other)) : [],
  );
  return [stem, ...changed].map((text) => [text, /[ㅏ-ㅣ]$/.test(text) ? VERB : SOME]);
}

export default {
  write,
  beginningsOf: (name, isNoun) =>
    /.ㄷㅏ$/.test(name) && !isNoun
      ? verbBeginnings(name.slice(0, -2))
      : [
          [name, NOUN],
          [name, DONE],
        ],
  others: {
    나: '내 내가 날 난',
    저: '제 제가 절 전',
    너: '네 네가 널 넌',
    누구: '누가 누굴',
    무엇: '뭐 뭘 뭐가',
    이것: '이게 이건 이걸',
    그것: '그게 그건 그걸',
    저것: '저게 저건 저걸',
    // As Seoul spells them.
    안해: '아내',
    드디여: '드디어',
    오래동안: '오랫동안',
    날자: '날짜',
    해빛: '햇빛',
    바다가: '바닷가',
    나무잎: '나뭇잎',
    나무가지: '나뭇가지',
    저가락: '젓가락',
    색갈: '색깔',
    기발: '깃발',
    뻐스: '버스',
    페지: '페이지',
    뒤산: '뒷산',
    우: '위',
  },
} satisfies Inflection;
