import { createFaults, type Faults } from '../review-service/faults';
import { createReviewApp } from '../review-service/reviewApp';
import { createSide, type Side } from '../review-service/side';
import { answerRequests, TransportFailure, type TransportReply, type TransportRequest } from './platform/httpTransport';

/** Connects the app to the review service without a network. Use the returned `Faults` to make requests fail. */
export function answerFromReview(live: Side): Faults {
  const faults = createFaults();
  const app = createReviewApp({ live, review: createSide('review') }, faults);
  answerRequests((request) => answerFrom(app, request));
  return faults;
}

/** Sends a request to the service. If the service drops the connection, the app gets a network error. */
function answerFrom(
  app: ReturnType<typeof createReviewApp>,
  { method, url, headers, body }: TransportRequest,
): Promise<Partial<TransportReply> | TransportFailure> {
  return new Promise((resolve, reject) => {
    const outgoing = {
      writeHead: () => {},
      write: (_: string, written: () => void) => written(),
      destroy: () => resolve(new TransportFailure('ERR_NETWORK', 'Network Error')),
    };
    const sent =
      body instanceof FormData
        ? { method, headers, body }
        : { method, headers: { 'Content-Type': 'application/json', ...headers }, body: JSON.stringify(body) };
    // Without build settings, the app sends paths without a host.
    Promise.resolve(app.request(`http://localhost/api${url}`, sent, { outgoing }))
      .then(async (answer) => {
        const text = await answer.text();
        const isJson = answer.headers.get('content-type')?.includes('json');
        resolve({
          status: answer.status,
          headers: Object.fromEntries(answer.headers),
          data: isJson && text ? JSON.parse(text) : text,
        });
      })
      .catch(reject);
  });
}
