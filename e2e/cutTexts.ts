/*
 * Runs one function inside the browser page and returns readable fault messages, an empty list
 * when nothing is wrong. It walks the text nodes and inputs below each shown root, asks textFault
 * or fieldFault about them, and gathers the answers in one set. Both compare a box with its
 * ancestors through runsOut; text is then also checked for words split over lines. Playwright
 * sends the function to the page as source, so its helpers and constants have to be declared
 * within it.
 */
import type { Page } from '@playwright/test';

/** Texts of the shown page and the tab bar that are cut off, leave their box or break in a word. */
export const cutTexts = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    // Pixels a box may pass an edge by: with a holder ending at 100, a text ending at 101 is
    // accepted and one ending at 102 is not.
    const BLURRED_EDGE = 1.5;
    /** Elements that may leave their box: cards beside the front one, and notices that run past. */
    const LEAVES_ON_PURPOSE = '[inert], .ticker';
    const BREAKS_ANYWHERE =
      /[\p{scx=Han}\p{scx=Hira}\p{scx=Thai}\p{scx=Lao}\p{scx=Khmr}\p{scx=Mymr}\p{scx=Tibt}]/u;

    const isShown = (element: Element) =>
      !element.closest(LEAVES_ON_PURPOSE) &&
      element.checkVisibility({ visibilityProperty: true, opacityProperty: true });

    /** Whether texts must stay in an element: it clips, can be pressed, or has a visible edge. */
    function isHolder(element: Element, style: CSSStyleDeclaration): boolean {
      if (style.display === 'inline') return false;
      return (
        style.overflowX !== 'visible' ||
        element.matches('button, a, [role=button], body') ||
        style.backgroundColor !== 'rgba(0, 0, 0, 0)'
      );
    }

    // Climbs from the direct parent to the root and looks sideways only; height is not compared.
    function runsOut(box: DOMRect, inside: Element | null): boolean {
      for (let around = inside; around; around = around.parentElement) {
        const style = getComputedStyle(around);
        const scrolls = /auto|scroll/.test(style.overflowX);
        // What lies in a container that really scrolls sideways can be brought into view, so outer
        // boxes no longer matter. The extra pixel allows for rounding, as both widths are whole
        // numbers.
        if (scrolls && around.scrollWidth > around.clientWidth + 1) return false;
        const { left, right } = around.getBoundingClientRect();
        const isOut = box.left < left - BLURRED_EDGE || box.right > right + BLURRED_EDGE;
        if (isOut && isHolder(around, style)) return true;
        if (style.position === 'fixed') return false;
      }
      return false;
    }

    function brokenWord(text: Text): string | undefined {
      const range = document.createRange();
      return [...text.data.matchAll(/[\p{L}\p{M}]{2,}/gu)].find(({ 0: word, index }) => {
        range.setStart(text, index);
        range.setEnd(text, index + word.length);
        // A range yields rectangles for each line it touches, so two different tops mean that the
        // word is split.
        const lines = new Set([...range.getClientRects()].map(({ top }) => Math.round(top)));
        return lines.size > 1 && !BREAKS_ANYWHERE.test(word);
      })?.[0];
    }

    function textFault(text: Text): string {
      const range = document.createRange();
      range.selectNodeContents(text);
      const box = range.getBoundingClientRect();
      if (!box.width || !isShown(text.parentElement!)) return '';
      if (runsOut(box, text.parentElement)) return 'runs out of its box';
      const word = brokenWord(text);
      return word ? `breaks inside "${word}"` : '';
    }

    const pen = document.createElement('canvas').getContext('2d')!;

    function fieldFault(field: HTMLInputElement): string {
      if (!isShown(field)) return '';
      if (runsOut(field.getBoundingClientRect(), field.parentElement)) return 'runs out of its box';
      const { paddingLeft, paddingRight } = getComputedStyle(field);
      const { fontSize, fontFamily } = getComputedStyle(field, '::placeholder');
      pen.font = `${fontSize} ${fontFamily}`;
      // clientWidth includes the padding: 200 with 12 on both sides leaves 176, and a placeholder
      // up to 177 wide passes.
      const room = field.clientWidth - parseFloat(paddingLeft) - parseFloat(paddingRight);
      return !field.value && pen.measureText(field.placeholder).width > room + 1
        ? 'is cut off'
        : '';
    }

    const faults = new Set<string>();
    // An empty fault adds nothing, and the set keeps one message when nested roots lead to the
    // same text twice.
    const tell = (text: string, fault: string) =>
      fault && faults.add(`"${text.trim().slice(0, 60)}" ${fault}`);

    for (const root of document.querySelectorAll('.page, .tab-bar, [role=dialog]')) {
      if (!isShown(root)) continue;
      const texts = document.createTreeWalker(root, NodeFilter.SHOW_TEXT);
      while (texts.nextNode()) {
        const text = texts.currentNode as Text;
        if (text.data.trim()) tell(text.data, textFault(text));
      }
      for (const field of root.querySelectorAll('input'))
        tell(field.placeholder, fieldFault(field));
    }
    return [...faults];
  });
