import ActionSheet from 'vant/es/action-sheet';
import 'vant/es/action-sheet/style';
import { Dialog } from 'vant/es/dialog';
import 'vant/es/dialog/style';
import { closeToast, showLoadingToast, showToast } from 'vant/es/toast';
import 'vant/es/toast/style';
import { createApp, h, nextTick, ref, watch, type Component } from 'vue';
import { addAlert } from './alert';
import { takeBackButton } from './backButton';
import { topPage } from './pages';
import { ignoreSecondTap } from './secondTap';

export interface ToastOptions {
  /** Milliseconds; a message of several words needs time to be read. */
  duration?: number;
  icon?: 'success' | 'fail';
}

/** Without this, Vant makes a nameless dialog of a message, and screen readers don't say it. */
const SPOKEN = { role: 'alert' };

let loadingShown = false;

/**
 * A millisecond that every other message lasts longer. When nothing has changed Vant goes on counting,
 * and a message that comes again would vanish at once.
 */
let difference = 0;

/** Milliseconds in which a message can be read at leisure. */
const timeFor = (text: string) => Math.min(4000, Math.max(2000, 65 * text.length));

export function toast(text: string, { duration = timeFor(text), icon }: ToastOptions): void {
  loadingShown = false;
  difference = 1 - difference;
  showToast({
    ...SPOKEN,
    message: text,
    duration: duration + difference,
    ...(icon && { type: icon }),
    wordBreak: 'break-word',
  });
  void nextTick(putOnTop);
  sayInDialog(text, duration);
}

/**
 * An open `<dialog>` hides all around it from screen readers: it gets the words, unseen. Gives whether
 * there is one.
 */
function sayInDialog(text: string, duration: number): boolean {
  const dialog = [...document.querySelectorAll('dialog[open]')].at(-1);
  if (dialog) addAlert(dialog, 'only-spoken', text, duration);
  return dialog !== undefined;
}

/** Shows the message as a popover, or an open `<dialog>` would cover it. */
function putOnTop(): void {
  const message = document.querySelector<HTMLElement>('.van-toast');
  if (!message?.showPopover) return;
  message.popover = 'manual';
  message.hidePopover();
  message.showPopover();
}

export function loading(text: string): void {
  loadingShown = true;
  showLoadingToast({ ...SPOKEN, message: text, duration: 0, forbidClick: true });
  if (sayInDialog(text, 2000)) void nextTick(putOnTop);
}

export function endLoading(): void {
  // A message that has replaced the loading sign closes by itself.
  if (loadingShown) closeToast();
  loadingShown = false;
}

// The loading sign belongs to the busy page, so it ends when the user leaves that page.
watch(topPage, endLoading, { flush: 'sync' });

/**
 * While popups are open, the page behind them takes no key and no focus. When the last one closes,
 * the page gets its focus back.
 */
const popups = new Set<HTMLElement>();
let focused: Element | null = null;

function coverPage(popup: HTMLElement): () => void {
  const page = document.querySelector<HTMLElement>('#app');
  if (popups.size === 0) focused = document.activeElement;
  popups.add(popup);
  if (page) page.inert = true;
  return () => {
    if (!popups.delete(popup) || popups.size > 0 || !page) return;
    page.inert = false;
    (focused as HTMLElement | null)?.focus({ preventScroll: true });
  };
}

/**
 * Draws a popup and returns its answer, or `none` if the user closes it with Escape or the back
 * button.
 */
function open<T>(
  popup: Component,
  none: T,
  props: (answer: (value: T) => void) => object,
): Promise<T> {
  return new Promise((resolve) => {
    const host = document.body.appendChild(document.createElement('div'));
    const uncoverPage = coverPage(host);
    const shown = ref(false);
    const close = () => {
      shown.value = false;
      uncoverPage();
      leaveBackButton();
    };
    const leaveBackButton = takeBackButton(close);
    // The second tap of a double tap must neither answer nor close.
    ignoreSecondTap();
    host.addEventListener('keydown', (event) => {
      // An answer moves the focus back to the page, where the same key would press a button again.
      const isButton = event.target instanceof HTMLButtonElement;
      if (event.key === 'Enter' && !isButton) event.preventDefault();
      if (event.key !== 'Escape') return;
      // The page below has its own use for the key.
      event.stopPropagation();
      close();
    });
    const given = props((value) => {
      resolve(value);
      // The second tap on the answer mustn't press what lies below.
      ignoreSecondTap();
      close();
    });
    const app = createApp({
      render: () =>
        h(popup, {
          ...given,
          closeOnPopstate: false,
          tabindex: 0, // moves the focus, and with it a screen reader, into the popup
          show: shown.value,
          'onUpdate:show': (value: boolean) => value || close(),
          onClosed: () => {
            app.unmount();
            host.remove();
            resolve(none);
          },
        }),
    });
    app.mount(host);
    shown.value = true;
  });
}

export interface Question {
  title?: string;
  content: string;
  confirmText: string;
  /** Without this text the dialog has one button only. */
  cancelText?: string;
}

const asked = new Set<string>();

/** The same question isn't asked twice at once, however quick a double tap is. */
export async function ask(question: Question): Promise<boolean> {
  if (asked.has(question.content)) return false;
  asked.add(question.content);
  const answer = await openQuestion(question);
  asked.delete(question.content);
  return answer;
}

const openQuestion = (question: Question): Promise<boolean> =>
  open(Dialog, false, (answer) => ({
    title: question.title,
    'aria-label': question.title ?? question.content,
    message: question.content,
    confirmButtonText: question.confirmText,
    cancelButtonText: question.cancelText,
    showCancelButton: question.cancelText !== undefined,
    confirmButtonColor: 'var(--accent)',
    callback: (action: string) => answer(action === 'confirm'),
  }));

const showChosen = () =>
  document.querySelector('.van-action-sheet .chosen')?.scrollIntoView({ block: 'center' });

export const choose = (
  name: string,
  items: readonly string[],
  cancelText: string | undefined,
  selected: number,
): Promise<number> =>
  open(ActionSheet, -1, (answer) => ({
    'aria-label': name,
    actions: items.map((name, index) => ({
      name,
      ...(index === selected && { color: 'var(--accent)', className: 'chosen' }),
    })),
    cancelText,
    onOpen: () => void nextTick(showChosen),
    onSelect: (_action: unknown, index: number) => answer(index),
  }));
