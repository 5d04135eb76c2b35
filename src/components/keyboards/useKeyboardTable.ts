import { useIntervalFn } from '@vueuse/core';
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue';
import { t, type TextKey } from '@/i18n';
import { dataCache } from '@/platform/dataCache';
import { gavePage, http, isOutOfReach } from '@/platform/http';
import { onNetworkChange } from '@/platform/network';
import { toast } from '@/runtime';
import { getCdnUrl } from '@/utils/cdn';
import { withFiles } from '@/utils/failures';
import type { KeyboardSettings } from './settings';

interface Copy {
  data: object;
  /** When the copy was stored, in epoch milliseconds. */
  timestamp: number;
}

interface Answer {
  status: number;
  table: object | null;
}

const DAY = 86_400_000;
const RETRY_AFTER = 10_000;

const isFresh = ({ timestamp }: Copy, now: number): boolean =>
  now >= timestamp && now - timestamp < DAY;

async function fetchTable({ file, read }: KeyboardSettings, cache: RequestCache): Promise<Answer> {
  const url = getCdnUrl(file);
  const isText = read && 'text' in read;
  const { status, body } = await (isText ? http.text : http.json<object>)(url, { cache });
  if (status !== 200 || !body) return { status, table: null };
  try {
    if (!read) return { status, table: body as object };
    return { status, table: isText ? read.text(body as string) : read.json(body as never) };
  } catch {
    return { status, table: null };
  }
}

async function fetchNew(settings: KeyboardSettings, cache: RequestCache): Promise<Answer> {
  const answer = await fetchTable(settings, cache);
  const { table: data } = answer;
  if (data && settings.copyKey) {
    void dataCache.set(settings.copyKey, { data, timestamp: Date.now() } satisfies Copy);
  }
  return answer;
}

async function load(settings: KeyboardSettings, cache: RequestCache): Promise<Answer> {
  const { copyKey } = settings;
  const copy = copyKey ? await dataCache.get<Copy>(copyKey) : undefined;
  if (!copy) return fetchNew(settings, cache);
  // The browser's cache has nothing newer than the copy.
  if (!isFresh(copy, Date.now())) void fetchNew(settings, 'no-cache');
  return { status: 200, table: copy.data };
}

const ABSENT = 'keyboardTableAbsent';

/** The text key that says why there is no table, by the status of the answer. */
function problemOf(status: number, { file, failure }: KeyboardSettings): TextKey {
  if (status === 404) return ABSENT;
  return isOutOfReach(status) || gavePage(getCdnUrl(file)) ? 'loadingFailedCheckNetwork' : failure;
}

/** The keyboard's table, from the device if it lies there; after a day a newer one is fetched. */
export function useKeyboardTable(settings: KeyboardSettings, isVisible: () => boolean) {
  const table = shallowRef<object | null>(null);
  /** The candidates of what was typed; none before the table is there. */
  const lookup = computed(() => table.value && settings.lookupIn(table.value));
  const isLoading = ref(false);
  /** The text key that says why there is no table. */
  const problem = ref<TextKey | ''>('');

  async function loadMappingFromCloud() {
    if (lookup.value || isLoading.value) return;
    isLoading.value = true;
    const before = problem.value;
    // After a failure, ask the server: the browser may have kept a page that came in place of the
    // table.
    const { status, table: loaded } = await load(settings, before ? 'no-cache' : 'default');
    table.value = loaded;
    isLoading.value = false;
    const why = loaded ? '' : problemOf(status, settings);
    problem.value = why;
    // A store without this table is no failure: the keyboard itself says so when it is shown.
    if (!why || why === ABSENT || why === before) return;
    void toast(withFiles(t(why), settings.file), { duration: 2000 });
  }

  // A missing table is asked for again when the keyboard is shown again, and when a network comes.
  const loadIfShown = () => void (isVisible() && loadMappingFromCloud());
  watch(isVisible, loadIfShown, { immediate: true });
  onScopeDispose(onNetworkChange((online) => online && loadIfShown()));
  // Nothing tells the app that a server or a hotel's network lets it through again, so it tries.
  const retry = useIntervalFn(loadMappingFromCloud, RETRY_AFTER, { immediate: false });
  watch(
    () => isVisible() && !['', ABSENT].includes(problem.value),
    (isDue) => (isDue ? retry.resume() : retry.pause()),
  );
  if (!settings.loadsWhenShown) void loadMappingFromCloud();

  return {
    isLoading,
    problem,
    loadMappingFromCloud,
    lookup,
  };
}
