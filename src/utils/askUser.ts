import { $t, t, type TextKey, type TextValues } from '@/i18n';
import { confirm } from '@/runtime';

interface Details {
  /** Text keys of the two buttons. */
  yes?: TextKey;
  no?: TextKey;
  /** Values for the placeholders of the content. */
  values?: TextValues;
}

/** Asks a question whose texts are keys of the catalogues; true when the user agrees. */
export const askUser = (
  title: TextKey,
  content: TextKey,
  { yes = 'confirm', no = 'cancel', values }: Details = {},
): Promise<boolean> =>
  confirm({
    title: t(title),
    content: $t(content, values),
    confirmText: t(yes),
    cancelText: t(no),
  });
