import type { StudyLanguage } from '@/languages';
import {
  DETAIL_DEFAULTS,
  type DetailList,
  type DetailSection,
  type EntryLine,
} from '@/languages/detail';
import type { Clips, Sound } from '@/languages/voice';
import { columnsOf, explainsInChinese, ownColumns } from '@/languages/word';
import { simplified } from '@/text/hanzi';
import { first, firstValue, isRecord, type Names, type Row } from '@/text/record';
import { meaningsIn, senseLines, withoutNumber, wordsIn } from '@/text/senses';
import { $t, type TextKey } from '@/i18n';
import { meaningLabel, readsChinese } from '@/i18n/translation';
import {
  asWritten,
  CHINESE,
  translate,
  translateField,
  type Translation,
} from '@/vocabulary/meanings';
import { recordingsOf } from './recordings';

/**
 * The columns from which a word's screen reads a field; those that the language names for this
 * screen come first.
 */
const shownColumns = (language: StudyLanguage, field: string): Names => [
  ...(language.detail?.fields?.[field] ?? []),
  ...columnsOf(language, field),
  ...ownColumns(field),
];

/** The text of a field on the word's screen. */
export const recordText = (row: Row, language: StudyLanguage, field: string): string =>
  first(row, shownColumns(language, field));

const NUMBERS = Array.from({ length: 10 }, (_, index) => String(index + 1));

/** The column for readers whose language has none of its own. */
const FOR_OTHERS = '*';

interface Entry {
  lines: string[];
  sound?: Sound;
  /** The meaning in a reader's language, if the row has a column with it. */
  translated?: (reader: string) => string;
}

function recorded(clips: Clips = [], row: Row): Sound | undefined {
  const recordings = recordingsOf(clips, row);
  return recordings.length > 0 ? { clips: recordings } : undefined;
}

function lineOf(entry: Row, line: EntryLine): string {
  if (!('label' in line)) return first(entry, line);
  const text = first(entry, [line.field]);
  return text && `${$t(line.label)}${text}`;
}

function entriesOf(row: Row, language: StudyLanguage, field: string, list: DetailList): Entry[] {
  if ('columns' in list) {
    const { columns, spoken = -1, meaningAt, translated = '', alsoMeaningAlone } = list;
    const numbers = columns.some((column) => column.includes('#')) ? NUMBERS : [''];
    return numbers
      .map((number) => {
        const read = (column: string) =>
          first(row, columnsOf(language, column.replace('#', number)));
        const lines = columns.map(read);
        return {
          lines,
          sound: lines[spoken] ? { say: lines[spoken] } : undefined,
          translated: (reader: string) => read(translated.replace('@', reader)),
        };
      })
      .filter(({ lines }) =>
        lines.some((line, place) => line && (alsoMeaningAlone || place !== meaningAt)),
      );
  }
  const value = firstValue(row, shownColumns(language, field));
  const entries = typeof value === 'string' ? value.split(list.cutAt) : value;
  if (!Array.isArray(entries)) return [];
  return entries.map((entry: unknown) =>
    isRecord(entry)
      ? {
          lines: (list.lines ?? []).map((line) => lineOf(entry, line)),
          sound: recorded(list.clips?.(entry), row),
        }
      : { lines: [String(entry).trim()] },
  );
}

/** The signs of a headword, each with its syllable; none when their numbers differ. */
export function signsOf(word: string, syllables: string): { sign: string; syllable: string }[] {
  const sounds = syllables.split(/[\s,，;；/]+/).filter(Boolean);
  const signs = Array.from(word);
  if (sounds.length !== signs.length) return [];
  return signs.map((sign, index) => ({ sign, syllable: sounds[index] ?? '' }));
}

export interface ShownSection {
  label: string;
  /** The field that it shows. */
  field: string;
  text: string;
  /** The Chinese text from which `text` is translated; "" if the reader needn't see it. */
  source?: string;
  /** The entries of a list, each with its lines. */
  entries: Entry[];
  sound?: Sound;
}

/** Removes a label's colon: some labels are also used directly before a text. */
export const withoutColon = (label: string): string => label.replace(/[:：]\s*$/, '');

/** Labels that call a text Chinese, which would be wrong above its translation. */
const CHINESE_LABELS = new Set<TextKey>([
  'chineseDefinition',
  'chineseMeaning',
  'chineseLabel',
  'mandarin',
  'mandarinExpression',
  'dialectExpression',
]);

const translatedLabel = (label: TextKey): string =>
  $t(CHINESE_LABELS.has(label) ? 'definition' : label);

/** Whether a field holds the word's meanings; if there are several they are numbered. */
export const isMeaning = (field: string): boolean =>
  explainsInChinese(field) || /^(translation|inEnglish|english|definition)/.test(field);

/** Further readings of a word, which may repeat its main one. */
const FURTHER_READINGS = new Set(['ipa', 'sign_reading']);

/** The main text of a section: of each entry the first line only. */
const mainText = ({ text, entries }: ShownSection): string =>
  text || entries.map(({ lines }) => lines[0]).join('\n');

/** The senses in a text, so that differently separated or numbered ones compare as equal. */
const sensesIn = (text: string): string => meaningsIn(text.replaceAll('\n', ';')).join('\n');

const textsIn = ({ text, source = '', entries }: ShownSection): string[] => [
  text,
  source,
  ...entries.flatMap(({ lines }) => lines),
];

/** The heading above the sections: the word, and badges such as its part of speech. */
interface Heading {
  word?: string;
  badges?: readonly string[];
}

/**
 * Removes sections that repeat a meaning or a reading. Entries that say more stay, and so does the
 * Chinese source of a repeated meaning.
 */
const withoutRepeats = (
  sections: readonly ShownSection[],
  { word, badges = [] }: Heading,
): ShownSection[] =>
  sections.flatMap((section, place) => {
    const { field } = section;
    const text = mainText(section);
    const before = sections.slice(0, place);
    const isRepeated = isMeaning(field)
      ? before.some((one) => isMeaning(one.field) && sensesIn(mainText(one)) === sensesIn(text))
      : text === word ||
        (FURTHER_READINGS.has(field) && before.some((one) => mainText(one) === text));
    if (!text || !isRepeated) return section;
    const { source, entries } = section;
    const said = new Set([...badges, ...before.flatMap(textsIn)]);
    if (entries.some(({ lines }) => lines.slice(1).some((line) => !said.has(line)))) return section;
    return source && !said.has(source)
      ? { ...section, label: $t('chineseLabel'), text: source, source: '' }
      : [];
  });

/** The sections that a word's screen shows to a reader of `reader`. */
export function shownSections(
  record: Row,
  language: StudyLanguage,
  reader: string,
): ShownSection[] {
  const row = language.detail?.told?.(record, reader) ?? record;
  const chinese = readsChinese(reader);

  /** The translation of a Chinese text for the reader; undefined if he gets it in Chinese. */
  function translatedText(text: string): Translation | undefined {
    const meaning = translateField(row, language, text, reader);
    return meaning.text && meaning.language !== CHINESE ? meaning : undefined;
  }

  /** A section in the reader's language, with the Chinese text from which it is translated. */
  function translatedSection(section: ShownSection, key: TextKey, text: string): ShownSection {
    const meaning = explainsInChinese(section.field) ? translatedText(text) : undefined;
    if (!meaning) return section;
    const isKnown = chinese || meaning.text === text;
    const source = isKnown ? '' : section.text;
    return { ...section, label: translatedLabel(key), text: meaning.text, source };
  }

  /** A section with the translation of a Chinese text; none if there is no translation. */
  function translation(field: string, source: string): ShownSection[] {
    const meaning = chinese ? undefined : translatedText(source);
    if (!meaning) return [];
    const label = meaningLabel(meaning.language);
    return [{ label, field, text: meaning.text, source, entries: [] }];
  }

  function listed({ field, senses }: DetailSection, list: DetailList): Entry[] {
    const entries = entriesOf(row, language, field, list);
    // The row's English text translates all its entries together, so it doesn't fit a single one.
    const meaningFor = (text: string) =>
      entries.length > 1 ? translate(text, {}, reader).text : translatedText(text)?.text;
    const translatedFirst = (text = '') => (explainsInChinese(field) && meaningFor(text)) || '';
    const meaningAt = 'columns' in list ? list.meaningAt : undefined;
    return entries
      .map(({ lines, sound, translated }) => {
        const read = lines.map((line, place) =>
          place === meaningAt
            ? translated?.(reader) ||
              (!chinese && translated?.(FOR_OTHERS)) ||
              translate(line, { english: translated?.('en') }, reader).text
            : asWritten(line, reader),
        );
        const meaning = translatedFirst(lines[0]);
        // A reader of Chinese needs the first line in one writing only.
        const all = new Set([meaning, ...(meaning && chinese ? read.slice(1) : read)]);
        const texts = [...all].filter(Boolean);
        return { lines: senses ? texts.map(senseLines) : texts, sound };
      })
      .filter(({ lines }) => lines.length > 0);
  }

  const sections = (language.detail?.sections ?? DETAIL_DEFAULTS.sections).flatMap((section) => {
    if (section === 'translation')
      return translation(section, recordText(row, language, 'meaning'));
    const { label, field, list } = section;
    if (section.chinese && !chinese) return [];
    if (list) {
      const entries = listed(section, list);
      return entries.length > 0 ? { label: $t(label), field, text: '', entries } : [];
    }
    const text = recordText(row, language, field);
    if (!text && !section.always) return [];
    if (section.onlyTranslated) {
      if (!chinese) return translation(field, text);
      // A reader of Chinese knows the character, also in its other form.
      if (simplified(text) === simplified(recordText(row, language, 'word'))) return [];
    }
    const shown = {
      label: $t(label),
      field,
      text: section.write?.(text) ?? (section.senses ? senseLines(text) : text),
      entries: [],
      sound: recorded(section.clips?.(row), row),
    };
    return translatedSection(shown, label, text);
  });
  return withoutRepeats(sections, {
    word: recordText(row, language, 'word'),
    badges: [recordText(row, language, language.detail?.badge ?? '')],
  });
}

const entriesIn = ({ field, text, source, entries, sound }: ShownSection): Entry[] => {
  if (entries.length > 0 || !text) return entries;
  const lines = isMeaning(field) && !source ? text.split('\n') : [text];
  return lines.map((line) => ({
    lines: [withoutNumber(line), source ?? ''].filter(Boolean),
    sound,
  }));
};

/** Joins entries that have the same first line. */
function merged(entries: readonly Entry[]): Entry[] {
  const byFirst = new Map<string, Entry>();
  for (const entry of entries) {
    const [first = ''] = entry.lines;
    const known = byFirst.get(first) ?? entry;
    byFirst.set(first, { ...known, lines: [...new Set([...known.lines, ...entry.lines])] });
  }
  return [...byFirst.values()];
}

/** Whether an entry has all senses of another one, and more. */
function holds(one: Entry, other: Entry): boolean {
  const [all, own] = [one, other].map(({ lines }) => new Set(lines.flatMap(wordsIn)));
  return !!all && !!own && all.size > own.size && [...own].every((sense) => all.has(sense));
}

/** Removes entries whose senses are all part of another entry, unless they have a sound. */
const withoutHeld = (entries: readonly Entry[]): Entry[] =>
  entries.filter((entry) => entry.sound || !entries.some((one) => holds(one, entry)));

/** Joins the sections of all rows of a word; what the rows have in common shows once. */
export function joinedSections(
  rows: readonly (readonly ShownSection[])[],
  { detail }: StudyLanguage,
  badges: readonly string[] = [],
): ShownSection[] {
  const joined = (detail?.sections ?? DETAIL_DEFAULTS.sections).flatMap((section) => {
    const field = section === 'translation' ? section : section.field;
    const sections = rows.flat().filter((one) => one.field === field);
    const all = merged(sections.flatMap(entriesIn));
    const entries = isMeaning(field) ? withoutHeld(all) : all;
    const [first] = sections;
    if (!first || entries.length === 0) return first ?? [];
    const saysAll = (one: ShownSection) => {
      const [only, ...more] = entriesIn(one);
      return entries.length === 1 && more.length === 0 && only?.lines[0] === entries[0]?.lines[0];
    };
    const whole = sections.find((one) => one.text && (sections.length === 1 || saysAll(one)));
    return whole ?? { ...first, text: '', source: undefined, sound: undefined, entries };
  });
  return withoutRepeats(joined, { badges });
}
