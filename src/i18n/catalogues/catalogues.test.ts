import { describe, expect, it } from 'vitest';
import type { AppLanguageCode } from '../languages';
import { pluralForm } from '../plural';
import base from './zh-CN';

type Texts = Readonly<Record<string, string>>;

const files = import.meta.glob<Texts>(['./*.ts', '!./*.test.ts'], {
  eager: true,
  import: 'default',
});
const catalogues = Object.entries(files).map(
  ([path, texts]) => [path.slice('./'.length, -'.ts'.length), texts] as const,
);

/** The scripts that write a language. Latin letters may stand beside them (Tarmelo, ID). */
const SCRIPTS: Record<AppLanguageCode, readonly string[]> = {
  'zh-CN': ['Han'],
  'zh-TW': ['Han'],
  en: ['Latin'],
  ja: ['Han', 'Hiragana', 'Katakana'],
  ko: ['Hangul'],
  vi: ['Latin'],
  fr: ['Latin'],
  it: ['Latin'],
  th: ['Thai'],
  es: ['Latin'],
  my: ['Myanmar'],
  hi: ['Devanagari'],
  mn: ['Cyrillic'],
  ar: ['Arabic'],
  de: ['Latin'],
  ru: ['Cyrillic'],
  ms: ['Latin'],
  id: ['Latin'],
  jv: ['Latin'],
  pt: ['Latin'],
  eo: ['Latin'],
  ur: ['Arabic'],
  he: ['Hebrew'],
  fa: ['Arabic'],
  bo: ['Tibetan'],
  km: ['Khmer'],
  lo: ['Lao'],
  ug: ['Arabic'],
  nl: ['Latin'],
  ta: ['Tamil'],
  te: ['Telugu'],
  tl: ['Latin'],
  ne: ['Devanagari'],
  sa: ['Devanagari'],
  kk: ['Cyrillic'],
  hmn: ['Latin'],
};

/** These hints quote Chinese characters as examples of what to type. */
const QUOTES_HAN = ['quickGenerationHint', 'inputIdsHint'];

/** Texts that are a Chinese name on purpose; the app's signature has a Japanese の in it. */
const CHINESE_NAMES: Partial<Record<string, readonly string[]>> = {
  'zh-CN': ['exportSignature', 'composedSignature'],
  'zh-TW': ['exportSignature', 'composedSignature'],
};

/** Every language writes these in Latin letters. */
const LATIN_WORDS = /Tarmelo|IDS|ID|IPA|URL/g;

/** Names of languages and scripts that some languages leave in Latin letters. */
const LATIN_NAMES = ['jyutping'];

// Common characters that only one of the two ways of writing Chinese has; Japanese has none of
// the simplified ones either.
const SIMPLIFIED =
  /[语请败汉输码词连习载转换练单验证销书邮绑关选进话结发择户吗错图误试开删义时页设账详东暂审尔标释过认经该读对为谚题击创业馈显满动间获频记络问传这备应历乡达资沪们还项战风维萨鲜长译权继续议罗龙线须态联检类询细统简]/u;
const TRADITIONAL =
  /[語請漢輸碼無連資習註轉確單個載換練號辭驗證銷嗎訊機書關話沒綁錄儲選設寫結開錯誤傳擇這圖刪試變頁帳內審讀義時還對東國爾過經釋詳點數標尋複製壯紀認兒諺網與業題電學顯滿發進稱會間雲為鄉雙線權備動週寧閱見說畫]/u;
const FOREIGN: Partial<Record<string, RegExp>> = {
  'zh-CN': TRADITIONAL,
  'zh-TW': SIMPLIFIED,
  ja: SIMPLIFIED,
};

const lettersOf = (scripts: readonly string[]): string =>
  scripts.map((script) => `\\p{Script=${script}}`).join('');

const placeholders = (text = ''): string[] => (text.match(/\{+\w+\}+/g) ?? []).sort();

/** Every form of a language comes with one of these; some only with millions. */
const NUMBERS = [...Array(201).keys(), 1e6, 2e6];

/** What is wrong with the writing of a text, or "". */
function scriptFault(language: string, key: string, text: string): string {
  const scripts = SCRIPTS[language as AppLanguageCode];
  if (!scripts) return 'no scripts are set for this language';
  if (CHINESE_NAMES[language]?.includes(key)) return '';

  const words = text.replace(/\{+\w+\}+/g, '');
  const allowed = lettersOf(['Latin', 'Common', 'Inherited', ...scripts]);
  const strange = (words.match(new RegExp(`[^${allowed}]`, 'gu')) ?? []).filter(
    (letter) => !(QUOTES_HAN.includes(key) && /\p{Script=Han}/u.test(letter)),
  );
  if (strange.length > 0) return `letters of another script: ${strange.join('')}`;

  const foreign = FOREIGN[language]?.exec(words);
  if (foreign) return `"${foreign[0]}" belongs to another way of writing Chinese`;

  const own = new RegExp(`[${lettersOf(scripts)}]`, 'u');
  const untranslated = /\p{Letter}/u.test(words.replace(LATIN_WORDS, '')) && !own.test(words);
  return untranslated && !LATIN_NAMES.includes(key) ? 'not in the language’s own script' : '';
}

describe.each(catalogues)('catalogue %s', (language, texts) => {
  const forms = NUMBERS.map((number) => pluralForm(language, number));

  /** `days` for `days_two`, where the language has such a form; the main text is the other form. */
  const mainKey = (key: string): string => {
    const form = forms.find((name) => name !== 'other' && key.endsWith(`_${name}`));
    return form ? key.slice(0, -`_${form}`.length) : key;
  };

  /** The form of a single number may say it in words: "two days". */
  const maySayNumber = (key: string): boolean =>
    forms.filter((name) => key.endsWith(`_${name}`)).length === 1;

  const faults = (faultOf: (key: string, text: string) => string): string[] =>
    Object.entries(texts).flatMap(([key, text]) => {
      const fault = faultOf(key, text);
      return fault ? [`${language} ${key}: ${fault} (${JSON.stringify(text)})`] : [];
    });

  it('has exactly the keys of the base catalogue, and only forms that it has', () => {
    const missing = Object.keys(base).filter((key) => !Object.hasOwn(texts, key));
    const unknown = Object.keys(texts).filter((key) => !Object.hasOwn(base, mainKey(key)));
    expect([
      ...missing.map((key) => `${language} ${key}: missing`),
      ...unknown.map((key) => `${language} ${key}: unknown`),
    ]).toEqual([]);
  });

  it('has keys without a full stop and texts that are not empty', () => {
    expect(
      faults((key, text) => {
        if (key.includes('.')) return 'full stop in the key';
        return text.trim() ? '' : 'empty';
      }),
    ).toEqual([]);
  });

  it('has the placeholders of the base catalogue', () => {
    expect(
      faults((key, text) => {
        const wanted = placeholders((base as Texts)[mainKey(key)]);
        const withoutOne = wanted.map((left) => wanted.filter((name) => name !== left));
        const allowed = [wanted, ...(maySayNumber(key) ? withoutOne : [])].map(String);
        return allowed.includes(String(placeholders(text))) ? '' : `placeholders must be ${wanted}`;
      }),
    ).toEqual([]);
  });

  it('is written in its own script', () => {
    expect(faults((key, text) => scriptFault(language, key, text))).toEqual([]);
  });

  it('keeps units behind their numbers, and descriptions of characters in their order', () => {
    const turned = /[\u0590-\u08ff][^\p{L}\u200e]*([⿰-⿻]+\p{Script=Han}|\d+ \p{Script=Latin})/u;
    expect(
      faults((_, text) => (turned.test(text) ? 'a left-to-right mark is missing' : '')),
    ).toEqual([]);
  });
});
