import { bankReconSuggestions, nothingToPost } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, Proposal } from '@/assistant/reconciliation/reconciliationTypes';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';

/** A message while a reconciliation is open. */
export interface Heard {
  readonly turn: Turn;
  readonly command: string;
  /** Without what the last reply has summed up or asked: whatever is said next, it doesn't wait any more. */
  readonly draft: BankReconDraft;
  readonly proposal: Proposal | undefined;
  /** The line of which the last reply asked what it is */
  readonly askedLine: number | undefined;
  /** What was ordered before its user has allowed it */
  readonly orderedFirst: string | undefined;
}

type Told = AssistantTurnResult | null;
/** Answers what it understands; null leaves a message to the next one. */
export type Answering = (heard: Heard) => Told | Promise<Told>;

export const NOTHING_ASKED = { awaitingConfirmation: false, offersRest: false, proposal: undefined };

export const holding = ({ session }: Turn, draft: BankReconDraft | null): AssistantSession => ({
  ...session,
  bankReconDraft: draft,
});

const MENU = [
  'Ninasubiri maamuzi yako kwa reconciliation hii.',
  '',
  '• **Post bank charges** — rekodi tozo za benk (kwanza sema "Ruhusa yangu" ikiwa bado)',
  '• **Ilinganisha salio** — weka kila mstari ya benk iliyokosekana (deposits + withdraws)',
  '• **Weka deposits** — mapokezi ya wateja tu',
  '• **mstari 3 ni malipo ya invoice INV-3017** — eleza mstari mmoja',
  '• **Safisha duplicate** — futa deposit/withdraw zilizorudiwa kwenye akaunti hii',
  '• **Onyesha mistari** — orodha kamili ya ukaguzi',
  '• **ghairi** — acha reconciliation',
].join('\n');

/** What can be done next. A yes to all of this would be none. */
export function showMenu(draft: BankReconDraft, turn: Turn): AssistantTurnResult {
  return {
    message: draft.findings.some(({ bankLine }) => bankLine) ? MENU : nothingToPost(draft),
    session: holding(turn, { ...draft, ...NOTHING_ASKED }),
    suggestions: bankReconSuggestions(draft),
  };
}
