import { createTaskQueue } from '@/core/actions/taskQueue';
import { businessDay } from '@/core/time/businessTime';
import { keyValueStore } from '@/platform/keyValueStore';

import { buildProactiveAlertsMessage } from '../answers/overview/healthAdvice';

/** One key for all users of the device. */
const TOLD_ON = 'harbo-assistant-advice-day';

/** The user may open the chat again before the first advice is ready. */
const inTurn = createTaskQueue();

export const ADVICE_SUGGESTIONS = ['Nipe ushauri', 'Cargo delay', 'Gawa lori', 'Hati inaisha'];

/**
 * Passes today's advice to `tell`, once a day. If there was an error or
 * `tell` returns false, the next visit to the chat tries again.
 */
export function showDailyAdvice(token: string, tell: (advice: string) => boolean): Promise<void> {
  return inTurn(async () => {
    try {
      const today = businessDay();
      if ((await keyValueStore.get(TOLD_ON)) === today) return;
      const advice = await buildProactiveAlertsMessage(token);
      if (advice && tell(advice)) await keyValueStore.set(TOLD_ON, today);
    } catch {
      // The user didn't ask for the advice, so there is no error message.
    }
  });
}
