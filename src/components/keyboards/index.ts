import { defineAsyncComponent, h, type Component } from 'vue';
import type { GridSettings } from './grids';
import type { KeyboardSettings } from './settings';

const candidates = (load: () => Promise<KeyboardSettings>) =>
  defineAsyncComponent(async () => {
    const [{ default: CandidateKeyboard }, settings] = await Promise.all([
      import('./CandidateKeyboard.vue'),
      load(),
    ]);
    // The host's properties and listeners pass through to this one element.
    return { render: () => h(CandidateKeyboard, { settings }) };
  });

const grid = (name: keyof typeof import('./grids')) =>
  defineAsyncComponent(async () => {
    const [{ default: KeyGrid }, grids] = await Promise.all([
      import('./KeyGrid.vue'),
      import('./grids'),
    ]);
    const settings: GridSettings = grids[name];
    return { render: () => h(KeyGrid, { settings }) };
  });

const TailueKeyboard = grid('tailue');

/** Types the signs of the International Phonetic Alphabet, whatever the study language is. */
export const IpaKeyboard = grid('ipa');

/**
 * The keyboards by study language. Each has the property `visible` and tells its host what to do
 * with the host's own text.
 */
export const KEYBOARDS: Readonly<Record<string, Component>> = {
  dailu: TailueKeyboard,
  hannom: candidates(async () => (await import('./hannom')).hannom),
  jiaguwen: candidates(async () => (await import('./jiaguwen')).jiaguwen),
  manchu: candidates(async () => (await import('./manchu')).manchu),
  mongolian: grid('mongolian'),
  naxi: candidates(async () => (await import('./naxi')).naxi),
  nushu: candidates(async () => (await import('./nushu')).nushu),
  tailue: TailueKeyboard,
  xixiawen: candidates(async () => (await import('./xixiawen')).xixiawen),
  yangwen: grid('yangwen'),
  yiwen: grid('yiwen'),
  zhuang: candidates(async () => (await import('./zhuang')).zhuang),
};
