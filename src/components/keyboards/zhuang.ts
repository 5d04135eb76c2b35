import { readingsIn, unique } from './candidates';
import { keyboard, LETTERS, type Readings } from './settings';

const MOST = 20;

/**
 * Stands in for a file without a single reading; the private characters are those of old Zhuang
 * fonts.
 */
const SAMPLE: Readings = {
  // eslint-disable-next-line no-restricted-syntax -- the script's own characters
  haen: [...'\u{F4F90}\u{F4F91}\u{F4F94}\u{F4F95}\u{F4F96}\u{F4F97}\u{F4F98}\u{F4F99}哏痕狟狼'],
  // eslint-disable-next-line no-restricted-syntax -- the script's own characters
  haengj: [...'恒很\u{F4F9E}\u{F4F9F}\u{F4FA0}\u{F4FA2}掯'],
};

function readTable(body: string): Readings {
  const table = readingsIn(body);
  return Object.keys(table).length > 0 ? table : SAMPLE;
}

function lookupIn(table: Readings) {
  const readings = new Map(Object.entries(table));
  return (buffer: string): string[] => {
    if (!buffer) return [];
    const longer = [...readings].filter(([reading]) => reading.startsWith(buffer));
    const same = readings.get(buffer) ?? [];
    return unique([...same, ...longer.flatMap(([, characters]) => characters)]).slice(0, MOST);
  };
}

export const zhuang = keyboard({
  file: '方块壮文_壮族语言/古壮字输入法/guzhuangzishurufa.txt',
  read: { text: readTable },
  failure: 'zhuangKeyboardFailed',
  placeholder: 'zhuangPinyinPlaceholder',
  start: 'zhuangStartInput',
  face: 'Huanzhuangzisong',
  rows: [...LETTERS, ['number', 'space', 'newline', 'confirm']],
  keepsUnmatched: true,
  lookupIn,
});
