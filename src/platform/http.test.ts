import { afterEach, expect, test, vi } from 'vitest';
import { http } from './http';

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
