import { loadConverter } from './conversions';

/**
 * Loads the function that writes Chinese in pinyin: "dào dé jīng". Without the table it returns "".
 */
export async function loadPinyin(): Promise<(text: string) => string> {
  const converter = await loadConverter('yangwen');
  return (text) => converter?.write(text) ?? '';
}
