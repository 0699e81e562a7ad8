import { normalizeAssistantText } from '@/records/matching/assistantText';

import { isAnyBalanceReportRequest } from '../../language/balanceReportRequest';
import { beginsWithCommand } from '../../language/commandWords';
import { createExactPhraseRegex, createPhraseRegex } from '../../language/phrases';
import { mentionsKnownSupplier } from '../../language/supplierLabels';
import type { DraftSlot } from '../../turn/draftSlots';
import {
  parseBareBalanceTransferDestination,
  parseBareSupplierToRoute,
  parseSupplierRoute,
} from '../transfer/transferStart';

/** What the money on a slip may have been for. */
export type SlipBatchAction =
  | 'invoice_payment'
  | 'personal_expense'
  | 'personal_revenue'
  | 'balance_transfer'
  | 'cash_withdraw'
  | 'supplier_topup'
  | 'monthly_expense';

export interface SlipFlow {
  readonly label: string;
  /** Words that open the conversation. */
  readonly opening: string;
  /** Replies that choose this purpose. */
  readonly phrases: RegExp;
  /** The draft that the slips are put into. */
  readonly slot: DraftSlot;
}

/** Replies are compared with the phrases in this order. */
export const slipFlows: Readonly<Record<SlipBatchAction, SlipFlow>> = {
  invoice_payment: {
    label: 'Malipo ya invoice',
    opening: 'lipa invoice',
    phrases: createPhraseRegex('malipo ya invoice, malipo ya ankara, lipa invoice, lipa ankara, invoice payment'),
    slot: 'invoicePaymentDraft',
  },
  personal_expense: {
    label: 'Personal expense',
    opening: 'personal expense',
    phrases: createPhraseRegex(
      'personal expense, personal expenses, personal gharama, gharama ya mmiliki, toa kutoka supplier',
    ),
    slot: 'personalFinanceDraft',
  },
  personal_revenue: {
    label: 'Personal revenue',
    opening: 'personal revenue',
    phrases: createPhraseRegex(
      'personal revenue, personal revenues, personal mapato, mapato ya mmiliki, revenue, revenues, mapato',
    ),
    slot: 'personalFinanceDraft',
  },
  balance_transfer: {
    label: 'Balance transfer',
    opening: 'balance transfer',
    phrases: createPhraseRegex('balance transfer, hamisha salio, transfer kutoka'),
    slot: 'balanceTransferDraft',
  },
  cash_withdraw: {
    label: 'Cash withdraw',
    opening: 'toa benk',
    phrases: createPhraseRegex('cash withdraw, cash withdrawal, toa benk, bank withdraw'),
    slot: 'cashWithdrawDraft',
  },
  supplier_topup: {
    label: 'Supplier topup',
    opening: 'supplier topup',
    phrases: createPhraseRegex('supplier topup, ongeza supplier, topup supplier'),
    slot: 'supplierTopupDraft',
  },
  monthly_expense: {
    label: 'Monthly expense',
    opening: 'monthly expense',
    phrases: createPhraseRegex('monthly expense, indirect expense, gharama ya mwezi'),
    slot: 'monthlyExpenseDraft',
  },
};

function isAction(name: string): name is SlipBatchAction {
  return name in slipFlows;
}

export const SLIP_ACTIONS: readonly SlipBatchAction[] = Object.keys(slipFlows).filter(isAction);

const ONE_WORD: readonly (readonly [RegExp, SlipBatchAction])[] = [
  [createExactPhraseRegex('expense'), 'personal_expense'],
  [createExactPhraseRegex('transfer'), 'balance_transfer'],
  [createExactPhraseRegex('monthly'), 'monthly_expense'],
];
/** Enough only while slips are waiting: "hii ni topup ya Gurudumu" (this is a top-up for Gurudumu). */
const LOOSELY: readonly (readonly [RegExp, SlipBatchAction])[] = [
  [
    createPhraseRegex(
      'topup, top up, top-up, salio lao, salio lake, balance yao, balance yake, their balance, their account',
    ),
    'supplier_topup',
  ],
  [createPhraseRegex('withdraw, withdrawal, withdrawn'), 'cash_withdraw'],
  [createPhraseRegex('monthly, kila mwezi'), 'monthly_expense'],
];
const OTHER_WORK = [
  /\b(?:post|weka|apost|tupost)\b.{0,32}\b(?:invoice|ankara)\b/i,
  /\b(?:invoice|ankara|hizi|those|these)\b.{0,32}\b(?:post|weka|zisizokuwa)\b/i,
  /\b(?:safisha\s+duplicate|linganisha\s+benk|linganisha\s+tena|ilinganisha\s+salio|bank\s+reconcil\w*)\b/i,
];
/**
 * These words tell what the slip is for, so the text before "to" names no supplier: "please add this to the Kasumbalesa
 * desk float".
 */
const SAYS_WHAT =
  /\b(?:this|these|it|hii|hizi|hiyo|advance|deposit|prepayment|add|put|record|weka|pls|please|naomba)\b/i;
const FOR_OWNER = /\b(?:truck owner|mmiliki)\s+\S/i;

/** The purpose that names alone suggest: two suppliers, a well-known supplier, or somebody who is called an owner. */
export function inferSlipUploadFromText(text: string): SlipBatchAction | null {
  if (OTHER_WORK.some((words) => words.test(text)) || isAnyBalanceReportRequest(text)) return null;
  const isRequest = beginsWithCommand(text);
  const { from, to } = isRequest ? parseSupplierRoute(text) : parseBareSupplierToRoute(text);
  if (from && to && !SAYS_WHAT.test(from)) return 'balance_transfer';
  if (isRequest) return null;
  if (FOR_OWNER.test(text)) return 'personal_expense';
  return mentionsKnownSupplier(text) && parseBareBalanceTransferDestination(text) ? 'balance_transfer' : null;
}

export function readInformalSlipAction(words: string): SlipBatchAction | null {
  return LOOSELY.find(([said]) => said.test(words))?.[1] ?? null;
}

/** Whether a text contains one of the phrases that choose a purpose for slips. */
export function mentionsSlipPurpose(words: string): boolean {
  return SLIP_ACTIONS.some((action) => slipFlows[action].phrases.test(words)) || readInformalSlipAction(words) !== null;
}

const CORRECTS = /^(?:(?:hapana|no|la|samahani|sorry)\b[\s,.]*)?(?:(?:hii )?(?:ni|iwe|it's|it is)\s+)?/i;

/**
 * Reads a corrected purpose: "hapana, ni cash withdraw" (no, it's a cash withdrawal). Null unless the text begins with
 * one.
 */
export function readCorrectedPurpose(
  words: string,
): { readonly action: SlipBatchAction; readonly reply: string } | null {
  const reply = words.trim().replace(CORRECTS, '');
  const flows = SLIP_ACTIONS.map((action) => [slipFlows[action].phrases, action] as const);
  const action = [...flows, ...LOOSELY].find(([said]) => reply.search(said) === 0)?.[1];
  return action ? { action, reply } : null;
}

const wholeReply = (words: string) => normalizeAssistantText(words).replace(/[.!?]+$/, '');

/** The rest of a reply, without the words that choose the purpose. */
export function removeSlipPurpose(words: string, action: SlipBatchAction): string {
  const isAlone = ONE_WORD.some(([word]) => word.test(wholeReply(words)));
  const [loosely] = LOOSELY.find((entry) => entry[1] === action) ?? [];
  const named = [slipFlows[action].phrases, loosely].find((said) => said?.test(words));
  return isAlone ? '' : words.replace(named ?? '', ' ');
}

export function parseSlipBatchAction(words: string): SlipBatchAction | null {
  const said = wholeReply(words);
  const alone = ONE_WORD.find(([word]) => word.test(said))?.[1];
  return alone ?? SLIP_ACTIONS.find((action) => slipFlows[action].phrases.test(said)) ?? inferSlipUploadFromText(words);
}
