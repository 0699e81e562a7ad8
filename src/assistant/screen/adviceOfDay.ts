import { createTurns } from '@/core/actions/turns';
import { businessDay } from '@/core/time/businessTime';
import { keyValueStore } from '@/platform/keyValueStore';

import { buildProactiveAlertsMessage } from '../answers/overview/healthAdvice';

/** One for the device, whoever uses it. */
const TOLD_ON = 'harbo-assistant-advice-day';

/** Somebody may come back while it is worked out. */
const inTurn = createTurns();

export const ADVICE_CHIPS = ['Nipe ushauri', 'Cargo delay', 'Gawa lori', 'Hati inaisha'];

/**
 * Hands over what needs attention today, once a day. What `tell` doesn't take, or couldn't be worked out, is tried again
 * when the chat comes on view next.
 */
export function tellAdviceOfDay(token: string, tell: (advice: string) => boolean): Promise<void> {
  return inTurn(async () => {
    try {
      const today = businessDay();
      if ((await keyValueStore.get(TOLD_ON)) === today) return;
      const advice = await buildProactiveAlertsMessage(token);
      if (advice && tell(advice)) await keyValueStore.set(TOLD_ON, today);
    } catch {
      // Nobody has asked: a failure is told to those who do.
    }
  });
}
