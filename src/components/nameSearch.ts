import { ref } from 'vue';
import { loadHanzi } from '@/text/hanzi';
import { plain } from '@/text/plain';
import { readQuery } from '@/text/search';

/** People type a blank for a hyphen, and for the joiner of Persian, or nothing. */
const joined = (text: string): string => plain(text).replace(/[\s'-]+/g, '');

/** Fewer letters would also be found across the words of names that have nothing to do with them. */
const FEWEST = 4;

/**
 * For short lists of names: gives the check whether one of an entry's names holds what was typed, in
 * traditional or simplified characters, with its marks or without. A blank query finds all.
 */
export function useNameSearch() {
  // Until the characters' forms are here, they are found only as they are written.
  const hasForms = ref(false);
  void loadHanzi().then(() => (hasForms.value = true));
  return (typed: string, names: readonly string[]): boolean => {
    void hasForms.value;
    const { sought } = readQuery(typed);
    const whole = joined(sought);
    return names.some(
      (name) =>
        plain(name).includes(sought) || (whole.length >= FEWEST && joined(name).includes(whole)),
    );
  };
}
