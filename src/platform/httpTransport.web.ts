import { parseJsonOrText, TransportFailure, type TransportReply, type TransportRequest } from './httpExchange';
import { pauseForTaps, WORK_SLICE_MS } from './pauseForTaps';

export { TransportFailure, type TransportReply, type TransportRequest };

/**
 * Uses the browser's `fetch`. The phones' HTTP library would be a tenth of what the browser loads before the sign-in.
 */
export async function sendHttpRequest(request: TransportRequest): Promise<TransportReply> {
  const { signal, timeoutMs } = request;
  const exchange = new AbortController();
  const cancel = () => exchange.abort(new TransportFailure('ERR_CANCELED', 'canceled'));
  const giveUp = () => exchange.abort(new TransportFailure('ECONNABORTED', `timeout of ${timeoutMs}ms exceeded`));
  const timer = setTimeout(giveUp, timeoutMs);
  signal?.addEventListener('abort', cancel);
  if (signal?.aborted) cancel();
  try {
    const response = await fetch(request.url, { ...contentOf(request), signal: exchange.signal });
    const { status, statusText, headers } = response;
    return { status, statusText, headers: Object.fromEntries(headers), data: await readBody(response, request) };
  } catch {
    throw exchange.signal.reason ?? new TransportFailure('ERR_NETWORK', 'Network Error');
  } finally {
    clearTimeout(timer);
    signal?.removeEventListener('abort', cancel);
  }
}

function contentOf({ method, headers, body }: TransportRequest): RequestInit {
  // The browser itself sets the type of a form, with the boundary between its parts.
  if (body === undefined || body instanceof FormData) return { method, headers, body };
  return { method, headers: { 'Content-Type': 'application/json', ...headers }, body: JSON.stringify(body) };
}

async function readBody(response: Response, { responseType }: TransportRequest): Promise<unknown> {
  if (responseType === 'bytes') return response.arrayBuffer();
  if (responseType === 'blob') return response.blob();
  return parseJsonOrText(await readText(response));
}

/**
 * Reads the answer in pieces. `response.text()` would build a long answer in one go and delay taps. Many pieces may
 * have arrived already, so this also pauses between them.
 */
async function readText(response: Response): Promise<string> {
  const reader = response.body?.getReader();
  const decoder = new TextDecoder();
  let text = '';
  let sliceEnd = Date.now() + WORK_SLICE_MS;
  for (let piece = await reader?.read(); piece && !piece.done; piece = await reader?.read()) {
    text += decoder.decode(piece.value, { stream: true });
    if (Date.now() < sliceEnd) continue;
    await pauseForTaps();
    sliceEnd = Date.now() + WORK_SLICE_MS;
  }
  return text + decoder.decode();
}
