import { lazyCode } from '@/ui/lazy/lazyCode';

import type { Conversation, FileConversation } from './conversation';

/** Creates a conversation whose code is only loaded when a message begins it or belongs to it. */
export function createLazyConversation(
  { slot, starts }: Pick<Conversation<unknown>, 'slot' | 'starts'>,
  fetchCode: () => Promise<FileConversation>,
): Conversation<unknown> {
  const { current, load } = lazyCode(fetchCode);
  return {
    slot,
    starts,
    fetch: load,
    continues: (draft, turn) => current()?.continues(draft, turn) === true,
    ordersAll: (turn) => current()?.ordersAll?.(turn) === true,
    answer: async (turn) => (await load()).answer(turn),
    async goesOn(ended, turn) {
      const next = await (await load()).goesOn?.(ended, turn);
      return next ?? { message: '', session: turn.session };
    },
  };
}
