import { t, type TextKey } from '@/i18n';

const LOGO = 40;

async function loadLogo(): Promise<HTMLImageElement | undefined> {
  const logo = new Image();
  logo.src = '/static/images/logo.png';
  return logo.decode().then(
    () => logo,
    () => undefined,
  );
}

/** Draws the app's logo with the day and a text beside it; a longer text is drawn narrower. */
export async function sign(
  pen: CanvasRenderingContext2D,
  { textKey, left, top, width }: { textKey: TextKey; left: number; top: number; width: number },
): Promise<void> {
  const logo = await loadLogo();
  if (logo) pen.drawImage(logo, left, top, LOGO, LOGO);
  const beside = logo ? left + LOGO + 12 : left;
  const { fontFamily } = getComputedStyle(document.documentElement);
  pen.fillStyle = '#666666';
  pen.font = `12px ${fontFamily}`;
  // Sweden writes dates as 2024-03-07.
  pen.fillText(new Date().toLocaleDateString('sv-SE'), beside, top + 14);
  pen.font = `15px ${fontFamily}`;
  pen.fillText(t(textKey), beside, top + 32, left + width - beside);
}

/** An empty canvas with twice the pixels per side, so that a saved picture is sharp. */
export function sheetOf(width: number, height: number) {
  const sharpness = 2;
  const canvas = document.createElement('canvas');
  canvas.width = width * sharpness;
  canvas.height = height * sharpness;
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('This device draws no pictures.');
  pen.scale(sharpness, sharpness);
  return { canvas, pen, sharpness };
}

export const fileOf = (canvas: HTMLCanvasElement): Promise<Blob> =>
  new Promise((resolve, reject) =>
    canvas.toBlob((file) => (file ? resolve(file) : reject(new Error('No picture was made.')))),
  );
