import { expect, shownPage, test } from './fixtures';

const tab = (name: string) => ({ role: 'link' as const, name });

test.describe('the first start', () => {
  test.use({ stored: {} });

  test('asks for consent, shows the documents and then the home tab', async ({ page }) => {
    await page.goto('/');
    await expect(shownPage(page, 'pages/login/privacy-consent')).toBeVisible();

    await page.getByRole('button', { name: '拒绝' }).click();
    await expect(page.getByText('请关闭应用')).toBeVisible();

    await page.getByRole('link', { name: '《隐私政策》' }).click();
    await expect(page.getByRole('heading', { name: '12. 联系我们' })).toBeAttached();
    await page.goBack();
    await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/login/privacy-consent');

    await page.goto('/#/pages/mine/mine');
    await expect(page).toHaveURL(/privacy-consent$/);
    await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/login/privacy-consent');

    await page.getByRole('button', { name: '同意' }).click();
    await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
    await page.goto('/#/pages/login/privacy-consent');
    await page.reload();
    await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
  });
});

test('tabs, reload, back and forward do what a person expects', async ({ page }) => {
  await page.goto('/');
  const bar = page.getByRole('navigation');
  for (const [name, route] of [
    ['关卡', 'pages/level/list'],
    ['语言', 'pages/index/language'],
    ['我的', 'pages/mine/mine'],
  ] as const) {
    await bar.getByRole(tab(name).role, { name }).click();
    await expect(shownPage(page)).toHaveAttribute('data-route', route);
    expect(page.url()).toContain(`#/${route}`);
  }

  await page.reload();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/mine/mine');
  await page.goBack();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/language');
  await page.goForward();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/mine/mine');
});

test('an address opens its page, and the way back from it leads home', async ({ page }) => {
  await page.goto('/#/pages/login/privacy');
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/login/privacy');
  await page.getByRole('button', { name: '返回' }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');

  await page.goto('/#/pages/no/such-page');
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
});

test('a reload keeps the pages below, and a double tap on the way back closes one', async ({
  page,
}) => {
  await page.goto('/#/pages/mine/mine');
  await page.getByRole('button', { name: '立即登录' }).last().click();
  await shownPage(page, 'pages/login/redirect').locator('[href$="login/privacy"]').click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/login/privacy');

  await page.reload();
  await page.getByRole('button', { name: '返回' }).dblclick({ delay: 60 });
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/login/redirect');
  await page.getByRole('button', { name: '返回' }).click();
  await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/mine/mine');
});

test.describe('while a screen is on its way', () => {
  test.use({ serviceWorkers: 'block' });

  test('the way back and other tabs stay open, and it comes too late', async ({ page }) => {
    const bar = page.getByRole('navigation');
    await page.goto('/');
    await bar.getByRole('link', { name: '我的' }).click();
    await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/mine/mine');

    let letGo = () => {};
    const held = new Promise<void>((resolve) => (letGo = resolve));
    await page.route('**/assets/*.js', async (route) => {
      await held;
      await route.continue();
    });
    await bar.getByRole('link', { name: '关卡' }).click();
    await page.goBack();
    await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
    await bar.getByRole('link', { name: '关卡' }).click();
    await bar.getByRole('link', { name: '我的' }).click();
    await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/mine/mine');

    const arrived = page.waitForResponse('**/assets/*.js');
    letGo();
    await (await arrived).finished();
    await page.goBack();
    await expect(shownPage(page)).toHaveAttribute('data-route', 'pages/index/index');
  });
});

test.describe('in Arabic', () => {
  test.use({ stored: { privacyAgreed: true, app_language: 'ar' } });

  test('the app reads from right to left', async ({ page }) => {
    await page.goto('/');
    await expect(page.locator('html')).toHaveAttribute('dir', 'rtl');
    await expect(page.locator('html')).toHaveClass(/lang-ar/);
  });
});
