/*
 * Stores a drawing of a glyph for an administrator: path and size are checked first, then the text
 * goes through `cleanSvg()`, and only its result is stored.
 */
import { Type } from 'typebox';
import { Refusal } from '../answer';
import { action, unread } from '../dispatch';
import { cleanSvg } from '../files/svg';
import { storeFile } from '../files/storeFile';

const LARGEST = 200 * 1024;
/**
 * A file directly in `hanzi/`: `hanzi/a.svg` fits, `hanzi/a/b.svg` and `hanzi/.a.svg` don't.
 */
const GLYPH_FILE = /^hanzi\/[^/\\.\0][^/\\\0]{0,99}\.svg$/i;

export const uploadSvg = action({
  who: 'administrator',
  // Quotes and line feeds of the drawing are escaped in the call.
  largest: 2 * LARGEST,
  input: { cloudPath: Type.String({ maxLength: 120 }), content: Type.String(), isBase64: unread },
  async run({ cloudPath, content }, call) {
    if (!GLYPH_FILE.test(cloudPath)) throw new Refusal(400, 'fileNameBad', { ok: false });
    // Counts bytes, not characters: 汉 takes three.
    if (Buffer.byteLength(content) > LARGEST) throw new Refusal(413, 'fileTooLarge', { ok: false });
    const drawing = Buffer.from(cleanSvg(content));
    await storeFile(call, [drawing], null, () => ({ path: cloudPath, type: 'image/svg+xml' }));
    return { ok: true, message: '上传成功' };
  },
});
