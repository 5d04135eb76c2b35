import { ref, shallowRef, watch } from 'vue';
import { anyText, getCurrentLanguage, t } from '@/i18n';
import { getLanguage } from '@/languages';
import { studyLanguage } from '@/languages/current';
import { withFiles } from '@/utils/failures';
import { latest } from '@/utils/latest';
import { courseWords, levelWords } from './course';
import { titleToRead } from './exercises';
import { questionMaker } from './questions';
import { translateWords } from './translated';
import type { Quiz } from './quiz';

/** The message that shows when there is no quiz. */
interface Problem {
  text: string;
  canRetry?: boolean;
}

async function makeQuiz(language: string, level: string): Promise<Quiz | Problem> {
  const { course: file } = getLanguage(language);
  if (!file) return { text: t('languageInDevelopment') };
  const [record, course] = await Promise.all([levelWords(language, level), courseWords(language)]);
  if (!record) return { text: withFiles(t('loadFailedRetry'), file), canRetry: true };
  if (record.words.length === 0) return { text: t('noAvailableQuestionData'), canRetry: true };
  const questions = questionMaker(
    language,
    translateWords(course, language),
  )(translateWords(record.words, language));
  if (questions.length === 0) return { text: t('noValidWordData'), canRetry: true };
  // Some titles contain the Chinese for "study unit", which says nothing here.
  const title = (record.title ?? '').replace(/学习单元/, '').trim();
  const levelTitle = titleToRead(title) || anyText(`${language}Practice`);
  return {
    language,
    reader: getCurrentLanguage(),
    levelTitle,
    questions,
    answers: [],
    currentQuestionIndex: 0,
  };
}

/**
 * The quiz of a level in the study language, or the `begun` one in the same languages. A change of
 * the study language starts a new quiz.
 */
export function useQuiz(level: string, begun: Quiz | undefined) {
  const quiz = shallowRef<Quiz>();
  const problem = ref<Problem>();
  const ask = latest();

  async function load(): Promise<void> {
    const isCurrent = ask();
    quiz.value = problem.value = undefined;
    const made = await makeQuiz(studyLanguage.value, level);
    if (!isCurrent()) return;
    if ('questions' in made) quiz.value = made;
    else problem.value = made;
  }

  const isOurs = begun?.language === studyLanguage.value && begun.reader === getCurrentLanguage();
  if (isOurs) quiz.value = begun;
  else void load();
  watch(studyLanguage, load);

  return { quiz, problem, load };
}
