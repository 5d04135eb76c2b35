import { computed, ref, shallowRef } from 'vue';
import { t } from '@/i18n';
import { dataCache } from '@/platform/dataCache';
import { http } from '@/platform/http';
import { toast } from '@/runtime';
import { getCdnUrl } from '@/utils/cdn';
import type { KeyboardSettings } from './settings';

interface Copy {
  data: object;
  /** When it was stored, in epoch milliseconds. */
  timestamp: number;
}

const DAY = 86_400_000;
const TIMEOUT = 15_000;

const isFresh = (copy: Copy, now: number): boolean => now - copy.timestamp < DAY;

async function load({ file, copyKey }: KeyboardSettings): Promise<object | null> {
  const copy = await dataCache.get<Copy>(copyKey);
  if (copy && isFresh(copy, Date.now())) return copy.data;
  const { status, body } = await http.json<object>(getCdnUrl(file), { timeout: TIMEOUT });
  if (status !== 200 || !body) return copy?.data ?? null;
  void dataCache.set(copyKey, { data: body, timestamp: Date.now() } satisfies Copy);
  return body;
}

/** The keyboard's table: loaded once a day, and from the device when the network is away. */
export function useKeyboardTable(settings: KeyboardSettings) {
  const table = shallowRef<object | null>(null);
  const isLoading = ref(true);
  void load(settings).then((loaded) => {
    table.value = loaded;
    isLoading.value = false;
    if (!loaded) void toast(t(settings.failure), { duration: 2000 });
  });
  return {
    isLoading,
    /** The candidates of typed letters; none before the table is there. */
    lookup: computed(() => table.value && settings.lookupIn(table.value)),
  };
}
