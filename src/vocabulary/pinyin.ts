import { loadHanzi } from '@/text/hanzi';
import { plain } from '@/text/plain';
import { loadConverter } from './conversions';

/** Gives how a Chinese text is read, as it is typed: "dao de jing". Without the table it's nothing. */
export async function loadPinyin(): Promise<(text: string) => string> {
  const [converter] = await Promise.all([loadConverter('yangwen'), loadHanzi()]);
  return (text) => (converter ? plain(converter.write(text)) : '');
}
