import type { Step } from '@/components/voice/useVoice';
import type { StudyLanguage } from '@/languages';
import { explainsInChinese } from '@/languages/word';
import type { Row } from '@/text/record';
import { sensesOf } from '@/text/senses';
import { CHINESE, translateField } from '@/vocabulary/meanings';
import { recordingsOf } from './recordings';
import { recordText } from './sections';

/** The sound of the word itself; undefined if it has neither a recording nor a text to speak. */
export function soundOfWord(row: Row, language: StudyLanguage): Step | undefined {
  const { clips, speech, says = 'word' } = language.voice ?? {};
  const recording = recordingsOf(clips?.(row) ?? [], row);
  if (recording.length > 0) return { mark: 'word', clips: recording };
  const say = speech ? recordText(row, language, says) : '';
  return say ? { mark: 'word', say } : undefined;
}

/** All that is read aloud: the word, then each of its senses and examples, as the reader sees them. */
export function readingOf(row: Row, language: StudyLanguage): Step[] {
  const word = soundOfWord(row, language);
  if (!word) return [];
  const texts = (language.voice?.reads ?? []).flatMap(({ field, section = field, before }) => {
    const text = recordText(row, language, field);
    const told = explainsInChinese(field) && translateField(row, language, text);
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
