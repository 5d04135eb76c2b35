/**
 * Short messages and questions over the page. The parts that draw them load when the first one
 * is needed, or as soon as the app has nothing else to do (`warmUp`).
 */
const load = () => import('./feedbackParts');

let parts: ReturnType<typeof load> | undefined;
const ready = () =>
  (parts ??= load().catch((error) => {
    parts = undefined;
    throw error;
  }));

/** Loads the parts, so that a message can also tell of a lost network. */
export const warmUp = (): void => void ready().catch(() => undefined);

export interface ToastOptions {
  /** Milliseconds; a message of several words needs time to be read. */
  duration?: number;
  icon?: 'success' | 'fail';
}

export async function toast(text: string, options: ToastOptions = {}): Promise<void> {
  if (text) (await ready()).toast(text, options);
}

let loadingWanted = false;

/** Covers the page until `hideLoading`. */
export async function showLoading(text: string): Promise<void> {
  loadingWanted = true;
  const { loading } = await ready();
  if (loadingWanted) loading(text);
}

export async function hideLoading(): Promise<void> {
  loadingWanted = false;
  (await ready()).endLoading();
}

export interface Question {
  title?: string;
  content: string;
  confirmText: string;
  /** Without it the dialog only tells something. */
  cancelText?: string;
}

/** Asks; true when the user confirmed. */
export const confirm = async (question: Question): Promise<boolean> =>
  (await ready()).ask(question);

/** Offers a list; the index of the chosen item, or -1. */
export const actionSheet = async (
  items: readonly string[],
  cancelText?: string,
  selected = -1,
): Promise<number> => (await ready()).choose(items, cancelText, selected);
