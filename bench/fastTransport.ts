import {
  sendHttpRequest as send,
  TransportFailure,
  type TransportReply,
  type TransportRequest,
} from '../src/platform/httpTransport';

export { TransportFailure, type TransportReply, type TransportRequest };

/**
 * The app's own HTTP transport, with a timeout that follows the fast clock. The timeout of a socket always runs in real
 * time.
 */
export async function sendHttpRequest(request: TransportRequest): Promise<TransportReply> {
  const limit = new AbortController();
  const timer = setTimeout(() => limit.abort(), request.timeoutMs);
  const signal = request.signal ? AbortSignal.any([limit.signal, request.signal]) : limit.signal;
  try {
    return await send({ ...request, signal, timeoutMs: 0 });
  } catch (failure) {
    if (limit.signal.aborted) throw new TransportFailure('ECONNABORTED', 'timeout');
    throw failure;
  } finally {
    clearTimeout(timer);
  }
}
