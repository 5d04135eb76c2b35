import { addAlert } from './alert';
import type { Question, ToastOptions } from './feedbackParts';
import { topPage } from './pages';
import { shell } from './shell';

type Parts = typeof import('./feedbackParts');

/**
 * Short messages and questions over the page. The parts that draw them load when the first one is
 * needed, or as soon as the app has nothing else to do (`warmUp`). Without a network they may be
 * missing.
 */
let parts: Promise<Parts | undefined> | undefined;
const ready = () =>
  (parts ??= import('./feedbackParts').catch(() => {
    parts = undefined;
    return undefined;
  }));

/** Loads the parts, so that questions can also be asked without a network. */
export const warmUp = (): void => void ready();

/** Shows a message when the parts couldn't be loaded. */
function tellPlainly(text: string, duration = 2000): void {
  document.querySelector('.plain-message')?.remove();
  addAlert(document.body, 'plain-message', text, duration);
}

/** Asks a question; if the parts can't be loaded, says that something failed and returns `none`. */
async function ask<T>(question: (parts: Parts) => Promise<T>, none: T): Promise<T> {
  const loaded = await ready();
  if (loaded) return question(loaded);
  tellPlainly(shell.failureText());
  return none;
}

export async function toast(text: string, options: ToastOptions = {}): Promise<void> {
  if (!text) return;
  const loaded = await ready();
  if (loaded) loaded.toast(text, options);
  else tellPlainly(text, options.duration);
}

let loadingWanted = false;

/** Covers the page until `hideLoading`, or until the user leaves it. */
export async function showLoading(text: string): Promise<void> {
  loadingWanted = true;
  const page = topPage.value;
  const loaded = await ready();
  if (loadingWanted && topPage.value === page) loaded?.loading(text);
}

export async function hideLoading(): Promise<void> {
  loadingWanted = false;
  (await parts)?.endLoading();
}

/** Asks; true when the user confirmed. */
export const confirm = (question: Question): Promise<boolean> =>
  ask((loaded) => loaded.ask(question), false);

/** Offers a list, which screen readers call `name`; the index of the chosen item, or -1. */
export const actionSheet = (
  name: string,
  items: readonly string[],
  cancelText?: string,
  selected = -1,
): Promise<number> => ask((loaded) => loaded.choose(name, items, cancelText, selected), -1);
