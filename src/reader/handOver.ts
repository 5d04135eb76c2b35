import { storage } from '@/platform/storage';

/** The storage key where another screen leaves a text for the reader that it opens. */
export const HANDED_OVER = 'tempBookData';

export interface BookTexts {
  chinese: string;
  /** The text in the script; the same as `chinese` if it isn't converted yet. */
  text: string;
}

/** The two texts that were left for the reader. With `hasOnlyContent` one text serves as both. */
export function handedOverTexts(hasOnlyContent: boolean): BookTexts | undefined {
  const record = storage.get<Record<string, unknown>>(HANDED_OVER);
  const content = String(record?.content ?? '');
  if (!record || !content) return undefined;
  if (hasOnlyContent) return { chinese: content, text: content };
  const chinese = String(record.originalText || content);
  return { chinese, text: chinese === content ? String(record.convertedText || content) : content };
}
