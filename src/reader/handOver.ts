import { storage } from '@/platform/storage';

/** Under which another screen lays a text before it opens a reader. */
export const HANDED_OVER = 'tempBookData';

export interface BookTexts {
  chinese: string;
  /** What is written in the script; the same as the Chinese when that is still to be done. */
  text: string;
}

/** The two texts of the record; one that only has `content` stands beside itself. */
export function handedOverTexts(hasOnlyContent: boolean): BookTexts | undefined {
  const record = storage.get<Record<string, unknown>>(HANDED_OVER);
  const content = String(record?.content ?? '');
  if (!record || !content) return undefined;
  if (hasOnlyContent) return { chinese: content, text: content };
  const chinese = String(record.originalText || content);
  return { chinese, text: chinese === content ? String(record.convertedText || content) : content };
}
