import { loadConverter } from './conversions';

/** Gives how a Chinese text is read, in pinyin: "dào dé jīng". Without the table it's nothing. */
export async function loadPinyin(): Promise<(text: string) => string> {
  const converter = await loadConverter('yangwen');
  return (text) => converter?.write(text) ?? '';
}
