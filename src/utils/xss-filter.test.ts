// @vitest-environment jsdom
import { describe, expect, it } from 'vitest';
import { OldestFirst } from './OldestFirst';
import { escapeHtml, safeRenderSvg, sanitizeHtml, sanitizeSvg } from './xss-filter';

describe('escapeHtml', () => {
  it.each([
    [`<a href="x">'&'</a>`, '&lt;a href=&quot;x&quot;&gt;&#039;&amp;&#039;&lt;/a&gt;'],
    ['&amp;', '&amp;amp;'],
    [7, ''],
    [undefined, ''],
  ])('turns %s into text', (input, output) => expect(escapeHtml(input)).toBe(output));
});

describe('sanitizeSvg', () => {
  const svg = (inside: string) => `<svg xmlns="http://www.w3.org/2000/svg">${inside}</svg>`;

  it('leaves a drawing as it is, and wraps what stands in no svg element', () => {
    const path = '<path d="M0 0h4"></path>';
    expect(sanitizeSvg(svg(path))).toBe(svg(path));
    expect(safeRenderSvg(path)).toBe(svg(path));
    expect(safeRenderSvg(null)).toBe('');
  });

  it.each([
    ['<script>alert(1)</script>'],
    ['<path d="M0 0"onclick="alert(1)"></path>'],
    ['<a href="javajavascript:script:alert(1)"><text>x</text></a>'],
    ['<ifr<embed>ame src="x"></ifr<embed>ame>'],
    ['<foreignObject><img src=x onerror=alert(1)></foreignObject>'],
    ['<scr<script>x</script>ipt>alert(1)</script>'],
  ])('lets nothing run in %s', (attack) => {
    const cleaned = document.createElement('div');
    cleaned.innerHTML = sanitizeSvg(svg(attack));
    expect(cleaned.querySelector('script, iframe, img, foreignObject, embed')).toBeNull();
    const attributes = [...cleaned.querySelectorAll('*')].flatMap((element) => [
      ...element.attributes,
    ]);
    expect(
      attributes.filter(({ name, value }) => /^on/i.test(name) || /script:/i.test(value)),
    ).toEqual([]);
  });
});

it.each([
  ['<b>一</b><br>二 &lt; 三', '<b>一</b><br>二 &lt; 三'],
  ['<img src="a.png" onerror="alert(1)">', '<img src="a.png">'],
  ['<p style="position:fixed" onclick="x()">一</p>', '<p>一</p>'],
  ['<a href="javascript:x()">一</a><script>x()</script><style>*{}</style>', '一'],
])('keeps the formatting of %s, and nothing that runs or leads elsewhere', (text, cleaned) => {
  expect(sanitizeHtml(text)).toBe(cleaned);
});

it('a full memo drops the entries stored first, a batch at a time', () => {
  const memo = new OldestFirst<number>();
  for (let index = 0; index < 160; index++) memo.set(`key${index}`, index);
  memo.set('key0', 0);
  expect(memo.size).toBe(160);
  memo.set('one more', 1);
  expect(memo.size).toBe(101);
  expect(memo.get('key59')).toBeUndefined();
  expect(memo.get('key60')).toBe(60);
});
