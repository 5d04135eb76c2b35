import type { Component } from 'vue';
import type { Screen } from './runtime/pages';

const files = import.meta.glob<Component>('./pages/**/*.vue', { import: 'default' });

/** The screen of a route is the file at the route's path; its code loads when it opens. */
export async function findScreen(route: string): Promise<Screen | null> {
  const load = files[`./${route}.vue`];
  return load ? { component: await load() } : null;
}
