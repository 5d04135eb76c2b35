/** A text is UTF-8; Chinese spreadsheet programs also write GB 18030. */
export function textIn(bytes: ArrayBuffer | Uint8Array): string {
  for (const encoding of ['utf-8', 'gb18030']) {
    try {
      return new TextDecoder(encoding, { fatal: true }).decode(bytes);
    } catch {
      // The text is in another encoding, or damaged.
    }
  }
  return new TextDecoder().decode(bytes);
}

/**
 * Whether a text is a web page, or another answer in markup: stores and networks give one in place of a
 * file that doesn't come. Of our files only drawings begin with a tag.
 */
export const isPage = (text: string): boolean =>
  /^\s*<[a-z!?]/i.test(text) && /<([a-z]\w*)/i.exec(text)?.[1]?.toLowerCase() !== 'svg';
