import { t, $t } from '@/i18n';
import { facesOf, scriptFaceReady } from '@/components/scriptFace';
import { saveToAlbum } from '@/platform/album';
import { getSystemInfo } from '@/platform/system';
import { hideLoading, showLoading, toast } from '@/runtime';
import { fileOf, sheetOf, sign } from '@/utils/signedPicture';
import { layOut, FOOTER, LONGEST, MARGIN, sizeFor, type Layout } from './layout';
import { scriptOf } from './script';

interface Picture {
  content: string;
  /** In px. */
  fontSize?: number;
  /** The study language, which gives the face and the direction. */
  language?: string;
  onSuccess?: () => void;
  onFail?: (error: unknown) => void;
}

/** A text whose first letter is Arabic is drawn from right to left, as on the screen. */
const FROM_RIGHT = /^\P{L}*\p{Script=Arabic}/u;

async function draw({ content, fontSize = 20, language = 'nushu' }: Picture) {
  const { font, direction } = scriptOf(language);
  const inColumns = direction === 'vertical';
  await scriptFaceReady(font);

  const { width, height } = sizeFor(getSystemInfo().screenWidth);
  const { canvas, pen, sharpness } = sheetOf(width, height);

  const paper = pen.createLinearGradient(0, 0, width, 0);
  paper.addColorStop(0, '#ffffff');
  paper.addColorStop(1, '#e6f0ff');
  pen.fillStyle = paper;
  pen.fillRect(0, 0, width, height);

  pen.fillStyle = '#1a3263';
  pen.font = `${fontSize}px ${facesOf(font)}`;
  const lengthOf = (text: string) => pen.measureText(text).width;
  const layout = layOut(content, { width, height, fontSize, inColumns, lengthOf });
  pen.save();
  if (inColumns) drawColumns(pen, layout, sharpness);
  else {
    const isFromRight = FROM_RIGHT.test(content);
    pen.direction = isFromRight ? 'rtl' : 'ltr';
    const start = isFromRight ? width - MARGIN : MARGIN;
    layout.lines.forEach((line, place) =>
      pen.fillText(line, start, MARGIN + (place + 1) * layout.advance),
    );
  }
  pen.restore();

  const textKey = 'exportSignature';
  await sign(pen, { textKey, left: MARGIN, top: height - FOOTER, width: width - 2 * MARGIN });
  return { canvas, cut: layout.cut };
}

/** Each column is a line turned by a quarter, so that its letters stay joined. */
function drawColumns(pen: CanvasRenderingContext2D, { lines, advance }: Layout, sharpness: number) {
  pen.textBaseline = 'middle';
  lines.forEach((column, place) => {
    pen.setTransform(0, sharpness, -sharpness, 0, 0, 0);
    pen.fillText(column, MARGIN, -(MARGIN + (place + 0.5) * advance));
  });
}

let isRunning = false;

/** Draws a text as the screen shows it, and gives the user the picture to keep. */
export async function exportToImage(picture: Picture): Promise<void> {
  if (!picture.content) return toast(t('exportNothing'));
  if (isRunning) return;
  isRunning = true;
  void showLoading(t('exporting'));
  try {
    const { canvas, cut } = await draw(picture);
    const saving = await saveToAlbum(await fileOf(canvas), `tarmelo-${Date.now()}.png`);
    await hideLoading();
    if (saving === 'failed') throw new Error('The picture was not saved.');
    if (saving === 'cancelled') return;
    const done = t(saving === 'saved' ? 'savedToAlbum' : 'exportSucceeded');
    const message = cut ? `${done}\n${$t(cut, { count: LONGEST })}` : done;
    void toast(message, { icon: 'success', duration: cut ? 3500 : 2000 });
    picture.onSuccess?.();
  } catch (error) {
    await hideLoading();
    void toast(t('exportFailed'));
    picture.onFail?.(error);
  } finally {
    isRunning = false;
  }
}
