import { matchBareModulePhrase } from '../language/modulePhrases';
import { isAssistantChitchat } from '../language/smallTalk';
import { readAnswer } from '../reading/readAnswer';
import type { Conversation } from './conversation';
import { isWork, openDrafts } from './draftSlots';
import { type AssistantTurnOptions, type AssistantTurnResult, createTurn, type Turn } from './turn';
import { turnStages } from './turnStages';

const conversations: readonly Conversation<unknown>[] = turnStages.flatMap((stage) =>
  'conversation' in stage ? stage.conversation : [],
);

interface Open {
  readonly conversation: Conversation<unknown>;
  readonly draft: unknown;
  readonly isWork: boolean;
}

/** What is open, in the order in which replies belong to it. */
function openConversations({ session }: Turn): readonly Open[] {
  const slots: readonly Conversation<unknown>['slot'][] = [...openDrafts(session), 'pendingAction'];
  return slots.flatMap((slot) => {
    const conversation = session[slot] && conversations.find((each) => each.slot === slot);
    return conversation ? { conversation, draft: session[slot], isWork: slot !== 'pendingAction' && isWork(slot) } : [];
  });
}

export function startsConversation(turn: Turn): boolean {
  return conversations.some((conversation) => conversation.starts(turn));
}

/**
 * Whoever asked gets the answer, before anybody else looks at the text. With work behind a draft, yes, no and changes
 * are the draft's; then come the work's own commands, then answers to the draft's question.
 */
export async function answerOpenQuestion(turn: Turn): Promise<AssistantTurnResult | null> {
  const open = openConversations(turn);
  const asking = open.filter((each) => !each.isWork);
  const isReply = readAnswer(turn.words) !== null;
  const [waiting] = asking.filter(({ conversation }) => conversation.slot !== 'pendingAction');
  if (waiting && !isReply && isAssistantChitchat(turn.words)) {
    // "Asante" names nobody: without words, the draft asks again.
    return waiting.conversation.answer(createTurn('', turn.session, turn.options));
  }
  const isModule = matchBareModulePhrase(turn.words) !== null;
  const meant = [
    ...asking.filter(({ conversation, draft }) => isReply || conversation.changes?.(draft, turn)),
    ...open.filter((each) => each.isWork && each.conversation.continues(each.draft, turn)),
    ...asking.filter(({ conversation, draft }) => !isModule && conversation.continues(draft, turn)),
  ];
  for (const { conversation } of meant) {
    const result = await conversation.answer(turn);
    if (result) return result;
  }
  return null;
}

/** A draft has ended: the work that it was started from says how it goes on. */
export async function letWorkGoOn(
  result: AssistantTurnResult,
  options: AssistantTurnOptions,
): Promise<AssistantTurnResult> {
  const { ended, session } = result;
  const work = conversations.find(({ slot, goesOn }) => goesOn && session[slot]);
  if (!ended || !work?.goesOn) return result;
  try {
    const next = await work.goesOn(ended, createTurn('', session, options));
    return { ...result, ...next, message: [result.message, next.message].filter(Boolean).join('\n\n') };
  } catch {
    // What was booked is reported all the same; the work waits for the user's next word.
    return result;
  }
}
