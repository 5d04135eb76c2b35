import { defineAsyncComponent, h, type Component } from 'vue';
import type { KeyboardSettings } from './settings';

const candidates = (load: () => Promise<KeyboardSettings>) =>
  defineAsyncComponent(async () => {
    const [{ default: CandidateKeyboard }, settings] = await Promise.all([
      import('./CandidateKeyboard.vue'),
      load(),
    ]);
    // What the host gives goes to the one element of this component.
    return { render: () => h(CandidateKeyboard, { settings }) };
  });

/**
 * The keyboards by study language. Each has the property `visible` and tells its host what to do
 * with the host's own text.
 */
export const KEYBOARDS: Readonly<Record<string, Component>> = {
  hannom: candidates(async () => (await import('./hannom')).hannom),
  jiaguwen: candidates(async () => (await import('./jiaguwen')).jiaguwen),
  manchu: candidates(async () => (await import('./manchu')).manchu),
  naxi: candidates(async () => (await import('./naxi')).naxi),
  nushu: candidates(async () => (await import('./nushu')).nushu),
  xixiawen: candidates(async () => (await import('./xixiawen')).xixiawen),
  zhuang: candidates(async () => (await import('./zhuang')).zhuang),
};
