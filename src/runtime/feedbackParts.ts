import ActionSheet from 'vant/es/action-sheet';
import 'vant/es/action-sheet/style';
import { Dialog } from 'vant/es/dialog';
import 'vant/es/dialog/style';
import { closeToast, showLoadingToast, showToast } from 'vant/es/toast';
import 'vant/es/toast/style';
import { createApp, h, ref, type Component } from 'vue';
import type { Question, ToastOptions } from './feedback';

export function toast(text: string, { duration = 2000, icon }: ToastOptions): void {
  loadingShown = false;
  showToast({ message: text, duration, ...(icon && { type: icon }), wordBreak: 'break-word' });
}

let loadingShown = false;

export function loading(text: string): void {
  loadingShown = true;
  showLoadingToast({ message: text, duration: 0, forbidClick: true });
}

export function endLoading(): void {
  // A message that has taken its place ends by itself.
  if (loadingShown) closeToast();
  loadingShown = false;
}

/**
 * Draws a popup and gives its answer. One that closes in another way, as with the browser's back
 * button, answers `none`.
 */
function open<T>(
  popup: Component,
  none: T,
  props: (answer: (value: T) => void) => object,
): Promise<T> {
  return new Promise((resolve) => {
    const host = document.body.appendChild(document.createElement('div'));
    const shown = ref(false);
    const given = props((value) => {
      resolve(value);
      shown.value = false;
    });
    const app = createApp({
      render: () =>
        h(popup, {
          ...given,
          tabindex: 0, // moves the focus, and with it a screen reader, into the popup
          show: shown.value,
          'onUpdate:show': (value: boolean) => (shown.value = value),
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

export const ask = (question: Question): Promise<boolean> =>
  open(Dialog, false, (answer) => ({
    title: question.title,
    message: question.content,
    confirmButtonText: question.confirmText,
    cancelButtonText: question.cancelText,
    showCancelButton: question.cancelText !== undefined,
    confirmButtonColor: 'var(--accent)',
    callback: (action: string) => answer(action === 'confirm'),
  }));

export const choose = (
  items: readonly string[],
  cancelText: string | undefined,
  selected: number,
): Promise<number> =>
  open(ActionSheet, -1, (answer) => ({
    actions: items.map((name, index) => ({
      name,
      ...(index === selected && { color: 'var(--accent)', className: 'chosen' }),
    })),
    cancelText,
    onSelect: (_action: unknown, index: number) => answer(index),
  }));
