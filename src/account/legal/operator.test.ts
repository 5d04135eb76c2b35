/*
 * Renders both legal texts as pages, once with an operator and once without, and checks which way
 * of contact they print.
 */
import { expect, it, vi } from 'vitest';

vi.stubGlobal('location', { origin: 'http://localhost' });

const OPERATOR = {
  company: 'Script Ltd',
  mailbox: 'help@script.test',
  website: 'https://script.test',
};

/** Both documents as pages, for an app that is run by `operator`. */
async function pages(operator?: typeof OPERATOR) {
  // operator.ts reads the config once, while it loads, so its texts are fixed from then on. Fresh
  // modules, and a mock set before the imports, let each call have its own operator.
  vi.resetModules();
  vi.doMock('@/config', () => ({ operator }));
  const { standalonePage } = await import('./document');
  const { privacy } = await import('./privacy');
  const { agreement } = await import('./agreement');
  return [standalonePage(privacy), standalonePage(agreement)];
}

it('the legal texts name the operator and the ways to reach him', async () => {
  const [privacy, agreement] = await pages(OPERATOR);
  for (const page of [privacy, agreement]) {
    expect(page).toContain('公司名称：Script Ltd');
    expect(page).toContain('邮箱：help@script.test');
  }
  expect(privacy).toContain('向客服邮箱 <strong>help@script.test</strong> 发送注销申请');
  expect(privacy).toContain('href="https://script.test"');
});

it('without an operator the legal texts lead to the support in the app', async () => {
  for (const page of await pages()) {
    expect(page).toContain('进入“客服”');
    // "undefined" would show up if a template were filled in without an operator.
    expect(page).not.toMatch(/@|https?:|公司名称|undefined/);
  }
});
