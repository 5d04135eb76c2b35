import { ref, shallowRef, type Ref } from 'vue';
import { Refused } from './failures';

/** Loads a screen's data and holds its state. `ask` returns undefined, or throws, when it fails. */
export function useLoaded<T>(ask: () => Promise<T | undefined>, none: T) {
  const data = shallowRef(none) as Ref<T>;
  const state = ref<'loading' | 'failed' | 'done'>('loading');
  /** The message of the `Refused` error that `ask` threw, if any. */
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
