import type { AssistantSession } from '../../turn/session';
import type { AssistantTurnResult, Turn } from '../../turn/turn';
import type { SlipTaker } from './fillDraft';
import { type SlipBatchAction, slipFlows } from './slipFlows';

/** The drafts that slips can fill, and what understands orders in any words. */
export interface SlipDrafts {
  readonly takers: () => readonly SlipTaker[];
  readonly order: (turn: Turn) => Promise<AssistantTurnResult | null>;
}

export function takerOf(drafts: SlipDrafts, action: SlipBatchAction): SlipTaker {
  const taker = drafts.takers().find(({ slot }) => slot === slipFlows[action].slot);
  if (!taker) throw new Error(`No draft takes slips for ${action}.`);
  return taker;
}

/** Its summary tells the doubts itself. */
export function isSummedUp(drafts: SlipDrafts, session: AssistantSession): boolean {
  const slots = [...drafts.takers().map(({ slot }) => slot), 'batchInvoicePayDraft'] as const;
  return slots.some((slot) => session[slot]?.awaitingConfirmation === true);
}
