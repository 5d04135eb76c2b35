import { createServer, type Server, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { afterAll, afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import { http, wasOutOfReach } from './http';

afterEach(() => vi.unstubAllGlobals());

test.each([
  ['UTF-8', [0xe4, 0xb8, 0xad], '中'],
  ['UTF-8 with a byte-order mark', [0xef, 0xbb, 0xbf, 0xe4, 0xb8, 0xad], '中'],
  ['GB 18030', [0xd6, 0xd0, 0x61], '中a'],
  ['a damaged text', [0xe4, 0xb8, 0xad, 0xff], '中\uFFFD'],
])('reads %s', async (_, bytes, body) => {
  vi.stubGlobal('fetch', async () => new Response(new Uint8Array(bytes)));
  expect(await http.text('https://store/a.csv')).toEqual({ status: 200, body });
});

test.each([
  '<?xml version="1.0"?><!-- Generator --><!DOCTYPE svg PUBLIC "" "svg11.dtd"><svg></svg>',
  '<书名>',
])('doesn’t mistake this for a page: %s', async (body) => {
  vi.stubGlobal('fetch', async () => new Response(body));
  expect(await http.text('https://store/a')).toEqual({ status: 200, body });
});

test.each([
  ['{"code":503,"message":"busy"}', null],
  ['{"code":{"ipa":"koʊd"}}', { code: { ipa: 'koʊd' } }],
])('takes a store’s error for no table, but a word for one: %s', async (text, body) => {
  vi.stubGlobal('fetch', async () => new Response(text));
  expect(await http.json('https://store/a.json')).toEqual({ status: 200, body });
});

test('an address is out of reach on a dead line, but not when a page comes in place of a table', async () => {
  const url = 'https://store/a.json';
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')));
  expect(await http.json(url)).toMatchObject({ status: 0, body: null });
  expect(wasOutOfReach(url)).toBe(true);
  vi.stubGlobal('fetch', async () => new Response('<!doctype html><p>Welcome</p>'));
  expect(await http.json(url)).toEqual({ status: 200, body: null });
  expect(wasOutOfReach(url)).toBe(false);
});

describe('a download', () => {
  const answers: Record<string, (response: ServerResponse) => unknown> = {
    '/slow': async (response) => {
      for (let part = 0; part < 20; part++) {
        response.write('字');
        await pause(100);
      }
      response.end();
    },
    '/silent': () => {},
    '/stuck': (response) => response.write('字'),
    '/lost': (response) => response.destroy(),
  };
  let server: Server;
  let store: string;
  beforeAll(async () => {
    server = createServer(({ url = '' }, response) => void answers[url]?.(response));
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
    store = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  });
  afterAll(() => server.closeAllConnections());

  test('that was lost once is asked for again', async () => {
    answers['/once'] = (response) => {
      answers['/once'] = (next) => next.end('字');
      response.destroy();
    };
    expect(await http.text(`${store}/once`)).toEqual({ status: 200, body: '字' });
  });

  test.each([
    ['slow', { status: 200, body: '字'.repeat(20) }],
    ['silent', { status: 0, body: null, timedOut: true }],
    ['stuck', { status: 0, body: null, timedOut: true }],
    ['lost', { status: 0, body: null, timedOut: false }],
  ])('that is %s times out only when no data comes', async (path, answer) => {
    expect(await http.text(`${store}/${path}`, { timeout: 1500 })).toEqual(answer);
  });
});
