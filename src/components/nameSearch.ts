import { ref } from 'vue';
import { loadHanzi } from '@/text/hanzi';
import { plain } from '@/text/plain';
import { readQuery } from '@/text/search';

/** People type a blank for a hyphen, or nothing. */
const joined = (text: string): string => text.replace(/[\s'-]+/g, '');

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
    const sought = joined(readQuery(typed).sought);
    return names.some((name) => joined(plain(name)).includes(sought));
  };
}
