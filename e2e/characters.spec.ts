import { expect, shownPage, test } from './fixtures';

const SETS = [
  ['index', '水'],
  ['hannom', '水'],
  ['jiaguwen', '水'],
  ['kangxi', '水'],
  ['xixiawen', '水'],
  ['shuishu', '水'],
  ['fangkuaizhuangzi-input', 'ndei'],
] as const;

test('every set of characters is searched, and opens a card', async ({ page }) => {
  const faults: string[] = [];
  page.on('pageerror', (error) => faults.push(error.message));
  await page.goto('/');
  for (const [route, character] of SETS) {
    await page.goto(`/#/pages/memo/${route}`);
    const cards = shownPage(page).locator('.card');
    await expect(cards.nth(5), route).toBeVisible();
    const unsought = (await cards.first().textContent()) ?? '';
    await shownPage(page).getByRole('searchbox').fill(character);
    await expect(cards.first(), route).not.toHaveText(unsought);
    const glyph = (await cards.first().locator('.glyph').textContent()) ?? '';
    await cards.first().click();
    await expect(shownPage(page).locator('h2.headword'), route).toHaveText(glyph);
    await expect(shownPage(page).locator('.section').first(), route).toBeVisible();
    await page.getByRole('button', { name: '返回' }).click();
    await expect(shownPage(page).getByRole('searchbox'), route).toHaveValue(character);
  }
  expect(faults).toEqual([]);
});

test('every table of signs opens and is searched', async ({ page }) => {
  await page.goto('/');
  for (const [route, query] of [
    ['character/dailu', 'kʷ'],
    ['character/uighur', 'Gh'],
    ['memo/yangwen-char', 'Q'],
    ['memo/zhongshanzhuan', '山'],
    ['memo/chuguoboshu', '龍'],
    ['memo/niaochongzhuan', '龙'],
    ['memo/xiaoerjing', 'zhuang'],
    ['memo/daojiaoyunzhuan', '当'],
    ['character/dailu', '阳平'],
  ]) {
    await page.goto(`/#/pages/${route}`);
    const cells = shownPage(page).locator('.cell');
    await expect(cells.nth(8), route).toBeVisible();
    await shownPage(page)
      .getByRole('searchbox')
      .fill(query as string);
    await expect.poll(() => cells.count(), route).toBeLessThan(5);
    await expect(cells.first(), route).toContainText(query as string);
  }
});

test('a text is annotated with the sounds of a dialect', async ({ page }) => {
  await page.goto('/#/pages/yindian/index');
  await shownPage(page).getByRole('searchbox').fill('苏');
  await shownPage(page).getByRole('button', { name: /苏州/ }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/yindian/detail');
  await shownPage(page).getByRole('searchbox').fill('人');
  await expect(shownPage(page).locator('.reading').first()).toContainText('人');
  const key = shownPage(page).getByRole('button', { name: 'ʂ', exact: true });
  await shownPage(page).getByRole('button', { name: 'IPA' }).click();
  await expect(key).toBeVisible();
  await shownPage(page).getByRole('searchbox').click();
  await expect(key).toBeHidden();
  await expect(shownPage(page).getByRole('searchbox')).toHaveAttribute('inputmode', 'search');
  await shownPage(page).getByRole('button', { name: '标注读音' }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/yindian/convert');
  await shownPage(page).getByRole('textbox').fill('我们x');
  await shownPage(page).getByRole('button', { name: '开始标注' }).click();
  await expect(shownPage(page).locator('.result p')).toHaveText(/^\S+ \S+ \?$/);

  await shownPage(page).getByRole('button', { name: '更换方言' }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/yindian/index');
  await shownPage(page).getByRole('searchbox').fill('广州');
  await shownPage(page).getByRole('button', { name: /广州/ }).click();
  await expect(shownPage(page).getByText('当前方言: 广州')).toBeVisible();
  await expect(shownPage(page).locator('.result h2')).toContainText('苏州');

  const kept = () => page.evaluate(() => JSON.stringify(history.state.stack.at(-1).saved));
  await expect.poll(kept).toContain('广州');
  await page.reload();
  await expect(shownPage(page).getByText('当前方言: 广州')).toBeVisible();
  await expect(shownPage(page).getByRole('textbox')).toHaveValue('我们x');
});

test('a text without a dialect asks for one, which a category leads to', async ({ page }) => {
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  await page.route('**/vocabService', async (route) => {
    if (route.request().postData()?.includes('getYindianCharData')) await arrival;
    await route.continue();
  });
  await page.goto('/#/pages/yindian/convert');
  await shownPage(page).getByRole('textbox').fill('出发，头发龘發');
  await shownPage(page).getByRole('button', { name: '开始标注' }).click();
  await shownPage(page).getByRole('button', { name: /官话/ }).click();
  await shownPage(page).getByRole('button', { name: /北京/ }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/yindian/convert');
  await expect(shownPage(page).getByRole('button', { name: '正在加载数据' })).toBeDisabled();
  arrive();
  await shownPage(page).getByRole('button', { name: '开始标注' }).click();
  const result = shownPage(page).locator('.result');
  await expect(result.locator('p')).toHaveText('tʂʰu⁵⁵ fa⁵⁵ ， tʰou³⁵ fa⁵¹ ? fa⁵⁵');
  await expect(result.getByText('没有读音：龘')).toBeVisible();
});

test('readings that don’t arrive aren’t taken for a dialect without data', async ({ page }) => {
  await page.goto('/');
  await page.route('**/vocabService', (route) => route.abort());
  await page.goto('/#/pages/yindian/index');
  await expect(shownPage(page)).toContainText('网络请求错误');
  await page.goto('/#/pages/yindian/convert?category=官话&dialect=北京');
  await shownPage(page).getByRole('textbox').fill('出发');
  await shownPage(page).getByRole('button', { name: '开始标注' }).click();
  await expect(page.getByRole('alert')).toHaveText('网络请求错误');
  await page.unroute('**/vocabService');
  await shownPage(page).getByRole('button', { name: '开始标注' }).click();
  await expect(shownPage(page).locator('.result p')).toHaveText('tʂʰu⁵⁵ fa⁵⁵');
});

test('an address names what is sought in a set, and common characters come first', async ({
  page,
}) => {
  await page.goto('/#/pages/memo/kangxi?query=water');
  await expect(shownPage(page).locator('.glyph').first()).toHaveText('水');
  await shownPage(page).getByRole('button', { name: '刷新' }).click();
  await expect(shownPage(page).getByText(/^全部 \(\d{5}\)$/)).toBeVisible();
});

test('the back button closes an enlarged glyph first, and a catalogue begins anew', async ({
  page,
}) => {
  await page.goto('/#/pages/memo/yangwen-char');
  await page.goto('/#/pages/memo/chuguoboshu');
  const cells = shownPage(page, 'pages/memo/chuguoboshu').locator('.cell');
  await shownPage(page).getByRole('searchbox').fill('龙');
  await cells.getByText('龍').first().click();
  const glyph = page.getByRole('dialog', { name: '龍' });
  await expect(glyph).toBeVisible();
  await page.goBack();
  await expect(glyph).toBeHidden();
  await expect(cells).toHaveCount(1);
  await shownPage(page).getByRole('button', { name: '刷新' }).click();
  await expect(cells.nth(8)).toBeVisible();
});

test('a Dongba glyph shows its picture, or its code when there is none', async ({ page }) => {
  const row = (...cells: string[]) =>
    `<tr>${cells.map((cell) => `<td>${cell}</td>`).join('')}</tr>`;
  const body =
    row('1', 'mee', '$mɯ^{33}$', 'sky', '天', '天文', 'U+F01') +
    row('2', 'mi', 'mi^{33}', 'fire', '火', 'F: 1', 'U+F02');
  await page.route('**/dongbawen.txt', (route) => route.fulfill({ body }));
  await page.route('**/*.svg', (route) =>
    decodeURIComponent(route.request().url()).endsWith('U+F01.svg')
      ? route.fulfill({ path: 'public/static/icon/nvshu.svg' })
      : route.fallback(),
  );
  await page.goto('/#/pages/memo/dongba');
  const cards = shownPage(page).locator('.card');
  await expect(cards).toHaveText(['meemɯ33', 'U+F02mimi33']);
  await cards.first().click();
  const picture = shownPage(page, 'pages/memo/detail').locator('img');
  await expect(picture).not.toHaveJSProperty('naturalWidth', 0);
  await expect(shownPage(page)).toContainText('天文');

  await page.goto('/#/pages/dict/dongba');
  const rows = shownPage(page).locator('.dictionary-row');
  await expect(rows.locator('span.picture')).toHaveText('U+F02');
  // The row of a glyph without a picture becomes that of another glyph, and back.
  for (const [query, pictures] of [
    ['fire', 0],
    ['sky', 1],
    ['fire', 0],
  ] as const) {
    await shownPage(page).getByRole('searchbox').fill(query);
    await expect(rows).toContainText([query]);
    await expect(rows.locator('img')).toHaveCount(pictures);
  }
});

test('the pictures that the store has of a cloud seal are shown, one after another', async ({
  page,
}) => {
  await page.route('**/png/**', (route) =>
    /當2?\.png$/.test(decodeURI(route.request().url()))
      ? route.fulfill({ path: 'public/static/images/logo.png' })
      : route.fulfill({ status: 404 }),
  );
  await page.goto('/#/pages/memo/daojiaoyunzhuan');
  await shownPage(page).getByRole('searchbox').fill('当');
  const cells = shownPage(page).locator('.cell');
  await expect(cells).toHaveCount(1);
  await cells.click();
  const pictures = shownPage(page).locator('.pictures button');
  await expect(pictures).toHaveCount(2);
  await pictures.last().click();
  const dots = shownPage(page).locator('.dots button');
  await expect(dots.last()).toHaveAttribute('aria-current', 'true');
  await shownPage(page).locator('.picture').click();
  await expect(dots.first()).toHaveAttribute('aria-current', 'true');
});

test('the gallery counts the pictures that the store has, and says when a search finds none', async ({
  page,
}) => {
  const names = Array.from({ length: 45 }, (_, place) => [`${place}.png`, [`天${place}`, '']]);
  await page.route('**/mapping.json', (route) =>
    route.fulfill({ json: Object.fromEntries(names) }),
  );
  await page.route(/\/\d+\.png$/, (route) =>
    route.request().url().endsWith('/7.png')
      ? route.fulfill({ status: 404 })
      : route.fulfill({ path: 'public/static/images/logo.png' }),
  );
  await page.goto('/#/pages/dict/daojiaoyunzhuantongyi');
  const gallery = shownPage(page);
  const pictures = gallery.locator('.pictures button');
  const end = gallery.getByText('共 44 张');
  await expect(async () => {
    await pictures.last().scrollIntoViewIfNeeded();
    await expect(end).toBeVisible({ timeout: 500 });
  }).toPass();
  await gallery.getByRole('searchbox').fill('地');
  await expect(gallery.getByText('未找到相关结果')).toBeVisible();
  await gallery.getByRole('button', { name: '刷新' }).click();
  await expect(pictures.first()).toContainText('天0');
});

test('the first characters of a long set show while the others come, and a query waits for all', async ({
  page,
}) => {
  const client = await page.context().newCDPSession(page);
  const network = { offline: false, latency: 20, uploadThroughput: -1 };
  await page.goto('/#/pages/mine/about');
  await client.send('Network.emulateNetworkConditions', {
    ...network,
    downloadThroughput: 100_000,
  });
  await page.goto('/#/pages/memo/kangxi');
  const glyphs = shownPage(page, 'pages/memo/kangxi').locator('.glyph');
  await expect(glyphs.first()).toHaveText('一');
  await expect(shownPage(page)).not.toContainText('40455');
  await shownPage(page).getByRole('searchbox').fill('水');
  await expect(shownPage(page)).toContainText('加载中');
  await client.send('Network.emulateNetworkConditions', { ...network, downloadThroughput: -1 });
  await expect(glyphs.first()).toHaveText('水');
});
