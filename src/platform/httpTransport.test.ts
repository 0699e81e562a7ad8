import { createServer } from 'node:http';

import { sendHttpRequest, type TransportRequest } from './httpTransport';
import { sendHttpRequest as sendFromBrowser } from './httpTransport.web';

/** A character that reverses text: as it is, escaped, and an escaped backslash that only looks like one. */
const SIGNS = '["HARBO\u202E","HARBO\\u202e","HARBO\\\\u202e"]';

const server = createServer((request, response) => {
  if (request.url === '/silent') return;
  if (request.url === '/page') response.writeHead(503, { 'Retry-After': '2' }).end('<html>Busy</html>');
  else if (request.url === '/signs') response.end(SIGNS);
  else request.pipe(response.writeHead(201, { 'Content-Type': 'application/json' }));
});

beforeAll(() => new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve)));
afterAll(() => {
  server.closeAllConnections();
  server.close();
});

describe.each([
  ['a phone', sendHttpRequest],
  ['a browser', sendFromBrowser],
])('from %s', (_device, transport) => {
  function send(path: string, options: Partial<TransportRequest> = {}) {
    const address = server.address();
    const url = typeof address === 'object' ? `http://127.0.0.1:${address?.port}${path}` : '';
    return transport({ method: 'POST', url, headers: {}, timeoutMs: 5000, responseType: 'json', ...options });
  }

  it('answers JSON as a value and anything else as the text that came, whatever the status', async () => {
    await expect(send('/echo', { body: { amount: 5 } })).resolves.toMatchObject({ status: 201, data: { amount: 5 } });
    await expect(send('/page')).resolves.toMatchObject({
      status: 503,
      data: '<html>Busy</html>',
      headers: { 'retry-after': '2' },
    });
    await expect(send('/echo')).resolves.toMatchObject({ data: '' });
  });

  it('drops the signs that turn a text round', async () => {
    await expect(send('/signs')).resolves.toMatchObject({ data: ['HARBO', 'HARBO', 'HARBO\\u202e'] });
  });

  it('tells a time-out, a cancelled request and an unreachable server apart', async () => {
    const calledOff = new AbortController();
    const cancelled = send('/silent', { signal: calledOff.signal });
    setTimeout(() => calledOff.abort(), 20);
    await expect(cancelled).rejects.toMatchObject({ name: 'TransportFailure', code: 'ERR_CANCELED' });
    await expect(send('/silent', { timeoutMs: 30 })).rejects.toMatchObject({ code: 'ECONNABORTED' });
    await expect(send('', { url: 'http://127.0.0.1:1/' })).rejects.toMatchObject({ code: 'ERR_NETWORK' });
  });

  it('sends a form in its parts', async () => {
    const body = new FormData();
    body.append('client_request_key', 'k1');
    const { data } = await send('/echo', { body });
    expect(data).toMatch(/^--.*name="client_request_key"\s+k1\s/s);
  });
});
