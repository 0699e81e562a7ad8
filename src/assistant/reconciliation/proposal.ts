/*
 * Turns postings into the Swahili text that asks for a yes, and into a stored proposal with the
 * keys of the findings behind them. When a plan is carried out later, those keys filter it, so a
 * posting that wasn't in the proposal falls out.
 */
import { roundToCents } from '@/core/money/amounts';
import { formatWithCents } from '@/core/money/moneyText';

import { isIdentifiedPayment, type Posting, type PostingPlan } from './postingPlans';
import { findingKey, type Proposal } from './reconciliationTypes';

const LISTED = 10;

/** Lists what a yes would post, with the total. */
export function formatPostingList(postings: readonly Posting[], currency: string, what = 'Mistari ya'): string {
  const money = (amount: number) => `${currency} ${formatWithCents(amount)}`;
  const total = roundToCents(postings.reduce((sum, { amount }) => sum + amount, 0));
  // With 12 postings, 10 are listed and the last row says "… na mengine 2.", while the count and
  // the total at the top still cover all 12.
  const others = postings.length - LISTED;
  return [
    `${what} kuweka kwenye vitabu: **${postings.length}**, jumla **${money(total)}**`,
    '',
    ...postings
      .slice(0, LISTED)
      .map(({ amount, date, notes }) => `• ${date} · ${money(amount)} · ${notes.slice(0, 45)}`),
    ...(others > 0 ? [`… na mengine ${others}.`] : []),
    '',
    'Jibu **ndio** kuziweka zote, au **Onyesha mistari** kuangalia kwanza.',
  ].join('\n');
}

export function formatProposal(postings: readonly Posting[], isCharges: boolean, currency: string): string {
  const areNamed = postings.some(isIdentifiedPayment);
  const what = isCharges ? 'Bank charges za' : areNamed ? 'Malipo yaliyotajwa ya' : 'Deposits za wateja za';
  return formatPostingList(postings, currency, what);
}

export function buildProposal(postings: readonly Posting[], isCharges: boolean): Proposal {
  const areNamed = postings.some(isIdentifiedPayment);
  return { isCharges, lines: postings.map(({ finding }) => findingKey(finding)), ...(areNamed && { areNamed }) };
}

/** Limits the plan to lines that the user has seen. */
export function limitPlanToProposal(plan: PostingPlan, proposal?: Proposal): PostingPlan {
  if (!proposal) return plan;
  const postings = plan.postings.filter(({ finding }) => proposal.lines.includes(findingKey(finding)));
  // Postings that fall out are left to be done by hand: with 5 planned, 3 kept and `manual` at 1,
  // it becomes 1 + 5 - 3 = 3.
  return { ...plan, postings, manual: plan.manual + plan.postings.length - postings.length };
}
