import { ref } from 'vue';
import { loadHanzi } from '@/text/hanzi';
import { JOINER, plain } from '@/text/plain';
import { readQuery } from '@/text/search';

const SEAM = new RegExp(`[${JOINER}'-]+`, 'g');

/** People type a blank for a hyphen, and for the joiner of Persian. */
const spaced = (text: string): string => plain(text.replace(SEAM, ' '));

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
    const { typed: text, sought } = readQuery(typed);
    return names.some(
      (name) => plain(name).includes(sought) || spaced(name).includes(spaced(text)),
    );
  };
}
