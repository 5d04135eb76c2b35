/*
 * Builds the app for a content store at another address and checks that tables in their owners'
 * own formats reach cards, dictionaries, word screens and levels. `FILES` is the whole store: a
 * small HTTP server answers from it, and the worker's `server` fixture compiles the app with that
 * server's address and serves the build. Because the map is read on each request, a test can
 * change the content while the app runs. The last test does so, which makes the order of the tests
 * matter.
 */
import { execFileSync } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startTestServer, type TestServer } from '../server/testing';
import { signInMember, store } from './device';
import { expect, shownPage, test as base } from './fixtures';

/** Word lists as their owners write them, each with its dictionary's route and its levels' file. */
const LANGUAGES = [
  {
    code: 'manchu',
    dictionary: 'manyuvue',
    file: '满文_满族语言/满语单词卡/manchu.csv',
    text: 'manchu,transcription,Definition 1\nᠮᡠᡴᡝ,muke,"水"；河\nᡨᡠᠸᠠ,tuwa,火\n',
    words: [
      ['ᠮᡠᡴᡝ', '水；河'],
      ['ᡨᡠᠸᠠ', '火'],
    ],
    level: '满文_满族语言/关卡题库/manchu_data.json',
  },
  {
    code: 'mongolian',
    dictionary: 'mengguyuvue',
    file: '蒙古文-蒙古语/蒙古文单词卡/mongolian.csv',
    text: '蒙古语,音标,中文释义\nᠤᠰᠤ,usu,水\nᠭᠠᠯ,gal,火\n',
    words: [
      ['ᠤᠰᠤ', '水'],
      ['ᠭᠠᠯ', '火'],
    ],
    level: '蒙古文-蒙古语/关卡和题库/data.json',
  },
  {
    code: 'huiyu',
    dictionary: 'huiyu',
    file: '东干语-回族语言/词汇/huiyu.csv',
    text: '\uFEFF词条,释义\r\nфи,水\r\nхуә,火\r\n',
    words: [
      ['фи', '水'],
      ['хуә', '火'],
    ],
    level: '东干语-回族语言/关卡目录/huiyu_data.json',
  },
  {
    code: 'yaoyu',
    dictionary: 'yaoyuvue',
    file: '瑶语-瑶族/瑶语词汇/yaoyu.csv',
    text: '瑶文,中文,英文\nuom,水,water\ndouz,火,fire\n',
    words: [
      ['uom', '水'],
      ['douz', '火'],
    ],
  },
  {
    code: 'dailu',
    dictionary: 'dailuvue',
    file: '傣叻文_西双版纳傣语/单词卡/dailu.csv',
    text: 'dailu,chinese,phonetic\nᦓᧄᧉ,水,nam\nᦺᦝ,火,fai\n',
    words: [
      ['ᦓᧄᧉ', '水'],
      ['ᦺᦝ', '火'],
    ],
    level: '傣叻文_西双版纳傣语/关卡目录/dailu_data.json',
  },
] as const;

/**
 * A picture with a size of its own, so that a loaded image has a `naturalWidth` other than 0.
 */
const glyph =
  '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><path d="M0 0h9v9z"/></svg>';
/**
 * The last cell is the name under which the sign's picture lies in `svgs`; the two have to agree.
 */
const cells = ['1', 'jjiq', 'jji', 'water', '水', '', 'U+13000'].map((cell) => `<td>${cell}</td>`);

/**
 * Paths are kept decoded, as `pathOf` returns them. `zangyu.csv` has a heading but no rows on
 * purpose: it is the table that the app has to name as holding nothing.
 */
const FILES = new Map<string, string>([
  ...LANGUAGES.flatMap((language): [string, string][] => {
    const words = language.words.map(([character, hanzi]) => ({ character, hanzi }));
    // Level files use `character` and `hanzi` whatever the columns of the word list are called.
    // The key `1-1-1` belongs to the level opened as `node1-1-1`.
    const level = JSON.stringify({ '1-1-1': { words } });
    return [
      [language.file, language.text],
      ...('level' in language ? [[language.level, level] as [string, string]] : []),
    ];
  }),
  [
    '傣叻文_西双版纳傣语/单词卡/dailu_words.json',
    '{"1": {"dailu": "ᦓᧄᧉ", "chinese": "水"}, "2": {"dailu": "ᦺᦝ", "chinese": "火"}}',
  ],
  [
    '甲骨文学习/甲骨文单词卡/jiaguwen.json',
    '{"characters": [{"wordData": "水", "phonetic": "shuǐ"}]}',
  ],
  [
    '藏语-藏族语言/藏语字典/藏汉大辞典.json',
    '{"entries": [{"word": "ཆུ", "definition": "❶水❷江河"}]}',
  ],
  ['藏语-藏族语言/藏语字典/zangyu.csv', 'word\n'],
  [
    '彝族_彝语/规范彝语单词卡/yiyu.json',
    '{"entries": [{"yi_word": "ꀆꃅ", "senses": [{"zhs": "江河"}]}]}',
  ],
  ['道家云篆/mapping.json', '{"a.svg": ["天", "上<br>下"], "b.svg": null}'],
  ['道家云篆/道教字符图片大全/a.svg', glyph],
  ['东巴文_纳西族语言/东巴文字典/dongbawen.txt', `<tr>${cells.join('')}</tr>`],
  ['东巴文_纳西族语言/svgs/U+13000.svg', glyph],
]);

/** Some stores read a plus sign in an address as a blank. */
const pathOf = (url = '') => decodeURIComponent(url.slice(1).replaceAll('+', ' '));

/** The app, built for a content store at another address. */
const test = base.extend<object, { server: TestServer }>({
  server: [
    async ({}, use) => {
      const files = createServer(({ url }, response) => {
        const file = FILES.get(pathOf(url));
        const type = url?.endsWith('.svg') ? 'image/svg+xml' : 'text/plain';
        // The app runs on another port and so from another origin, which is why reading needs the
        // allow header. The minute of caching matters to the refresh test: a newer catalogue shows
        // only if the refresh gets past the browser's cache.
        response.writeHead(file === undefined ? 404 : 200, {
          'access-control-allow-origin': '*',
          'cache-control': 'max-age=60',
          'content-type': type,
        });
        response.end(file);
      });
      await once(files.listen(0, '127.0.0.1'), 'listening');
      // The build goes to a folder of its own, so it cannot overwrite another one and can be
      // deleted whole at the end.
      const webDir = await mkdtemp(join(tmpdir(), 'tarmelo-web-'));
      // The system picks the port, so the address is known only once the server listens. It goes
      // into the build, so this has to come first.
      const address = `http://127.0.0.1:${(files.address() as AddressInfo).port}`;
      // The call blocks until the build is done and throws if it fails, so no test runs against
      // half a build.
      execFileSync(
        'npx',
        ['vite', 'build', '--logLevel', 'error', '--emptyOutDir', '--bypass-lock'],
        {
          env: { ...process.env, VITE_CDN_BASE_URL: address, TARMELO_WEB: webDir },
        },
      );
      const server = await startTestServer({ webDir });
      await use(server);
      // This runs after the worker's last test. The app's server stops before its folder is
      // removed.
      await server.stop();
      files.close();
      await rm(webDir, { recursive: true });
    },
    { scope: 'worker' },
  ],
});

// The tests run one after another in the order written. They can share one costly build, and the
// change to `FILES` in the last test comes after the others have read the old catalogue.
test.describe.configure({ mode: 'default' });

test('words in columns of other names are on cards, in dictionaries, on word screens and in levels', async ({
  browser,
  baseURL,
  server,
}) => {
  const { stored } = await signInMember(server);
  for (const { code, dictionary, words, ...language } of LANGUAGES) {
    const context = await browser.newContext({ baseURL });
    // The language has to be in place before the first page opens, so that the app starts with it.
    await store(context, { ...stored, currentLanguage: code });
    const page = await context.newPage();
    const headword = shownPage(page).locator('h2.headword');

    await page.goto('/');
    const card = page.locator('.ios-card-active');
    // Either of the two words may be in front. If the card does not show the first, the second is
    // assumed, and the next checks fail if that is wrong too.
    const [word, meaning] = words[(await card.textContent())?.includes(words[0][0]) ? 0 : 1];
    await expect(card).toContainText(word);
    await expect(card).toContainText(meaning);
    await card.click();
    await expect(headword, code).toHaveText(word);
    await expect(shownPage(page).locator('.section').first(), code).toBeVisible();

    await page.goto(`/#/pages/dict/${dictionary}`);
    const rows = shownPage(page).locator('.dictionary-row');
    for (const [word, meaning] of words) {
      await shownPage(page).getByRole('searchbox').fill(meaning);
      // One row of two shows that the search has taken effect. For Manchu it also shows that the
      // quotes in `"水"；河` are gone, since the search is for `水；河`.
      await expect(rows, code).toHaveCount(1);
      await expect(rows.locator('.headword'), code).toHaveText(word);
      await expect(rows, code).toContainText(meaning);
    }
    // The last search is still in force, so the single row left is the second word, hence the
    // index 1 below.
    await rows.click();
    await expect(headword, code).toHaveText(words[1][0]);
    await expect(shownPage(page), code).toContainText(words[1][1]);

    // `yaoyu` has no level file in the store and skips this step.
    if ('level' in language) {
      await page.goto('/#/pages/level/conversation?id=node1-1-1');
      await expect(shownPage(page).locator('.card').first(), code).toContainText(words[0][0]);
    }
    await context.close();
  }
});

test('further tables are used, and one that holds nothing is named', async ({ page }) => {
  await page.goto('/#/pages/memo/jiaguwen');
  await expect(shownPage(page).locator('.card')).toHaveText('水shuǐ');

  // The two dictionaries are built differently: one has a numbered text, `❶水❷江河`, the other a list
  // of senses. Both have to show 江河.
  for (const word of ['language=zangyu&word=ཆུ', 'language=yiyu&word=ꀆꃅ']) {
    await page.goto(`/#/pages/index/wordDetail?${word}`);
    await expect(shownPage(page), word).toContainText('江河');
  }

  for (const route of ['dict/daojiaoyunzhuantongyi', 'memo/dongba', 'dict/dongba']) {
    await page.goto(`/#/pages/${route}`);
    // An image has the width 0 until it has loaded, so this waits for a picture that really came
    // from the store. The locator also demands exactly one image, so the catalogue's null entry
    // must not produce a second.
    await expect(shownPage(page).locator('img'), route).not.toHaveJSProperty('naturalWidth', 0);
  }
  // The page is still the last of the loop, `dict/dongba`.
  await shownPage(page).getByRole('button', { name: '文字键盘' }).click();
  await expect(shownPage(page).getByText('还没有收录')).toBeVisible();

  await page.goto('/#/pages/dict/zangyuvue');
  await expect(shownPage(page)).toContainText('藏语-藏族语言/藏语字典/zangyu.csv');
});

test('the refresh button brings the newest catalogue, without a network the one that was here', async ({
  page,
  context,
}) => {
  await page.goto('/#/pages/dict/daojiaoyunzhuantongyi');
  const picture = shownPage(page).locator('.pictures button');
  await expect(picture).toContainText('天');
  // The server reads the map anew for each request, so this change is what the refresh finds. It
  // stays for as long as the worker lives.
  FILES.set('道家云篆/mapping.json', '{"a.svg": ["地"]}');
  const refresh = shownPage(page).getByRole('button', { name: '刷新' });
  await refresh.click();
  await expect(picture).toContainText('地');
  await context.setOffline(true);
  // The old text is already on the screen and would satisfy the last check at once. Waiting for
  // the failed request and the end of the busy state makes sure that the refresh was tried and is
  // over.
  const missed = page.waitForEvent('requestfailed');
  await refresh.click();
  await missed;
  await expect(refresh).toHaveAttribute('aria-busy', 'false');
  await expect(picture).toContainText('地');
});
