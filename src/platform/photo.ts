import { chooseFiles } from './files';

/** Lets the user take a photo or choose one of his album; undefined when he changes his mind. */
export const choosePhoto = async (): Promise<File | undefined> =>
  (await chooseFiles({ accept: 'image/*' }))[0];

/** In px; enough to read handwriting on a page. */
const LONGEST_SIDE = 1600;

/** Makes a photo small enough to upload; one that this device can't read stays as it is. */
export async function shrinkPhoto(photo: Blob): Promise<Blob> {
  const picture = await createImageBitmap(photo).catch(() => undefined);
  const canvas = document.createElement('canvas');
  const pen = canvas.getContext('2d');
  if (!picture || !pen) return photo;
  const scale = Math.min(1, LONGEST_SIDE / Math.max(picture.width, picture.height));
  canvas.width = Math.round(picture.width * scale);
  canvas.height = Math.round(picture.height * scale);
  // JPEG has no transparency: without a white ground, transparent parts would turn black.
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  return new Promise((resolve) =>
    canvas.toBlob((file) => resolve(file ?? photo), 'image/jpeg', 0.85),
  );
}
