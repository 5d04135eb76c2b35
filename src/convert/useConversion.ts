import { promiseTimeout } from '@vueuse/core';
import { computed, onScopeDispose, ref, shallowRef, type Ref } from 'vue';
import { $t } from '@/i18n';
import { callFunction } from '@/platform/cloud';
import { toast } from '@/runtime';
import type { Piece } from '@/text/convert';
import { linesOf, partsOf } from '@/text/parts';
import { Refused, whyNoAnswer } from '@/utils/failures';
import type { Panel } from './panels';
import type { Flags } from './words';
import type { Writer } from './writers';

/** Most characters that are translated, converted and shown at a time. */
const LONGEST = { translated: 2000, text: 2000, line: 500 };

/** Milliseconds of work after which the screen may draw. */
const TURN = 50;

export interface ConvertedLine {
  source: string;
  written: string;
}

export interface Result {
  /** The converted text, part by part. */
  rows: readonly ConvertedLine[];
  joint?: string;
  /** Used in place of `rows` when each word shows over its source. */
  pieces?: readonly Piece<string>[];
}

async function translate(text: string, from: string, to: string): Promise<string> {
  let translated = '';
  for (const part of partsOf(text, LONGEST.translated)) {
    const answer = await callFunction('translate', { text: part, from, to });
    const [translation] = (answer.ok && answer.data?.translation) || [];
    if (!translation) throw new Refused(whyNoAnswer(answer, $t('refused_translationFailed')));
    translated += translation;
  }
  return translated;
}

/** Converts the parts with short pauses, in which the screen can draw. */
async function writeInTurns(
  parts: string[],
  write: (part: string) => string,
): Promise<ConvertedLine[]> {
  const rows: ConvertedLine[] = [];
  let since = performance.now();
  for (const source of parts) {
    rows.push({ source, written: write(source) });
    if (performance.now() - since < TURN) continue;
    await promiseTimeout(0);
    since = performance.now();
  }
  return rows;
}

const firstOf = (choices: object = {}): string => Object.keys(choices)[0] ?? '';

/** Converts a panel's text, and holds the choices and the result. */
export function useConversion(panel: Panel, flags: Flags, inputText: Ref<string>) {
  /** The languages that the server translates. */
  const translated = shallowRef<readonly string[]>([]);
  const languages = computed(() =>
    Object.fromEntries(
      Object.entries(panel.languages ?? {}).filter(
        ([code]) => !panel.translation?.(code) || translated.value.includes(code),
      ),
    ),
  );
  const language = ref(firstOf(languages.value));
  const form = ref(firstOf(panel.forms));
  const result = shallowRef<Result>();
  const isLoading = ref(false);

  let isOpen = true;
  onScopeDispose(() => (isOpen = false));

  /** The writers by form. One that failed to load is removed, and asked for again next time. */
  const writers = new Map<string, Promise<Writer>>();
  function loadMapping(): Promise<Writer> {
    const key = form.value;
    const writer = writers.get(key) ?? panel.load(key);
    writers.set(key, writer);
    writer.catch(() => writers.delete(key));
    return writer;
  }

  async function performConvert(): Promise<Result> {
    const text = inputText.value.trim();
    const { write, pieces, joint } = await loadMapping();
    const languages = panel.translation?.(language.value);
    const source = languages ? await translate(text, ...languages) : text;
    if (panel.shape === 'pairs') return { rows: [], pieces: pieces?.(source) };
    const parts =
      panel.shape === 'lines' ? linesOf(source, LONGEST.line) : partsOf(source, LONGEST.text);
    return { rows: await writeInTurns(parts, (part) => write(part, flags)), joint };
  }

  function complain(error: unknown) {
    if (isOpen) void toast(error instanceof Refused ? error.message : $t('convertFailed'));
  }

  /** Does some work while the screen shows that it is busy, and tells the user if it fails. */
  async function attempt(work: () => Promise<unknown>): Promise<boolean> {
    if (isLoading.value) return false;
    isLoading.value = true;
    try {
      await work();
      return true;
    } catch (error) {
      complain(error);
      return false;
    } finally {
      isLoading.value = false;
    }
  }

  async function handleConvert(): Promise<boolean> {
    if (!inputText.value.trim()) {
      if (panel.blank) void toast($t(panel.blank));
      return false;
    }
    return attempt(async () => {
      if (panel.forgets) result.value = undefined;
      result.value = await performConvert();
    });
  }

  async function chooseForm(chosen: string) {
    const before = form.value;
    form.value = chosen;
    if (!result.value || !inputText.value.trim()) return;
    if (!(await handleConvert())) form.value = before;
  }

  function toggle(flag: keyof Flags) {
    flags[flag] = !flags[flag];
    if (inputText.value.trim()) void handleConvert();
  }

  function clearText() {
    inputText.value = '';
    result.value = undefined;
  }

  async function askForLanguages() {
    const { ok, data } = await callFunction('translatedLanguages', {});
    if (ok && data) translated.value = data;
  }

  /**
   * Loads the table while the user can type already, then converts `text` if the screen was opened
   * with one. Without it a failure isn't told: the conversion loads the table again.
   */
  async function open(text: string) {
    if (panel.languages) void askForLanguages();
    if (text) inputText.value = text;
    try {
      await loadMapping();
    } catch (error) {
      if (text && !isLoading.value) complain(error);
      return;
    }
    // The user may have changed or converted the text meanwhile.
    if (text && inputText.value === text && !result.value) await handleConvert();
  }

  return {
    languages,
    language,
    form,
    result,
    isLoading,
    open,
    handleConvert,
    chooseForm,
    toggle,
    clearText,
  };
}
