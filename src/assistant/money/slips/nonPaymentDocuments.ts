/*
 * Sorts slips into those that still count as payments and those whose paper proves none, with a
 * Swahili explanation for each of the latter. Every slip goes through one chain of checks that
 * stops at the first match, so the order of the checks decides what the user hears. A match may be
 * overruled by the user's own words, but only where the check allows it. What is left over goes
 * back to the caller as payments, beside the message and the suggestions to open modules.
 */
import { formatMoneyWithCents } from '@/core/money/moneyText';
import type { ModuleId } from '@/core/navigation/moduleIds';
import { classifyDocumentText } from '@/records/documents/classifyDocument';
import { type DocumentKind, isTrailerDocument } from '@/records/documents/documentIntake';
import { findNonPaymentReason, type NonPaymentKind } from '@/records/documents/findNonPaymentReason';
import { extractSlipAmount } from '@/records/documents/slipAmounts';
import { isReversalOfSlip, isReversedSlip } from '@/records/documents/slipReversals';

import { canAccessModule, moduleTitle } from '../../actions/moduleAccess';
import type { Turn } from '../../turn/turn';
import type { SlipBatchItem } from './slipBatch';

type Slips = readonly SlipBatchItem[];

/** What a document is if it proves no payment, and what the user can do with it. */
interface NoPayment {
  readonly told: readonly string[];
  readonly moduleId?: ModuleId;
  /** It may have been paid all the same. The user's words decide. */
  readonly mayBePaid?: true;
}

/**
 * These outcomes carry no mayBePaid, so a slip that failed, came back or still waits is held out
 * even if the user says it was paid.
 */
const NOT_DONE: Readonly<Partial<Record<NonPaymentKind, readonly [payment: string, whatNext: string]>>> = {
  failed: ['yameshindikana, hakuna pesa iliyolipwa', 'Yakilipwa tena, pakia slip yake'],
  back: ['yamerudishwa, pesa haikumfikia mpokeaji', 'Yakilipwa tena, pakia slip yake'],
  waiting: ['bado hayajafanyika', 'Yakikamilika, pakia slip yake'],
};

const NO_RECEIPTS: Readonly<Partial<Record<NonPaymentKind, readonly [paper: string, whatNext: string]>>> = {
  offer: ['bei, order au makadirio tu, hakuna kilichonunuliwa wala kulipwa bado', 'Ikilipwa, pakia risiti yake'],
  demand: ['invoice ambayo bado haijalipwa, si risiti', 'Ikilipwa, pakia risiti yake'],
  identity: ['kitambulisho au leseni ya mtu, si risiti', 'Pakia risiti ya kilicholipwa'],
  statement: ['statement ya akaunti, si slip ya malipo mamoja', 'Ipakie kama "Bank statement" au "Supplier statement"'],
  credit: [
    'credit note: supplier anaturudishia pesa, hakuna tulicholipa',
    'Kuiweka kwenye salio lake andika "ongeza salio", jina lake na kiasi',
  ],
};

/**
 * Kinds that the truck and trailer branch must let through. Any kind missing here is told as a
 * vehicle's document, so a new money kind has to be added.
 */
const OF_MONEY: readonly DocumentKind[] = [
  'balance_transfer',
  'personal_expense',
  'invoice',
  'transaction_receipt',
  'uncertain',
];

const SHOWN_OF_PAPER = 80;

function factsOf({ rawText = '', beneficiary }: SlipBatchItem['hints']): string {
  // Several sums without a clear amount give none: 5,000 alone is shown, but 5,000 and 7,000 leave
  // the facts empty, and the payee is dropped with them.
  const { amount, amountsFound: [found, another] = [], currency } = extractSlipAmount(rawText);
  const money = amount ?? (another ? undefined : found);
  const payee = beneficiary ? ` kwa ${beneficiary}` : '';
  return money ? `, ${formatMoneyWithCents(money, currency)}${payee}` : '';
}

/**
 * Null means that nothing speaks against the slip, and it stays a payment.
 */
function noPaymentIn({ hints, from, into, closed, invoices = [] }: SlipBatchItem, isBack: boolean): NoPayment | null {
  if (from && into) {
    return {
      told: [`ni uhamisho kati ya akaunti za kampuni, kutoka ${from} kwenda ${into}`],
      moduleId: 'cash-transfers',
    };
  }
  // Transfers with both accounts have returned above, so this is about money for which no paying
  // account is known. Without an invoice the hint shows "…" in its place.
  if (into && into === closed) {
    const [invoice = '…'] = invoices;
    return {
      told: [
        `yametumwa kwenye akaunti ya ${into}, ambayo imefungwa: huenda pesa haijafika`,
        `Hakikisha na benki. Kama ilifika kwenye akaunti nyingine, andika "lipa invoice ${invoice}" na jina la akaunti hiyo`,
      ],
    };
  }
  const { rawText = '' } = hints;
  // A reversal found among the other slips outranks whatever this paper's own text says, and then
  // there is no line to quote.
  const { is, sourceLine = '' } = isBack ? { is: 'back' as const } : (findNonPaymentReason(rawText) ?? {});
  const quoted = sourceLine && `Imeandikwa "${sourceLine.slice(0, SHOWN_OF_PAPER)}"`;
  // A missing reason, or one that this table lacks, falls back to an empty list, so payment is
  // undefined and the checks go on.
  const [payment, next = ''] = (is && NOT_DONE[is]) ?? [];
  if (payment) return { told: [`malipo haya ${payment}`, quoted, next] };
  if (is === 'goods')
    return { told: ['ni hati ya mzigo, si risiti', quoted], moduleId: 'route-documents', mayBePaid: true };
  const paper = classifyDocumentText(rawText);
  if (!OF_MONEY.includes(paper.kind)) {
    const isTrailer = isTrailerDocument(paper);
    const whose = isTrailer ? 'trailer' : 'lori';
    const until = paper.expiryDate ? ` hadi ${paper.expiryDate}` : '';
    const told = `ni hati ya ${whose} (${paper.label}${until}), si risiti: haithibitishi malipo`;
    return { told: [told, quoted], moduleId: isTrailer ? 'trailer-documents' : 'truck-documents', mayBePaid: true };
  }
  // Comes last, so a paper classified as a vehicle's is told as that even where its text also
  // reads as an offer or a demand.
  const [kind, then = ''] = (is && NO_RECEIPTS[is]) ?? [];
  return kind ? { told: [`ni ${kind}`, quoted, then], mayBePaid: true } : null;
}

interface Told {
  readonly message: string;
  readonly suggestions: readonly string[];
  readonly payments: Slips;
}

/**
 * The user says that a document was paid which doesn't prove it: "imelipwa" (it has been paid), "tumelipa" (we have
 * paid).
 */
const SAYS_PAID = /\b(?!ha)\w*(?:me|li)(?:sha)?(?:wa|m|mu|ya|zi|i)?lip(?:a|wa|ia|iwa)\b|\b(?<!not |un)paid\b/i;

export function mentionsPaid(words: string): boolean {
  return SAYS_PAID.test(words);
}

/** Explains which documents prove no payment. They aren't recorded. */
export function explainNonPaymentDocuments(slips: Slips, { typedText, options }: Turn): Told {
  const all = slips.map(({ hints }) => hints);
  const found = slips.flatMap((slip) => {
    // Reversals are looked for among all slips of the batch, so a slip judged alone may come out
    // differently.
    const paper = noPaymentIn(slip, isReversedSlip(slip.hints, all));
    return paper && !(paper.mayBePaid && mentionsPaid(typedText)) ? { ...paper, slip } : [];
  });
  // A module shared by several papers is suggested once, in the order of the first paper that
  // needs it.
  const modules = [...new Set(found.flatMap(({ moduleId }) => moduleId ?? []))];
  const lineOf = ({ slip, told, moduleId }: (typeof found)[number]) => {
    const place = moduleId && `Inawekwa kwenye ${moduleTitle(moduleId)}`;
    // The message about a reversed payment may say less than the message about the payment itself.
    const payment = all.find((other) => isReversalOfSlip(slip.hints, other, all)) ?? slip.hints;
    // For transfers to the company's own account, only the amount is shown: the message names both accounts.
    const facts = factsOf(slip.into ? { rawText: payment.rawText } : payment);
    // Empty quotes and absent modules are filtered out here, which is why the checks may leave
    // blanks in what they tell.
    return `${slip.label}${facts}: ${[...told, place].filter(Boolean).join('. ')}.`;
  };
  return {
    message: found.map(lineOf).join('\n'),
    suggestions: modules
      .filter((moduleId) => canAccessModule(moduleId, options.role, options.showAllModules))
      .map((moduleId) => `Fungua ${moduleTitle(moduleId)}`),
    payments: slips.filter((slip) => !found.some((paper) => paper.slip === slip)),
  };
}
