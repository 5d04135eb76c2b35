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
  /** The Chinese text that it says in the reader's language. */
  source?: string;
  /** The entries of a list, each with its lines. */
  entries: Entry[];
  sound?: Sound;
}

/** Some labels are also used directly before a text. */
export const withoutColon = (label: string): string => label.replace(/[:：]\s*$/, '');

/** Tells a Chinese text to the reader; undefined where he gets it as it stands. */
function toldTo(reader: string, record: Row, language: StudyLanguage, chinese: string) {
  const told = tellOf(rowOf(record), language, chinese, reader);
  return told.text && told.language !== CHINESE ? told : undefined;
}

const labelFor = (reader: string, { language }: Told): string =>
  language === reader ? 'definition' : meaningLabel(language);

/** The sections that a word's screen shows to a reader of `reader`. */
export function shownSections(
  record: Row,
  language: StudyLanguage,
  reader: string,
): ShownSection[] {
  const chinese = readsChinese(reader);
  const sections = (language.detail?.sections ?? DETAIL_DEFAULTS.sections).flatMap(
    (section): ShownSection | [] => {
      if (section === 'translation') {
        const source = recordText(record, language, 'meaning');
        const told = chinese ? undefined : toldTo(reader, record, language, source);
        if (!told) return [];
        return { label: meaningLabel(told.language), field: section, ...told, source, entries: [] };
      }
      const { label, field, list } = section;
      if (section.chinese && !chinese) return [];
      const isMeaning = explainsInChinese(field);
      if (list) {
        const value = firstValue(record, rowFirst(columnsOf(language, field)));
        const entries = entriesOf(value, list, record)
          .map(({ lines, sound }) => {
            const told = isMeaning && toldTo(reader, record, language, lines[0] ?? '');
            return { lines: new Set([told ? told.text : '', ...lines]), sound };
          })
          .map(({ lines, sound }) => ({ lines: [...lines].filter(Boolean), sound }))
          .filter(({ lines }) => lines.length > 0);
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
      const told = isMeaning && toldTo(reader, record, language, text);
      if (!told) return shown;
      return { ...shown, label: labelFor(reader, told), text: told.text, source: shown.text };
    },
  );
  // Two Chinese texts may mean the same.
  return sections.filter(
    ({ text, source }, place) =>
      !text || sections.findIndex((other) => other.text === text) === place || !source,
  );
}
