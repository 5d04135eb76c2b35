import { once } from 'node:events';
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { json } from 'node:stream/consumers';
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest';
import { speakThere } from './speech/speaker';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';
import { translateThere } from './translator';

let server: TestServer;
let contentDir: string;

async function put(path: string, content: unknown) {
  await mkdir(dirname(join(contentDir, path)), { recursive: true });
  await writeFile(join(contentDir, path), JSON.stringify(content));
}

beforeAll(async () => {
  contentDir = await mkdtemp(join(tmpdir(), 'tarmelo-converting-'));
  server = await startTestServer({ contentDir });
});
afterAll(async () => {
  await server.stop();
  await rm(contentDir, { recursive: true });
});

const call = (name: string, data: object) => new TestDevice(server).call(name, data);

describe('conversion tables', () => {
  const kana = ['一', '二', '三'].map((c) => ({ c, h: 'いー', k: 'イー', hn: 'いー', kn: 'イー' }));
  const kanaFile = '汉语假名/映射方案/putonghua_hanyukana.json';

  it.each([
    ['getNushuMapping', '汉字转女书映射文件/hanzi_nushu.json', { 一: '𛅰' }],
    ['getPinyinLib', '拼音映射/pinyin.json', { 一: 'yī' }],
    ['getPinyinMapping', '汉字转女书映射文件/pinyin_nushu.json', { yī: ['𛅰'] }],
    [
      'getYanwenMapping',
      '谚文/汉语谚文/映射方案/putonghua.dict_yanwen.json',
      { 一: { hangul: '이' } },
    ],
    ['getHomonMapping', 'cloud/hannom-pairs.json', [['một', '【𠬠/没】']]],
    ['getGuzhuangMapping', 'cloud/zhuang-characters.json', { latin2guzhuang: {} }],
    ['getThaiHanziMapping', 'cloud/thai-hanzi.json', { น้ำ: '水' }],
    ['getEnglishHanziMapping', 'cloud/english-hanzi.json', { water: ['水'] }],
    ['getGermanHanziMapping', 'cloud/german-hanzi.json', { wasser: ['水'] }],
    [
      'getHanNomCharMapping',
      '汉喃字越南语学习/汉喃词条大全/汉喃文字典.json',
      [{ id: '水', 汉喃字: '水', 越南语: 'nước' }],
    ],
    ['getVocabData', kanaFile, kana],
  ])('%s answers what its file holds, and never without one', async (action, path, table) => {
    const ask = () => call('vocabService', { action, language: 'hanyujiaming' });
    expect(await ask()).toMatchObject({ code: 404, reason: 'noConversionTable' });
    await put(path, table);
    expect(await ask()).toMatchObject({ code: 0, data: table });
  });

  it('come in pages from 0 where they are kana', async () => {
    await put(kanaFile, kana);
    const page = (page: number) =>
      call('vocabService', { action: 'getVocabData', language: 'hanyujiaming', page, pageSize: 2 });
    expect(await page(0)).toEqual({ code: 0, data: kana.slice(0, 2), total: 3 });
    expect(await page(1)).toMatchObject({ data: kana.slice(2) });
    expect(await page(2)).toEqual({ code: 0, data: [], total: 3 });
  });
});

describe("Xiao'erjing", () => {
  const table = { 你: 'نِ', 好: 'حَوْ', 世: 'شِ', 界: '' };
  const convert = (text: string, device = new TestDevice(server)) =>
    device.call('hanziToXiaoerjing', { action: 'convert', text });

  it('is refused while its table is missing', async () => {
    const ask = () => call('hanziToXiaoerjing', { action: 'getMappingData' });
    for (const answer of [await ask(), await convert('你')]) {
      expect(answer).toMatchObject({ code: 404, reason: 'noConversionTable' });
    }
    await put('小儿经_汉族汉语/pinyin_lib_xiaoerjing.json', table);
    expect(await ask()).toEqual({ code: 200, data: table });
  });

  it.each([
    [' 你好，世界\n', 'نِ حَوْ ， شِ 界', '界 世 ， 好 你'],
    ['你 a1𠀀.', 'نِ   a 1 𠀀 .', '.   a 1 𠀀 你'],
    ['　', '', ''],
  ])('of "%s" has a line of Chinese to be read from the right', async (text, xiaoerjing, hanzi) => {
    const data = { convertedText: xiaoerjing, reversedHanzi: hanzi };
    expect(await convert(text)).toEqual({ code: 200, data });
  });

  it('is written for whole books, but few of them in a minute', async () => {
    const device = new TestDevice(server);
    const book = '你好'.repeat(1_500_000);
    const { code, data } = await convert(book, device);
    expect([code, data.convertedText.length]).toEqual([200, 1_500_000 * 8 - 1]);
    expect(data.reversedHanzi.startsWith('好 你 好')).toBe(true);

    const chapter = '你'.repeat(30_000);
    for (let sent = 1; sent < 10; sent++) {
      expect(await convert(chapter, device)).toMatchObject({ code: 200 });
    }
    expect(await convert(chapter, device)).toMatchObject({ code: 429 });
    expect(await convert('你好', device)).toMatchObject({ code: 200 });
  });
});

describe('translation', () => {
  const asked: unknown[] = [];
  /** The service's answers, each by the text to translate. */
  const answers: Record<string, [status: number, body: string] | undefined> = {
    你好: [200, '{"translatedText":"xin chào"}'],
    hello: [200, '{"translatedText":"你好"}'],
    refused: [403, '{"error":"Invalid API key"}'],
    page: [200, '<html>'],
    nothing: [200, '{"translatedText":""}'],
  };
  let listStatus = 200;
  let service: Server;
  let translating: TestServer;
  const translate = (text: string, from = 'en', to = 'zh-CHS') =>
    new TestDevice(translating).call('translate', { text, from, to });

  beforeAll(async () => {
    service = createServer(async (request, response) => {
      if (request.url === '/languages') {
        response.statusCode = listStatus;
        return response.end('[{"code":"en"},{"code":"pl"},{"code":"vi"},{"code":"zh-Hans"}]');
      }
      const body = (await json(request)) as { q: string };
      asked.push({ url: request.url, ...body });
      const [status, answer] = answers[body.q] ?? [];
      // Without an answer the caller waits.
      if (status) response.writeHead(status).end(answer);
    }).listen(0, '127.0.0.1');
    await once(service, 'listening');
    const { port } = service.address() as AddressInfo;
    const translator = translateThere(`http://127.0.0.1:${port}/`, 'secret', 500);
    translating = await startTestServer({ translator });
  });
  afterAll(async () => {
    await translating.stop();
    service.closeAllConnections();
    service.close();
  });

  it('asks the service in its own terms', async () => {
    expect(await translate('hello')).toEqual({ code: 0, data: { translation: ['你好'] } });
    expect(await translate('你好', 'zh-CHS', 'vi')).toMatchObject({
      data: { translation: ['xin chào'] },
    });
    const common = { url: '/translate', format: 'text', api_key: 'secret' };
    expect(asked).toEqual([
      { ...common, q: 'hello', source: 'en', target: 'zh-Hans' },
      { ...common, q: '你好', source: 'zh-Hans', target: 'vi' },
    ]);
  });

  it('asks again for the languages of a service that had too much to do', async () => {
    const { port } = service.address() as AddressInfo;
    const translator = translateThere(`http://127.0.0.1:${port}`);
    listStatus = 429;
    await translator.translate('hello', 'en', 'zh-CHS');
    listStatus = 200;
    await translator.translate('hello', 'en', 'zh-CHS');
    expect(asked.at(-1)).toMatchObject({ target: 'zh-Hans' });
  });

  it('lists the languages that can be translated, none without a service', async () => {
    const ask = (device: TestDevice) => device.call('translatedLanguages');
    expect(await ask(new TestDevice(translating))).toEqual({ code: 0, data: ['en', 'vi'] });
    expect(await ask(new TestDevice(server))).toEqual({ code: 0, data: [] });
  });

  it.each([
    ['the service refuses', 'refused', 'en', 503, 'translationFailed'],
    ['it answers with a page', 'page', 'en', 503, 'translationFailed'],
    ['it answers nothing', 'nothing', 'en', 503, 'translationFailed'],
    ['it takes too long', 'slow', 'en', 503, 'translationFailed'],
    ['the text is blank', ' ', 'en', 400, 'badInput'],
    ['the text is too long', 'x'.repeat(5001), 'en', 413, 'tooLarge'],
    ['the language is unknown', 'hello', 'xx', 400, 'badInput'],
  ])('is refused when %s', async (_, text, from, code, reason) => {
    expect(await translate(text, from)).toMatchObject({ code, reason });
  });

  it('and speech tell the log once an hour which service is away, and why', async () => {
    const away = 'http://127.0.0.1:2';
    // Addresses with a password are never asked; the log says why, without it.
    const closed = 'http://me:secret@127.0.0.1:3';
    const options = { translator: translateThere(away), speaker: speakThere(closed) };
    const deserted = await startTestServer(options);
    const log = vi.spyOn(console, 'error').mockReturnValue();
    const data = { text: 'xin chào', from: 'vi', to: 'zh-CHS', needAudio: true };
    for (let asked = 0; asked < 2; asked++) await new TestDevice(deserted).call('translate', data);
    const told = log.mock.calls.map(([line]) => String(line));
    log.mockRestore();
    await deserted.stop();
    expect(told).toEqual([
      expect.stringMatching(/speech service fails[^]*…@127\.0\.0\.1:3/),
      expect.stringMatching(/translation service fails[^]*127\.0\.0\.1:2/),
    ]);
    expect(told.join()).not.toContain('secret');
  });

  it('is refused with a reason of its own where no service is set up', async () => {
    const answer = await call('translate', { text: 'hello', from: 'en', to: 'zh-CHS' });
    expect(answer).toMatchObject({ code: 503, reason: 'noTranslator' });
  });
});

describe('news', () => {
  const ask = (action: string, data: object = {}) => call('newsService', { action, ...data });

  it('an answer names the field that a call lacks', async () => {
    expect(await ask('getNewsById')).toMatchObject({ code: 400, values: { field: 'newsId' } });
  });

  it('come newest first, in pages or one by one', async () => {
    expect(await ask('getNews')).toEqual({ code: 0, data: { news: [], total: 0 } });
    const [old, latest, undated] = [
      { _id: 'a', news_id: 7, title: 'Cũ', publish_date: '2024-01-31' },
      { _id: 'b', title: 'Mới', publish_date: '2024-12-01' },
      { _id: 'c', title: 'Khác', publish_date: null },
    ];
    await put('cloud/news.json', [undated, old, latest]);
    expect((await ask('getNews', { page: 1, pageSize: 50 })).data.news).toEqual([
      latest,
      old,
      undated,
    ]);
    expect((await ask('getNews', { page: 2, pageSize: 2 })).data.news).toEqual([undated]);
    expect(await ask('getNewsById', { newsId: '7' })).toEqual({ code: 0, data: old });
    expect(await ask('getNewsById', { newsId: 'b' })).toEqual({ code: 0, data: latest });
    for (const newsId of ['d', 'undefined']) {
      expect(await ask('getNewsById', { newsId })).toMatchObject({ code: 404, reason: 'notFound' });
    }
  });
});
