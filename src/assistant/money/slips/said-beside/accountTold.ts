import { onlyRecord } from '@/assistant/imports/told/partsOfLine';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import type { DraftSlot } from '@/assistant/turn/draftSlots';
import type { Turn } from '@/assistant/turn/turn';
import type { Fact } from '@/assistant/uploads/told/fact';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { restMatters } from '@/assistant/uploads/told/restMatters';
import { tellsWhereabouts } from '@/assistant/uploads/told/whereabouts';

type Party = Extract<Fact, { is: 'party' }>;

/** Whose money leaves an account, or reaches one. */
export const HAVE_ACCOUNT: readonly DraftSlot[] = [
  'personalFinanceDraft',
  'cashWithdrawDraft',
  'supplierTopupDraft',
  'invoicePaymentDraft',
];

/** "Kilimo" may be a bank, and "QIM" a supplier: of all that such a name may be, an account is at least as likely. */
const isLikelyAccount = ({ named: { account, ...others } }: Party) =>
  account !== undefined && Object.values(others).every(({ doubt }) => account.doubt <= doubt);

/**
 * "Nimenunua kwa app ya Kilimo, hela imekatwa kwenye akaunti ya QIM collections": the account that a sentence names, where it tells
 * nothing else of the money.
 */
export async function accountTold(turn: Turn, isKnown = false): Promise<string | null> {
  const { words } = turn;
  if (hasQuestionWord(words) || readAnswer(words) !== null) return null;
  const told = factsIn(words, await readRecordNames(turn), []);
  const asked = isKnown ? null : 'account';
  const said = told.facts.filter((fact) => !fact.isDenied && !tellsWhereabouts(fact, words, asked));
  const parties = said.filter((fact): fact is Party => fact.is === 'party');
  const isOnly = said.every((fact) => fact.is === 'paid' || (fact.is === 'party' && fact.named.account));
  if (!isOnly || !parties.some(isLikelyAccount) || restMatters(told, false)) return null;
  return onlyRecord(parties.map(({ named }) => named.account?.records ?? []))?.label ?? null;
}
