/*
 * Lays an explanation over the screen while the system asks for a permission. When the shell
 * reports a question, the first permission with an entry in the table is turned into layers of
 * translated text and shown. A tap closes the overlay at once, an answer to the question closes it
 * after a short delay. Each call of `initPermissionListener` keeps track of one overlay at most.
 */
import { t, type TextKey } from '@/i18n';
import {
  permissionShell,
  type Layer,
  type Overlay,
  type PermissionShell,
} from '@/platform/permissions';
import { getSystemInfo } from '@/platform/system';

/** Text keys. */
interface Explanation {
  title: TextKey;
  content: TextKey;
}

const ALBUM: Explanation = {
  title: 'albumPermissionTitle',
  content: 'albumPermissionReason',
};

/**
 * A permission without an entry is asked for without an explanation; the empty iOS table therefore
 * keeps the overlay from ever showing there.
 */
export const PERMISSION_EXPLANATIONS: Record<'Android' | 'iOS', Record<string, Explanation>> = {
  iOS: {},
  Android: {
    'android.permission.CAMERA': {
      title: 'cameraPermissionTitle',
      content: 'cameraPermissionReason',
    },
    'android.permission.READ_EXTERNAL_STORAGE': ALBUM,
    'android.permission.WRITE_EXTERNAL_STORAGE': {
      title: 'storagePermissionTitle',
      content: 'storagePermissionReason',
    },
    'android.permission.READ_MEDIA_IMAGES': ALBUM,
  },
};

const OVERLAY_ID = 'permission-tip-view';
const CLOSING_DELAY = 500;

const layersOf = ({ title, content }: Explanation): Layer[] => {
  const at = (top: string, left: string, width: string, height: string) => ({
    top,
    left,
    width,
    height,
  });
  // The button is only drawn: no layer has a tap of its own, and the one callback given to
  // `showOverlay` does the closing.
  return [
    { kind: 'fill', ...at('0', '0', '100%', '100%'), color: 'rgba(0,0,0,0.5)' },
    { kind: 'fill', ...at('25%', '10%', '80%', '180px'), color: '#ffffff', radius: 12 },
    {
      kind: 'text',
      ...at('28%', '12%', '76%', '30px'),
      text: t(title),
      color: '#333333',
      size: 18,
      align: 'left',
      bold: true,
    },
    {
      kind: 'text',
      ...at('35%', '12%', '76%', '100px'),
      text: t(content),
      color: '#666666',
      size: 14,
      align: 'left',
    },
    { kind: 'fill', ...at('50%', '30%', '40%', '40px'), color: '#1a3263', radius: 20 },
    {
      kind: 'text',
      ...at('51%', '30%', '40%', '40px'),
      text: t('gotIt'),
      color: '#ffffff',
      size: 16,
      align: 'center',
    },
  ];
};

/** Shows why the app needs a permission while the system asks for it. */
export function initPermissionListener(
  shell: PermissionShell | null = permissionShell,
  platform: 'Android' | 'iOS' = getSystemInfo().osName === 'Android' ? 'Android' : 'iOS',
): void {
  // Without a shell there is nobody to report questions, so nothing is registered.
  if (!shell) return;
  let overlay: Overlay | null = null;
  // Tap, answer and next question all end here, in any order; once `overlay` is null, a further
  // call does nothing.
  const close = () => {
    overlay?.close();
    overlay = null;
  };
  shell.listen({
    onConfirm(permissions) {
      const explanations = PERMISSION_EXPLANATIONS[platform];
      const explained = permissions.find((name) => explanations[name]);
      const explanation = explained && explanations[explained];
      if (!explanation) return;
      // The earlier overlay must go first, because its handle is overwritten on the next line and
      // nothing could close it afterwards.
      close();
      overlay = shell.showOverlay(OVERLAY_ID, layersOf(explanation), close);
    },
    onComplete: () => void setTimeout(close, CLOSING_DELAY),
  });
}
