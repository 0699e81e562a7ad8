import { businessDay } from '@/core/time/businessTime';
import type { NameKind } from '@/records/matching/mentions';
import { COST_TYPES } from '../../../answers/records/expenses';
import type { AssistantAction } from '../../assistantAction';
import type { Meaning } from '../../meanings';
import { bankDetails, buildBankFileAction } from '../../requestedFiles';
import {
  type AnswerFrame,
  buildListFrame,
  COMMON_ROW_DETAILS,
  createAnswerOrFileBuilder,
  createRecordsActionBuilder,
  hasAnyMeaning,
  isDeliveryRequest,
  type RequestedAnswer,
} from '../answerFrame';

const COSTS = COST_TYPES.filter((type) => type !== 'atBorder');
const MOVED = 'banks money movements payments expenses';
const GOT: readonly Meaning[] = ['received', 'paid', 'payments', 'expenses'];
const isOf = ({ names }: RequestedAnswer, ...kinds: readonly NameKind[]) =>
  names.some(({ kind }) => kinds.includes(kind));

/** Lists money that was paid out, as in "payments to Rusumo Border". */
function leftUs(asked: RequestedAnswer): AssistantAction | null {
  return createAnswerOrFileBuilder('moves')({
    ...asked,
    says: [...asked.says.filter((said) => !GOT.includes(said)), 'paidOut'],
  });
}

function ofMoves(asked: RequestedAnswer): AssistantAction | null {
  const isOfBank = isOf(asked, 'bank');
  if (isOfBank && hasAnyMeaning(asked, 'expenses')) return leftUs(asked);
  // "How much came into Collections?" asks for money received.
  const says = asked.says.map((said) => (said === 'income' ? 'received' : said));
  // "Payments today" asks what has to be paid.
  const isOfToday = asked.period?.from === businessDay();
  const isOfPayments = asked.says.every((said) => ['payments', 'which', 'count', 'amount'].includes(said));
  if (isOfPayments && !isOfBank && !asked.currency && (isOfToday || !asked.period)) return null;
  return createAnswerOrFileBuilder('moves')({ ...asked, says });
}

/** Bank balances. "Banks" alone opens the module, and statements are files. */
function inBanks(asked: RequestedAnswer): AssistantAction | null {
  const isBare = asked.says.every((said) => said === 'banks') && asked.names.length === 0 && !asked.limit;
  return isDeliveryRequest(asked) || hasAnyMeaning(asked, 'report') || isBare
    ? null
    : createRecordsActionBuilder('banks')(asked);
}

const ofBankDays = (called: Partial<AnswerFrame>): AnswerFrame => ({
  heeds: 'banks money balance compare most least or',
  names: ['bank', 'company'],
  ofDays: true,
  inDollars: true,
  tellsAll: true,
  answer: (asked) => (asked.period ? createRecordsActionBuilder('bankDays')(asked) : null),
  ...called,
});

/** Bank balances and movements, costs and income. */
export const MONEY_FRAMES: readonly AnswerFrame[] = [
  buildListFrame('banks', {
    nouns: 'banks, cash, selcom, money where',
    verbs: 'balance, money',
    calledBy: ['bank'],
    heeds: 'money balance cash where pay',
    tells: `office ${COMMON_ROW_DETAILS}`,
    answer: inBanks,
  }),
  // "Account number of operations"
  buildListFrame('banks', {
    nouns: 'contact',
    heeds: 'banks',
    names: ['bank'],
    about: 'name',
    answer: createRecordsActionBuilder('banks'),
  }),
  ofBankDays({ nouns: 'balance' }),
  // "How much was in Operations on the 1st?"
  ofBankDays({ verbs: 'count, amount', about: 'name' }),
  {
    nouns: 'file',
    heeds: 'report statement balance mail whatsapp',
    names: ['bank'],
    about: 'name',
    inDollars: true,
    answer: buildBankFileAction,
  },
  {
    nouns: 'details',
    heeds: 'banks mail whatsapp file',
    names: ['bank'],
    about: 'name',
    inDollars: true,
    answer: bankDetails,
  },
  buildListFrame('moves', {
    nouns:
      'paidOut owners, movements, withdrawals, fees, topUps, payments orders, banks received, banks wentOut, banks transfers, received wentOut',
    verbs: 'received, wentOut, paidOut, transfers, payments, statement, expenses, income',
    heeds: `${MOVED} comingFrom goingTo statement orders made`,
    tells: `where when ${COMMON_ROW_DETAILS}`,
    names: ['bank'],
    answer: ofMoves,
  }),
  // "Bank payments that aren't confirmed"
  buildListFrame('moves', {
    nouns: ['waiting', 'unapproved']
      .flatMap((state) => ['banks', 'withdrawals', 'movements'].map((what) => `${what} ${state}`))
      .join(', '),
    heeds: MOVED,
    names: ['bank'],
  }),
  // What a supplier has received is what the company paid.
  buildListFrame('moves', {
    verbs: 'paidOut, paid, payments, received, wentOut',
    heeds: 'payments orders',
    names: ['supplier', 'bank'],
    about: 'name',
    answer: (asked) => (isOf(asked, 'supplier') || hasAnyMeaning(asked, 'paidOut', 'paid') ? leftUs(asked) : null),
  }),
  buildListFrame('supplierFunds', {
    nouns: 'suppliers balance, suppliers money',
    heeds: 'balance debt',
    tells: 'owed owing money where',
  }),
  buildListFrame('supplierTransfers', {
    nouns: 'transfers',
    heeds: 'money balance suppliers payments goingTo comingFrom received',
    // "Between suppliers" only says what kind of transfer it is.
    answer: (asked) =>
      createAnswerOrFileBuilder('supplierTransfers')({
        ...asked,
        says: asked.says.filter((said) => said !== 'suppliers'),
      }),
  }),
  // "Bei ya diesel Makambako" (price of diesel in Makambako) asks about the supplier there.
  buildListFrame('expenses', {
    nouns: COSTS.join(', '),
    heeds: 'expenses paidOut trips where goingTo comingFrom',
    tells: `money took received underWay ${COMMON_ROW_DETAILS}`,
    names: ['company', 'supplier', 'owner', 'driver'],
  }),
  buildListFrame('expenses', {
    nouns: ['expenses', ...COSTS, 'atBorder paidOut', 'atBorder amount'].join(', '),
    heeds: 'expenses paidOut trips where goingTo comingFrom',
    tells: `returning underWay arrived money made took received monthly ${COMMON_ROW_DETAILS}`,
  }),
  buildListFrame('monthlyExpenses', {
    nouns: 'monthly, insurance unpaid, insurance owing, insurance debt, insurance paidOut, insurance amount',
    heeds: 'expenses trucks paidOut',
    tells: `owed balance money payments ${COMMON_ROW_DETAILS}`,
  }),
  buildListFrame('personalExpenses', {
    nouns: 'personal, took money',
    verbs: 'took',
    heeds: 'expenses took paidOut money',
    answer: (asked) =>
      hasAnyMeaning(asked, 'personal') || isOf(asked, 'owner')
        ? createAnswerOrFileBuilder('personalExpenses')(asked)
        : null,
  }),
  buildListFrame('result', {
    nouns: 'profit, loss, income expenses, invoices expenses',
    heeds: 'profit loss income expenses invoices or goingTo comingFrom',
    tells: `made trips ${COMMON_ROW_DETAILS}`,
  }),
];
