type CountPixels = (head: Buffer) => number | undefined;

const has = (head: Buffer, bytes: number): boolean => head.length >= bytes;

const pngPixels: CountPixels = (head) => {
  let place = 8;
  while (has(head, place + 16)) {
    if (head.toString('latin1', place + 4, place + 8) === 'IHDR') {
      return head.readUInt32BE(place + 8) * head.readUInt32BE(place + 12);
    }
    place += 12 + head.readUInt32BE(place);
  }
};

/** Markers without a length: 01 and the restarts, and 00, which isn't a marker at all. */
const isBare = (marker: number): boolean => marker < 2 || (marker >= 0xd0 && marker <= 0xd7);
/** Markers of the segment that tells the size; C4, C8 and CC mean something else. */
const isFrame = (marker: number): boolean =>
  marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker);

const jpegPixels: CountPixels = (head) => {
  let place = 2;
  while (has(head, place + 9)) {
    // As browsers do, skips bytes between two segments, and any number of FF.
    if (head[place] !== 0xff || head[place + 1] === 0xff) {
      place++;
      continue;
    }
    const marker = head[place + 1] as number;
    if (isFrame(marker)) return head.readUInt16BE(place + 5) * head.readUInt16BE(place + 7);
    place += 2;
    if (!isBare(marker)) place += Math.max(2, head.readUInt16BE(place));
  }
};

const webpPixels: CountPixels = (head) => {
  if (!has(head, 30)) return;
  const kind = head.toString('latin1', 12, 16);
  if (kind === 'VP8X') return (head.readUIntLE(24, 3) + 1) * (head.readUIntLE(27, 3) + 1);
  if (kind === 'VP8 ') return (head.readUInt16LE(26) & 0x3fff) * (head.readUInt16LE(28) & 0x3fff);
  const bits = head.readUInt32LE(21);
  return ((bits & 0x3fff) + 1) * (((bits >>> 14) & 0x3fff) + 1);
};

/** Counts a picture's pixels by its first bytes, for each file ending; undefined if unknown. */
export const COUNT_PIXELS: Record<string, CountPixels> = {
  jpg: jpegPixels,
  png: pngPixels,
  webp: webpPixels,
};
