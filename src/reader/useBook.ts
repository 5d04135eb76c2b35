import { promiseTimeout } from '@vueuse/core';
import { onScopeDispose, ref, shallowRef, type ShallowRef } from 'vue';
import { $t, t, type TextKey } from '@/i18n';
import { http } from '@/platform/http';
import { storage } from '@/platform/storage';
import { back, decodeText, getCurrentPages, redirect, usePage } from '@/runtime';
import { getCdnUrl } from '@/utils/cdn';
import { withFiles } from '@/utils/failures';
import { loadConverter } from '@/vocabulary/conversions';
import { asWritten, loadWriting } from '@/vocabulary/meanings';
import { CATALOGUE, isBook } from './catalogue';
import { HANDED_OVER, handedOverTexts } from './handOver';
import type { ReaderScript } from './scripts';
import { pairsOf, portionsOf, passagesOf, SPLITTERS, type Passage } from './sentences';

type Write = (text: string) => string;
const asItIs: Write = (text) => text;

const goBack = () => (getCurrentPages().length > 1 ? back() : redirect('/pages/read/books'));

/** Milliseconds to wait for a book's traditional characters; then it shows as the store has it. */
const PATIENCE = 5000;

/** A book's Chinese as its reader writes it; each character keeps its place. */
async function chineseOf(text: string): Promise<string> {
  await Promise.race([loadWriting({ ofBooks: true }), promiseTimeout(PATIENCE)]);
  return text
    .split('\n')
    .map((line) => asWritten(line))
    .join('\n');
}

/** Adds the rows of a text part by part; the screen can draw in between. */
async function fill(
  rows: ShallowRef<readonly Passage[]>,
  text: string,
  read: (part: string) => Passage[],
): Promise<void> {
  for (const part of portionsOf(text)) {
    rows.value = [...rows.value, ...read(part)];
    await promiseTimeout(0);
  }
}

/** The book for which a reader was opened: a text from another screen, or the one at an address. */
export function useBook(script: ReaderScript) {
  const { query, staysFor, tell } = usePage();
  const isHandedOver = query.mode === 'temp' || query.temp === 'true';
  const title = decodeText(query.title ?? '') || t(isHandedOver ? script.marker : 'bookTitle');

  const passages = shallowRef<readonly Passage[]>([]);
  const pairs = shallowRef<readonly Passage[]>([]);
  const write = shallowRef(asItIs);
  const state = ref<'loading' | 'failed' | 'done'>('loading');
  const failure = ref('');

  async function giveUp(reason: TextKey) {
    void tell(t(reason));
    if (await staysFor(1500)) await goBack();
  }

  const split = SPLITTERS[script.pair];

  async function showHandedOver() {
    const texts = handedOverTexts(query.temp === 'true');
    if (!texts) return giveUp('dataLoadFailed');
    const text = script.mend(texts.text);
    state.value = 'done';
    await fill(passages, text, passagesOf);
    pairs.value = pairsOf(text, texts.chinese, split);
  }

  function fail(status: number, file: string) {
    const [reason, told] =
      status === 0
        ? [`: ${t('networkRequestFailed')}`, t('networkConnectionFailed')]
        : status === 200
          ? [`: ${t('noContent')}`, t('noContent')]
          : [` (HTTP ${status})`, `${t('loadFailed')}: HTTP ${status}`];
    failure.value = withFiles(t('loadBookContentFailed') + reason, file);
    state.value = 'failed';
    void tell(told);
  }

  /** Loads the book at the address, and the table that converts it. */
  async function load() {
    state.value = 'loading';
    const converting = loadConverter(script.type, query.kanaType);
    const url = decodeText(query.url ?? '');
    const isKnown = await isBook(url);
    if (!isKnown) return isKnown === undefined ? fail(0, CATALOGUE.file) : giveUp('invalidBookUrl');
    const { status, body } = await http.text(getCdnUrl(url));
    // Without a text, a web page came in place of the book.
    if (status !== 200 || !body) return fail(body === null && status === 200 ? 0 : status, url);

    const converter = await converting;
    write.value = converter ? script.write(converter) : asItIs;
    const beginning = title + body.slice(0, 1000);
    if (write.value(beginning) === beginning) {
      void tell($t(script.failed, { script: t(`script_${script.type}`) }));
    } else if (converter?.isOld) void tell(t('storedDataUsed'));
    state.value = 'done';
    await fill(passages, body, passagesOf);
    const chinese = await chineseOf(body);
    let end = 0;
    await fill(pairs, body, (part) =>
      pairsOf(part, chinese.slice(end, (end += part.length)), split),
    );
  }

  if (isHandedOver) void showHandedOver();
  else if (query.url) void load();
  else void giveUp('invalidBookUrl');

  // The text from another screen is removed with the reader that was opened for it.
  onScopeDispose(() => {
    const markers = [t(script.marker), t(script.marker, 'zh-CN')];
    if (markers.some((marker) => title.includes(marker))) storage.remove(HANDED_OVER);
  });

  return { title, passages, pairs, write, state, failure, load };
}
