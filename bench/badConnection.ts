import type { Dice } from '../review-service/records/seed';
import type { ReviewService } from '../review-service/startReviewService';

/** Makes a third of all requests fail, some after the server has saved them. Even four attempts sometimes fail. */
export function makeRequestsFail({ faults }: ReviewService, dice: Dice): void {
  faults.add({ fault: { kind: 'lost reply' }, when: () => dice.happens(0.2) });
  faults.add({ fault: { kind: 'no answer' }, when: () => dice.happens(0.04) });
  faults.add({ fault: { kind: 'no connection' }, when: () => dice.happens(0.06) });
  faults.add({ fault: { kind: 'status', status: 401 }, when: () => dice.happens(0.04) });
  faults.add({ fault: { kind: 'status', status: 503, retryAfter: 1 }, when: () => dice.happens(0.01) });
}

/** Runs `call` `count` times, at most `atOnce` in parallel. */
export async function runInParallel<T>(
  count: number,
  atOnce: number,
  call: (index: number) => Promise<T>,
): Promise<T[]> {
  const results: T[] = [];
  let next = 0;
  const worker = async () => {
    while (next < count) {
      const index = next;
      next += 1;
      results[index] = await call(index);
    }
  };
  await Promise.all(Array.from({ length: atOnce }, worker));
  return results;
}
