import { ref } from 'vue';
import { loadHanzi } from '@/text/hanzi';
import { plain } from '@/text/plain';
import { readQuery } from '@/text/search';

const SEAM = /[\s'-]+/;
/** Fewer letters are found inside a word only: "toc" isn't in "to Characters". */
const FEWEST = 4;

/**
 * Whether words of a name, from the beginning of one on, are what was typed. People type a blank for a
 * hyphen, and for the joiner of Persian, or nothing.
 */
function holdsWords(name: string, sought: string): boolean {
  const typed = sought.split(SEAM).join('');
  if (!typed || (typed === sought && typed.length < FEWEST)) return false;
  const words = name.split(SEAM);
  return words.some((_, place) => words.slice(place).join('').startsWith(typed));
}

/**
 * For lists of names: gives the check whether one of an entry's names holds what was typed, in
 * traditional or simplified characters, with its marks or without. A blank query finds all.
 */
export function useNameSearch() {
  // Until the characters' forms are here, they are found only as they are written.
  const hasForms = ref(false);
  /** The plain forms of names, made once. */
  const known = new Map<string, string>();
  const plainName = (name: string): string => {
    const form = known.get(name) ?? plain(name);
    known.set(name, form);
    return form;
  };
  let last = { typed: '', sought: '' };
  void loadHanzi().then(() => {
    known.clear();
    last = { typed: '', sought: '' };
    hasForms.value = true;
  });
  return (typed: string, names: readonly string[]): boolean => {
    void hasForms.value;
    if (typed !== last.typed) last = { typed, sought: readQuery(typed).sought };
    const { sought } = last;
    return names.map(plainName).some((name) => name.includes(sought) || holdsWords(name, sought));
  };
}
