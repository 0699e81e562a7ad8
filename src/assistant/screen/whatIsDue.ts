import { remindOfReports } from '../schedules/scheduleActions';
import { isAnythingOpen } from '../turn/draftSlots';
import { ADVICE_CHIPS, tellAdviceOfDay } from './adviceOfDay';
import { type AssistantMessage, newMessage } from './chatMessage';
import type { Talk } from './talk';

/**
 * Once a day what needs attention, and at their hour the reports that were planned: below the `earlier` messages, and
 * above what was said since.
 */
export function tellWhatIsDue(token: string, talk: Talk, earlier: readonly AssistantMessage[]): void {
  void tellAdviceOfDay(token, (advice) => {
    const isTold = tellBelow(earlier, talk, newMessage('assistant', advice, ADVICE_CHIPS));
    if (isTold) readBeginning(advice, talk);
    return isTold;
  });
  void remindOfReports((text, chips) => tellBelow(earlier, talk, newMessage('assistant', text, chips)));
}

/** Nobody's talk is interrupted, and no question that waits for an answer: false where it isn't told. */
function tellBelow(earlier: readonly AssistantMessage[], { store, save }: Talk, news: AssistantMessage): boolean {
  const { messages, session, isOpen } = store.getState();
  const isThere = earlier.every(({ id }, place) => messages[place]?.id === id);
  if (!isOpen || !isThere || isAnythingOpen(session)) return false;
  store.setState({
    messages: [...messages.slice(0, earlier.length), news, ...messages.slice(earlier.length)],
    // What stands above it is no longer the last answer.
    session: messages.length === earlier.length ? { ...session, handsOut: null } : session,
  });
  void save();
  return true;
}

/** Aloud, unless somebody speaks. */
function readBeginning(advice: string, { store }: Talk): void {
  const { voice, isBusy } = store.getState();
  const beginning = advice
    .split('\n')
    .filter((line) => line.trim())
    .slice(0, 2);
  if (!isBusy && voice?.store.getState().phase === 'idle') void voice.speakReply(beginning.join(' '));
}
