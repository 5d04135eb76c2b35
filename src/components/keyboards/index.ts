import { defineAsyncComponent, type Component } from 'vue';

/**
 * The keyboards by study language. Each has the property `visible` and tells its host what to do
 * with the host's own text.
 */
export const KEYBOARDS: Readonly<Record<string, Component>> = {
  nushu: defineAsyncComponent(() => import('./NushuKeyboard.vue')),
};
