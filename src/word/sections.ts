import type { StudyLanguage } from '@/languages';
import { DETAIL_DEFAULTS, type DetailList } from '@/languages/detail';
import type { Clips, Sound } from '@/languages/voice';
import { columnsOf, explainsInChinese } from '@/languages/word';
import { first, firstValue, isRecord, type Names, type Row } from '@/text/record';
import { senseLines } from '@/text/senses';
import { meaningLabel, readsChinese } from '@/i18n/translation';
import { CHINESE, tellOf, type Told } from '@/vocabulary/meanings';

/** Names in a record; the row that it was made from knows more, and comes first. */
const rowFirst = (names: Names): Names => [...names.map((name) => `fullData.${name}`), ...names];

/** The text of a field in a record that was handed over. */
export const recordText = (record: Row, language: StudyLanguage, field: string): string =>
  first(record, rowFirst(columnsOf(language, field)));

/** The record with all that its row knows. */
export const rowOf = (record: Row): Row =>
  isRecord(record.fullData) ? { ...record, ...record.fullData } : record;

const NUMBERS = Array.from({ length: 10 }, (_, index) => String(index + 1));

interface Entry {
  lines: string[];
  sound?: Sound;
}

const recorded = (clips: Clips = []): Sound | undefined =>
  clips.length > 0 ? { clips } : undefined;

function entriesOf(value: unknown, list: DetailList, record: Row): Entry[] {
  if ('columns' in list) {
    const { columns } = list;
    const numbers = columns.some((column) => column.includes('#')) ? NUMBERS : [''];
    return (
      numbers
        .map((number) =>
          columns.map((column) => first(record, rowFirst([column.replace('#', number)]))),
        )
        // A meaning alone is no entry.
        .filter((lines) => lines.slice(0, -1).some(Boolean))
        .map((lines) => ({
          lines,
          sound: list.isSpoken && lines[0] ? { say: lines[0] } : undefined,
        }))
    );
  }
  const entries = typeof value === 'string' ? value.split(list.cutAt) : value;
  if (!Array.isArray(entries)) return [];
  return entries.map((entry: unknown) =>
    isRecord(entry)
      ? {
          lines: (list.lines ?? []).map((names) => first(entry, names)),
          sound: recorded(list.clips?.(entry)),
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
  /** A text key, or the text itself. */
  label: string;
  /** The field that it shows. */
  field: string;
  text: string;
  /** The Chinese text that it says in the reader's language; "" where he needn't see it. */
  source?: string;
  /** The entries of a list, each with its lines. */
  entries: Entry[];
  sound?: Sound;
}

/** Some labels are also used directly before a text. */
export const withoutColon = (label: string): string => label.replace(/[:：]\s*$/, '');

/** Labels that would be wrong over what a Chinese text means in another language. */
const CHINESE_LABELS = new Set([
  'chineseDefinition',
  'chineseMeaning',
  'chineseLabel',
  'mandarin',
  'mandarinExpression',
  'dialectExpression',
]);

const asTold = (label: string): string => (CHINESE_LABELS.has(label) ? 'definition' : label);

/** The sections that a word's screen shows to a reader of `reader`. */
export function shownSections(
  record: Row,
  language: StudyLanguage,
  reader: string,
): ShownSection[] {
  const chinese = readsChinese(reader);

  /** What a Chinese text means to the reader; undefined where he gets it as it stands. */
  function toldText(text: string): Told | undefined {
    const told = tellOf(rowOf(record), language, text, reader);
    return told.text && told.language !== CHINESE ? told : undefined;
  }

  /** A section in the reader's language, with the Chinese that it was told from. */
  function toldSection(section: ShownSection, text: string): ShownSection {
    const told = explainsInChinese(section.field) ? toldText(text) : undefined;
    if (!told) return section;
    const isKnown = chinese || told.text === text;
    const source = isKnown ? '' : section.text;
    return { ...section, label: asTold(section.label), text: told.text, source };
  }

  function translation(): ShownSection[] {
    const source = recordText(record, language, 'meaning');
    const told = chinese ? undefined : toldText(source);
    if (!told) return [];
    const label = meaningLabel(told.language);
    return [{ label, field: 'translation', text: told.text, source, entries: [] }];
  }

  function listed(value: unknown, list: DetailList, field: string): Entry[] {
    const tell = (text = '') => (explainsInChinese(field) && toldText(text)?.text) || '';
    return entriesOf(value, list, record)
      .map(({ lines, sound }) => {
        const all = new Set([tell(lines[0]), ...lines]);
        return { lines: [...all].filter(Boolean), sound };
      })
      .filter(({ lines }) => lines.length > 0);
  }

  const sections = (language.detail?.sections ?? DETAIL_DEFAULTS.sections).flatMap((section) => {
    if (section === 'translation') return translation();
    const { label, field, list } = section;
    if (section.chinese && !chinese) return [];
    if (list) {
      const value = firstValue(record, rowFirst(columnsOf(language, field)));
      const entries = listed(value, list, field);
      return entries.length > 0 ? { label, field, text: '', entries } : [];
    }
    const text = recordText(record, language, field);
    if (!text && !section.always) return [];
    const shown = {
      label,
      field,
      text: section.write?.(text) ?? (section.senses ? senseLines(text) : text),
      entries: [],
      sound: recorded(section.clips?.(rowOf(record))),
    };
    return toldSection(shown, text);
  });
  // What a word means is said once, in whatever fields it stands.
  return sections.filter(
    ({ text }, place) =>
      !text ||
      !sections.slice(0, place).some((one) => one.source !== undefined && one.text === text),
  );
}
