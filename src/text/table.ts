const inside = (markup: string, tag: string): string[] =>
  Array.from(
    markup.matchAll(new RegExp(`<${tag}\\b[^>]*>([^]*?)</${tag}>`, 'gi')),
    ([, text = '']) => text,
  );

/** The cells of a page's table rows, without their markup. */
export const tableRows = (markup: string): string[][] =>
  inside(markup, 'tr').map((row) =>
    inside(row, 'td').map((cell) => cell.replace(/<[^>]*>/g, '').trim()),
  );
