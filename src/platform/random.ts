/** Random bytes from the device's secure source. */
export const randomBytes = (length: number): Uint8Array =>
  crypto.getRandomValues(new Uint8Array(length));

/** Random bytes as hex digits. */
export const randomHex = (bytes: number): string =>
  Array.from(randomBytes(bytes), (value) => value.toString(16).padStart(2, '0')).join('');
