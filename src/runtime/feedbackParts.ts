import ActionSheet from 'vant/es/action-sheet';
import 'vant/es/action-sheet/style';
import { showDialog } from 'vant/es/dialog';
import 'vant/es/dialog/style';
import { closeToast, showLoadingToast, showToast } from 'vant/es/toast';
import 'vant/es/toast/style';
import { createApp, h, ref } from 'vue';
import type { Question, ToastOptions } from './feedback';

export function toast(text: string, { duration = 2000, icon }: ToastOptions): void {
  showToast({ message: text, duration, ...(icon && { type: icon }), wordBreak: 'break-word' });
}

let loadingShown = false;

export function loading(text: string): void {
  loadingShown = true;
  showLoadingToast({ message: text, duration: 0, forbidClick: true });
}

export function endLoading(): void {
  // Another message may have taken its place; that one ends by itself.
  if (loadingShown) closeToast();
  loadingShown = false;
}

export async function ask(question: Question): Promise<boolean> {
  const action = await showDialog({
    title: question.title,
    message: question.content,
    confirmButtonText: question.confirmText,
    cancelButtonText: question.cancelText,
    showCancelButton: question.cancelText !== undefined,
    confirmButtonColor: 'var(--accent)',
  }).catch(() => 'cancel');
  return action === 'confirm';
}

export function choose(
  items: readonly string[],
  cancelText: string | undefined,
  selected: number,
): Promise<number> {
  return new Promise((resolve) => {
    const host = document.body.appendChild(document.createElement('div'));
    const shown = ref(true);
    let chosen = -1;
    const app = createApp({
      render: () =>
        h(ActionSheet, {
          show: shown.value,
          actions: items.map((name, index) => ({
            name,
            ...(index === selected && { color: 'var(--accent)', className: 'chosen' }),
          })),
          cancelText,
          onSelect: (_action: unknown, index: number) => {
            chosen = index;
            shown.value = false;
          },
          'onUpdate:show': (value: boolean) => (shown.value = value),
          onClosed: () => {
            app.unmount();
            host.remove();
            resolve(chosen);
          },
        }),
    });
    app.mount(host);
  });
}
