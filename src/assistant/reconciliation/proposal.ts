import { roundedToCents } from '@/core/money/amounts';
import { formatWithCents } from '@/core/money/moneyText';

import type { Posting, PostingPlan } from './postingPlans';
import { findingKey, type Proposal } from './reconciliationTypes';

const LISTED = 10;

/** What a yes would post, line by line, and what it adds up to. */
export function formatProposal(postings: readonly Posting[], isCharges: boolean, currency: string): string {
  const areNamed = postings.some(({ invoice, supplier }) => invoice ?? supplier);
  const what = isCharges ? 'Bank charges za' : areNamed ? 'Malipo yaliyotajwa ya' : 'Deposits za wateja za';
  const money = (amount: number) => `${currency} ${formatWithCents(amount)}`;
  const total = roundedToCents(postings.reduce((sum, { amount }) => sum + amount, 0));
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

export function proposalOf(postings: readonly Posting[], isCharges: boolean): Proposal {
  const areNamed = postings.some(({ invoice, supplier }) => invoice ?? supplier);
  return { isCharges, lines: postings.map(({ finding }) => findingKey(finding)), ...(areNamed && { areNamed }) };
}

/** Of what the books lack by now, only what was summed up. */
export function asProposed(plan: PostingPlan, proposal?: Proposal): PostingPlan {
  if (!proposal) return plan;
  return { ...plan, postings: plan.postings.filter(({ finding }) => proposal.lines.includes(findingKey(finding))) };
}
