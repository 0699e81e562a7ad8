import axios, { AxiosError } from 'axios';

import { parseJsonOrText, TransportFailure, type TransportReply, type TransportRequest } from './httpExchange';

export { TransportFailure, type TransportReply, type TransportRequest };

/** Sends one request without retrying. Fails only with `TransportFailure`. */
export async function sendHttpRequest(request: TransportRequest): Promise<TransportReply> {
  try {
    const reply = await axios.request({
      method: request.method,
      url: request.url,
      headers: { ...request.headers },
      data: request.body,
      timeout: request.timeoutMs,
      responseType: request.responseType === 'bytes' ? 'arraybuffer' : request.responseType,
      transformResponse: (data: unknown) => (typeof data === 'string' ? parseJsonOrText(data) : data),
      signal: request.signal,
      validateStatus: () => true,
    });
    const headers: Record<string, string> = {};
    for (const [name, value] of Object.entries(reply.headers)) headers[name.toLowerCase()] = String(value);
    return { status: reply.status, statusText: reply.statusText, headers, data: reply.data };
  } catch (error) {
    throw asFailure(error);
  }
}

function asFailure(error: unknown): TransportFailure {
  const message = error instanceof Error ? error.message : String(error);
  if (axios.isCancel(error)) return new TransportFailure('ERR_CANCELED', message);
  if (error instanceof AxiosError && (error.code === 'ECONNABORTED' || error.code === 'ETIMEDOUT')) {
    return new TransportFailure('ECONNABORTED', message);
  }
  return new TransportFailure('ERR_NETWORK', 'Network Error');
}
