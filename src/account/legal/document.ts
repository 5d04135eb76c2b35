import { escapeHtml } from '@/utils/escapeHtml';

/** A part of a legal text. Words between `**` and `**` are bold. */
export type Block =
  | string
  /** Lines that begin with "• ". */
  | { bullets: readonly string[] }
  /** A sub-heading numbered under its section. */
  | { heading: string }
  /** An item with a bold label, numbered within its list. */
  | { item: string; text: string }
  | { kit: string; developer: string; collects: string; purpose: string; policy?: string };

export interface LegalSection {
  title: string;
  blocks: readonly Block[];
  /** Replaces `blocks` on the standalone page. */
  packaged?: readonly Block[];
}

export interface LegalDocument {
  title: string;
  published: string;
  effective: string;
  updated: string;
  sections: readonly LegalSection[];
}

export interface TextRun {
  text: string;
  bold: boolean;
}

export const textRuns = (text: string): TextRun[] =>
  text
    .split('**')
    .map((part, index) => ({ text: part, bold: index % 2 === 1 }))
    .filter((run) => run.text);

const markup = (text: string): string =>
  textRuns(text)
    .map((run) => (run.bold ? `<strong>${escapeHtml(run.text)}</strong>` : escapeHtml(run.text)))
    .join('');

const paragraph = (text: string): string => `<p>${markup(text)}</p>`;

/** The paragraphs of a block; a sub-heading has none. */
export function paragraphsIn(block: Block): string[] {
  if (typeof block === 'string') return [block];
  if ('bullets' in block) return block.bullets.map((line) => `• ${line}`);
  if ('item' in block) return [`**${block.item}**${block.text}`];
  if ('heading' in block) return [];
  return [
    `**${block.kit}**`,
    `开发者：${block.developer}`,
    `收集信息：${block.collects}`,
    `使用目的：${block.purpose}`,
  ];
}

function blockMarkup(block: Block): string {
  const lines = paragraphsIn(block).map(paragraph).join('');
  if (typeof block === 'string') return lines;
  if ('heading' in block) return `<h3>${markup(block.heading)}</h3>`;
  if ('kit' in block && block.policy)
    return `${lines}<p><a href="${escapeHtml(block.policy)}">隐私政策链接</a></p>`;
  return lines;
}

export const dateLines = (document: LegalDocument): string[] => [
  `发布日期：${document.published}`,
  `生效日期：${document.effective}`,
  `最近更新日期：${document.updated}`,
];

/** The document as a page of its own, for readers outside the app. */
export function standalonePage(document: LegalDocument): string {
  const sections = document.sections
    .map(
      ({ title, blocks, packaged }, index) =>
        `<h2>${index + 1}. ${markup(title)}</h2>${(packaged ?? blocks).map(blockMarkup).join('')}`,
    )
    .join('\n');
  return `<!doctype html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(document.title)}</title>
<style>
body { max-width: 42em; margin: 0 auto; padding: 20px; color: #1c2333; font: 100%/1.8 sans-serif; }
h1 { font-size: 1.375rem; } h2 { font-size: 1.125rem; } h3 { font-size: 1rem; } p { margin: 8px 0; }
</style>
</head>
<body>
<h1>${escapeHtml(document.title)}</h1>
${dateLines(document).map(paragraph).join('')}
${sections}
</body>
</html>
`;
}
