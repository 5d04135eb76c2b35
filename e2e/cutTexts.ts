import type { Page } from '@playwright/test';

/** Texts of the shown page and the tab bar that are cut off, leave their box or break inside a word. */
export const cutTexts = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const BLURRED_EDGE = 1.5;
    const MOVES = '[inert], .ticker';
    const roots = [...document.querySelectorAll('.page, .tab-bar, [role=dialog]')].filter((root) =>
      root.checkVisibility({ visibilityProperty: true }),
    );

    /** Where text may stand: inside every box around it that clips, and inside its own button. */
    function cutBy(box: DOMRect, element: Element): string {
      for (let around: Element | null = element; around; around = around.parentElement) {
        const style = getComputedStyle(around);
        const frame = around.getBoundingClientRect();
        const scrolls = /auto|scroll/.test(style.overflowX);
        if (scrolls && around.scrollWidth > around.clientWidth + 1) return '';
        const holds =
          style.overflowX !== 'visible' ||
          around.matches('button, a, [role=button], body') ||
          style.backgroundColor !== 'rgba(0, 0, 0, 0)';
        const runsOut =
          box.left < frame.left - BLURRED_EDGE || box.right > frame.right + BLURRED_EDGE;
        if (holds && style.display !== 'inline' && runsOut) return 'runs out of its box';
        if (style.position === 'fixed') return '';
      }
      return '';
    }

    function breaksWord(node: Text): string {
      const range = document.createRange();
      for (const { 0: word, index } of node.data.matchAll(/[\p{L}\p{M}]{2,}/gu)) {
        if (
          /[\p{scx=Han}\p{scx=Hira}\p{scx=Thai}\p{scx=Lao}\p{scx=Khmr}\p{scx=Mymr}\p{scx=Tibt}]/u.test(
            word,
          )
        )
          continue;
        range.setStart(node, index);
        range.setEnd(node, index + word.length);
        const lines = new Set([...range.getClientRects()].map(({ top }) => Math.round(top)));
        if (lines.size > 1) return `breaks inside "${word}"`;
      }
      return '';
    }

    const faults = new Set<string>();
    for (const root of roots) {
      const walker = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
      for (
        let node = walker.nextNode() as Text | null;
        node;
        node = walker.nextNode() as Text | null
      ) {
        const element = node.parentElement!;
        if (
          !node.data.trim() ||
          element.closest(MOVES) ||
          !element.checkVisibility({ visibilityProperty: true, opacityProperty: true })
        )
          continue;
        const range = document.createRange();
        range.selectNodeContents(node);
        const box = range.getBoundingClientRect();
        if (!box.width) continue;
        const fault = cutBy(box, element) || breaksWord(node);
        if (fault) faults.add(`"${node.data.trim().slice(0, 60)}" ${fault}`);
      }
    }
    return [...faults];
  });
