import { ref, shallowRef, type Ref } from 'vue';

/** What a screen shows once it has come; `ask` gives undefined, or throws, when it didn't. */
export function useLoaded<T>(ask: () => Promise<T | undefined>, none: T) {
  const data = shallowRef(none) as Ref<T>;
  const state = ref<'loading' | 'failed' | 'done'>('loading');

  async function load(): Promise<void> {
    state.value = 'loading';
    const loaded = await ask().catch(() => undefined);
    data.value = loaded ?? none;
    state.value = loaded === undefined ? 'failed' : 'done';
  }
  void load();

  return { data, state, load };
}
