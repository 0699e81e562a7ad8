import { pause } from '@/core/actions/abortableWait';
import { failedWithStatus } from '@/core/http/errorTests';
import { sessionCheck } from '@/core/http/sessionEpoch';

const REPEATS = 3;
const PAUSE_MS = 900;

/** For heavy reads: a server that is too busy is asked again, each time after a longer pause. */
export async function repeatWhileBusy<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  const assertSessionLasts = sessionCheck();
  for (let repeats = 0; ; repeats += 1) {
    try {
      return await ask();
    } catch (error) {
      if (repeats === REPEATS || !failedWithStatus(error, 429, 503)) throw error;
      await pause(PAUSE_MS * (repeats + 1));
      assertSessionLasts();
    }
  }
}
