import { TransportFailure, type TransportReply, type TransportRequest } from '../../src/platform/httpTransport';

export type { TransportReply, TransportRequest };
export { TransportFailure };

export type Answer = Partial<TransportReply> | TransportFailure;
type Server = (request: TransportRequest) => Answer | Promise<Answer>;

const offline: Server = () => new TransportFailure('ERR_NETWORK', 'Network Error');
let server: Server = offline;

export const routeMissing: Answer = { status: 404, data: { message: 'The route could not be found.' } };

/** All requests that were sent, oldest first. */
export const sentRequests: TransportRequest[] = [];

/** Sets the server that answers from now on, and clears `sentRequests`. Without a server, the device is offline. */
export function answerRequests(next: Server = offline): void {
  server = next;
  sentRequests.length = 0;
}

/** Answers by address: the first key that the address contains decides. All other addresses get `otherwise`. */
export function answerAddresses(answers: Readonly<Record<string, Answer>>, otherwise: Answer = routeMissing): void {
  answerRequests(({ url }) => Object.entries(answers).find(([part]) => url.includes(part))?.[1] ?? otherwise);
}

export async function sendHttpRequest(request: TransportRequest): Promise<TransportReply> {
  sentRequests.push(request);
  const answer = await Promise.race([Promise.resolve(server(request)), aborted(request.signal)]);
  if (answer instanceof TransportFailure) throw answer;
  return { status: 200, statusText: 'OK', headers: {}, data: {}, ...answer };
}

function aborted(signal: AbortSignal | undefined): Promise<TransportFailure> {
  return new Promise((resolve) => {
    const stop = () => resolve(new TransportFailure('ERR_CANCELED', 'canceled'));
    if (signal?.aborted) stop();
    signal?.addEventListener('abort', stop);
  });
}
