export interface PageUrl {
  /** The path without its leading "/" and without the query. */
  route: string;
  query: Record<string, string>;
}

/** Reads "/pages/dict/search?word=%E5%A5%B3" (also without the leading "/"). */
export function parsePageUrl(url: string): PageUrl {
  const [path = '', search = ''] = url.split(/\?(.*)/s);
  const query: Record<string, string> = {};
  for (const pair of search.split('&').filter(Boolean)) {
    const [name = '', value = ''] = pair.split(/=(.*)/s);
    query[name] = value;
  }
  return { route: path.replace(/^\//, ''), query };
}

/** The address of a page with its query; values that are empty are left out. */
export function pageAddress(
  path: string,
  query: Record<string, string | number | undefined>,
): string {
  const pairs = Object.entries(query).filter(([, value]) => value !== undefined && value !== '');
  const search = pairs.map(([name, value]) => `${name}=${encodeURIComponent(value ?? '')}`);
  return [path, search.join('&')].filter(Boolean).join('?');
}

/** Percent-decoding that leaves a text which isn't valid encoding as it came. */
export function decodeText(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
