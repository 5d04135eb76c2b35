import { ref, shallowRef, type Ref } from 'vue';
import { Refused } from './failures';

/** What a screen shows once it has come; `ask` gives undefined, or throws, when it didn't. */
export function useLoaded<T>(ask: () => Promise<T | undefined>, none: T) {
  const data = shallowRef(none) as Ref<T>;
  const state = ref<'loading' | 'failed' | 'done'>('loading');
  /** Why it didn't come, where a `Refused` has said so. */
  const failure = ref<string>();

  async function load(): Promise<void> {
    state.value = 'loading';
    failure.value = undefined;
    const loaded = await ask().catch((error: unknown) => {
      if (error instanceof Refused) failure.value = error.message;
      return undefined;
    });
    data.value = loaded ?? none;
    state.value = loaded === undefined ? 'failed' : 'done';
  }
  void load();

  return { data, state, failure, load };
}
