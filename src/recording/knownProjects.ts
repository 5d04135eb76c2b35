import { computed } from 'vue';
import { storage } from '@/platform/storage';
import { accountId } from '@/session/user';
import type { LanguageProject } from './project';

export interface KnownProject extends Omit<LanguageProject, 'vocabularyList'> {
  /** The recorded words, once the server has sent them. */
  words?: readonly string[];
}

const KEY = 'recordingProjects';
const stored = storage.watch<KnownProject[]>(KEY);

/**
 * The signed-in user's projects, as the server has sent them last. They are stored on the device,
 * so that recorded words don't look unrecorded without a network.
 */
export const knownProjects = computed<readonly KnownProject[]>(() => stored.value ?? []);

/** Projects that are gone, by account: an answer that was under way must not bring one back. */
const gone = new Set<string>();
const keyOf = (id: string): string => `${accountId()} ${id}`;
const isThere = ({ id }: Pick<KnownProject, 'id'>): boolean => !gone.has(keyOf(id));

/** Stores the server's list of projects. It lacks their recorded words, so the known ones stay. */
export function keepProjects(projects: readonly LanguageProject[]): void {
  const words = new Map(knownProjects.value.map((project) => [project.id, project.words]));
  storage.set(
    KEY,
    projects.filter(isThere).map((project) => ({ ...project, words: words.get(project.id) })),
  );
}

export function keepProject(project: KnownProject): void {
  if (!isThere(project)) return;
  const known = knownProjects.value;
  const isNew = !known.some(({ id }) => id === project.id);
  storage.set(
    KEY,
    isNew ? [project, ...known] : known.map((one) => (one.id === project.id ? project : one)),
  );
}

export function forgetProject(id: string): void {
  gone.add(keyOf(id));
  storage.set(KEY, knownProjects.value.filter(isThere));
}

/** Notes that the server has no recording of a word any more. */
export function forgetRecorded(id: string, word: string): void {
  const project = knownProjects.value.find((one) => one.id === id);
  if (!project?.words?.includes(word)) return;
  const words = project.words.filter((one) => one !== word);
  keepProject({ ...project, words, recordedWords: words.length });
}

/** Notes that the server has a recording of a word. */
export function keepRecorded(id: string, word: string): void {
  const project = knownProjects.value.find((one) => one.id === id);
  const { words = [], recordedWords = 0 } = project ?? {};
  if (!project || words.includes(word)) return;
  keepProject({ ...project, words: [...words, word], recordedWords: recordedWords + 1 });
}
