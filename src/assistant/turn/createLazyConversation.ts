import { lazyCode } from '@/ui/lazy/lazyCode';

import type { Conversation, FileConversation } from './conversation';

/** Creates a conversation whose code is only loaded when a message begins it or belongs to it. */
export function createLazyConversation(
  { slot, isStart }: Pick<Conversation<unknown>, 'slot' | 'isStart'>,
  fetchCode: () => Promise<FileConversation>,
): Conversation<unknown> {
  const { current, load } = lazyCode(fetchCode);
  return {
    slot,
    isStart,
    fetch: load,
    belongsToDraft: (draft, turn) => current()?.belongsToDraft(draft, turn) === true,
    isCommandForAll: (turn) => current()?.isCommandForAll?.(turn) === true,
    answer: async (turn) => (await load()).answer(turn),
    async goesOn(ended, turn) {
      const next = await (await load()).goesOn?.(ended, turn);
      return next ?? { message: '', session: turn.session };
    },
  };
}
