import { pause } from '@/core/actions/abortableWait';
import { hasErrorStatus } from '@/core/http/errorTests';
import { createSessionCheck } from '@/core/http/sessionEpoch';

const REPEATS = 3;
const PAUSE_MS = 900;

/** For heavy requests. If the server is too busy, retries them after longer and longer pauses. */
export async function retryWhileBusy<Answer>(sendRequest: () => Promise<Answer>): Promise<Answer> {
  const assertSessionLasts = createSessionCheck();
  for (let repeats = 0; ; repeats += 1) {
    try {
      return await sendRequest();
    } catch (error) {
      if (repeats === REPEATS || !hasErrorStatus(error, 429, 503)) throw error;
      await pause(PAUSE_MS * (repeats + 1));
      assertSessionLasts();
    }
  }
}
