import { tellStillOpen } from '@/assistant/money/booking/dues';
import { waitingText } from '@/assistant/reconciliation/reconciliationReport';
import {
  type BankReconDraft,
  type BankReconFinding,
  findingKey,
  type Proposal,
} from '@/assistant/reconciliation/reconciliationTypes';
import { roundedToCents } from '@/core/money/amounts';
import { formatWithCents } from '@/core/money/moneyText';
import { isNamed, type Posting, type PostingPlan } from './postingPlans';

const LISTED = 10;
/** Whoever says yes has read what it books: only the longest lists are cut. */
const MOST_POSTED = 40;
const MOST_UNKNOWN = 3;
export const YES_TO_ALL = 'Jibu **ndio** kuziweka zote, au **Onyesha mistari** kuangalia kwanza.';

type OfAccount = Pick<BankReconDraft, 'accountLabel' | 'currency'>;

/** What a yes would post, line by line, what it adds up to, and into which account it goes or out of which. */
export function listedPostings(postings: readonly Posting[], account: OfAccount, what = 'Mistari ya'): string {
  const { accountLabel, currency } = account;
  const money = (amount: number) => `${currency} ${formatWithCents(amount)}`;
  const sumOf = (each: readonly Posting[]) => money(roundedToCents(each.reduce((sum, { amount }) => sum + amount, 0)));
  const isIn = ({ finding }: Posting) => (finding.bankLine?.credit ?? 0) > 0;
  const [into, out] = [postings.filter(isIn), postings.filter((each) => !isIn(each))];
  const total =
    into.length > 0 && out.length > 0
      ? `zinazoingia **${sumOf(into)}**, zinazotoka **${sumOf(out)}** · ${accountLabel}`
      : `jumla **${sumOf(postings)}** ${out.length > 0 ? 'kutoka' : 'kwenda'} ${accountLabel}`;
  const others = postings.length - MOST_POSTED;
  const stillOpen = tellStillOpen(
    postings.map(({ finding: { bankLine, staysOpen, mayPay } }) => ({
      ...{ line: bankLine?.number ?? 0, amount: bankLine?.debit ?? 0, staysOpen, mayPay },
    })),
  );
  return [
    `${what} kuweka kwenye vitabu: **${postings.length}**, ${total}`,
    '',
    ...postings
      .slice(0, MOST_POSTED)
      .map(({ amount, date, notes }) => `• ${date} · ${money(amount)} · ${notes.slice(0, 45)}`),
    ...(others > 0 ? [`… na mengine ${others}.`] : []),
    ...(stillOpen.length > 0 ? ['', ...stillOpen] : []),
  ].join('\n');
}

/** The costs of trucks among a statement's lines, which are booked on their trips, with what their review says. */
export function listedCosts(costs: readonly BankReconFinding[], currency: string, review: readonly string[] = []) {
  const sum = costs.reduce((all, { bankLine }) => all + (bankLine?.debit ?? 0), 0);
  const head = `🚚 Gharama za lori, kwenye safari zao: **${costs.length}**, ${currency} ${formatWithCents(sum)}.`;
  return costs.length > 0 ? [[head, ...review].join('\n')] : [];
}

/** What such a list leaves out: lines that wait for their user, and what only the books have. */
export function listedLeft(draft: BankReconDraft, listed: readonly BankReconFinding[]): readonly string[] {
  const keys = new Set(listed.map(findingKey));
  const waiting = draft.findings.filter((finding) => finding.bankLine && !keys.has(findingKey(finding)));
  const texts = waiting.slice(0, LISTED).map((finding) => waitingText(finding, draft));
  const more = waiting.length > LISTED ? [`… na mengine ${waiting.length - LISTED}.`] : [];
  const unknown = draft.findings.filter(({ status }) => status === 'unmatched_system');
  const entries =
    unknown.length > MOST_UNKNOWN
      ? [`Mfumo una rekodi ${unknown.length} ambazo hazionekani kwenye statement ya benk.`]
      : unknown.map(({ note }) => `• ${note}`);
  return [
    ...(waiting.length > 0 ? [['Hazimo, zinakusubiri:', ...texts, ...more].join('\n')] : []),
    ...(entries.length > 0 ? [entries.join('\n')] : []),
  ];
}

export function formatProposal(postings: readonly Posting[], isCharges: boolean, account: OfAccount): string {
  const areNamed = postings.some(isNamed);
  const what = isCharges ? 'Bank charges za' : areNamed ? 'Malipo yaliyotajwa ya' : 'Deposits za wateja za';
  return `${listedPostings(postings, account, what)}\n\n${YES_TO_ALL}`;
}

export function proposalOf(postings: readonly Posting[], isCharges: boolean): Proposal {
  const areNamed = postings.some(isNamed);
  return { isCharges, lines: postings.map(({ finding }) => findingKey(finding)), ...(areNamed && { areNamed }) };
}

/** Of what the books lack by now, only what was summed up. */
export function asProposed(plan: PostingPlan, proposal?: Proposal): PostingPlan {
  if (!proposal) return plan;
  const postings = plan.postings.filter(({ finding }) => proposal.lines.includes(findingKey(finding)));
  return { ...plan, postings, manual: plan.manual + plan.postings.length - postings.length };
}
