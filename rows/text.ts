/** A text is UTF-8; Chinese spreadsheet programs also write GB 18030. */
export function textIn(bytes: ArrayBuffer | Uint8Array): string {
  for (const encoding of ['utf-8', 'gb18030']) {
    try {
      return new TextDecoder(encoding, { fatal: true }).decode(bytes);
    } catch {
      // It is in another encoding, or damaged.
    }
  }
  return new TextDecoder().decode(bytes);
}
