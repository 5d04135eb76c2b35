import type { Step } from '@/components/voice/useVoice';
import type { StudyLanguage } from '@/languages';
import { explainsInChinese } from '@/languages/word';
import type { Row } from '@/text/record';
import { sensesOf } from '@/text/senses';
import { CHINESE, tellOf } from '@/vocabulary/meanings';
import { recordText, rowOf } from './sections';

/** How the word itself sounds; undefined where it can't. */
export function soundOfWord(record: Row, language: StudyLanguage): Step | undefined {
  const { clips, speech, says = 'word' } = language.voice ?? {};
  const recording = clips?.(rowOf(record)) ?? [];
  if (recording.length > 0) return { mark: 'word', clips: recording };
  const say = speech ? recordText(record, language, says) : '';
  return say ? { mark: 'word', say } : undefined;
}

/** All that is read aloud: the word, then each of its senses and examples, as the reader sees them. */
export function readingOf(record: Row, language: StudyLanguage): Step[] {
  const word = soundOfWord(record, language);
  if (!word) return [];
  const texts = (language.voice?.reads ?? []).flatMap(({ field, section = field, before }) => {
    const text = recordText(record, language, field);
    const told = explainsInChinese(field) && tellOf(rowOf(record), language, text);
    if (told && told.language !== CHINESE) {
      return { mark: section, say: told.text, language: told.language };
    }
    const senses = sensesOf(text);
    return senses.map((sense, index) => ({
      mark: section,
      say: `${before}${senses.length > 1 ? index + 1 : ''}：${sense}`,
    }));
  });
  return [word, ...texts];
}
