import { businessDay } from '@/core/time/businessTime';
import type { NameKind } from '@/records/matching/mentions';
import { COST_TYPES } from '../../../answers/records/expenses';
import { bankDetails, bankFile } from '../../askedFiles';
import type { AssistantAction } from '../../assistantAction';
import type { Meaning } from '../../meanings';
import { type AnswerFrame, type AskedFor, isSent, ofList, saysAny, tell, tellOrSend, WHOM } from '../answerFrame';

const COSTS = COST_TYPES.filter((type) => type !== 'atBorder');
const MOVED = 'banks money movements payments expenses';
const GOT: readonly Meaning[] = ['received', 'paid', 'payments', 'expenses'];
const isOf = ({ names }: AskedFor, ...kinds: readonly NameKind[]) => names.some(({ kind }) => kinds.includes(kind));

/** Lists money that was paid out, as in "payments to Rusumo Border". */
function leftUs(asked: AskedFor): AssistantAction | null {
  return tellOrSend('moves')({ ...asked, says: [...asked.says.filter((said) => !GOT.includes(said)), 'paidOut'] });
}

function ofMoves(asked: AskedFor): AssistantAction | null {
  const isOfBank = isOf(asked, 'bank');
  if (isOfBank && saysAny(asked, 'expenses')) return leftUs(asked);
  // "How much came into Collections?" asks for money received.
  const says = asked.says.map((said) => (said === 'income' ? 'received' : said));
  // "Payments today" asks what has to be paid.
  const isOfToday = asked.period?.from === businessDay();
  const isOfPayments = asked.says.every((said) => ['payments', 'which', 'count', 'amount'].includes(said));
  if (isOfPayments && !isOfBank && !asked.currency && (isOfToday || !asked.period)) return null;
  return tellOrSend('moves')({ ...asked, says });
}

/** Bank balances. "Banks" alone opens the module, and statements are files. */
function inBanks(asked: AskedFor): AssistantAction | null {
  const isBare = asked.says.every((said) => said === 'banks') && asked.names.length === 0 && !asked.limit;
  return isSent(asked) || saysAny(asked, 'report') || isBare ? null : tell('banks')(asked);
}

const ofBankDays = (called: Partial<AnswerFrame>): AnswerFrame => ({
  heeds: 'banks money balance compare most least or',
  names: ['bank', 'company'],
  ofDays: true,
  inDollars: true,
  tellsAll: true,
  answer: (asked) => (asked.period ? tell('bankDays')(asked) : null),
  ...called,
});

/** Bank balances and movements, costs and income. */
export const MONEY_FRAMES: readonly AnswerFrame[] = [
  ofList('banks', {
    nouns: 'banks, cash, selcom, money where',
    verbs: 'balance, money',
    calledBy: ['bank'],
    heeds: 'money balance cash where pay',
    tells: `office ${WHOM}`,
    answer: inBanks,
  }),
  // "Account number of operations"
  ofList('banks', { nouns: 'contact', heeds: 'banks', names: ['bank'], about: 'name', answer: tell('banks') }),
  ofBankDays({ nouns: 'balance' }),
  // "How much was in Operations on the 1st?"
  ofBankDays({ verbs: 'count, amount', about: 'name' }),
  {
    nouns: 'file',
    heeds: 'report statement balance mail whatsapp',
    names: ['bank'],
    about: 'name',
    inDollars: true,
    answer: bankFile,
  },
  {
    nouns: 'details',
    heeds: 'banks mail whatsapp file',
    names: ['bank'],
    about: 'name',
    inDollars: true,
    answer: bankDetails,
  },
  ofList('moves', {
    nouns:
      'paidOut owners, movements, withdrawals, fees, topUps, payments orders, banks received, banks wentOut, banks transfers, received wentOut',
    verbs: 'received, wentOut, paidOut, transfers, payments, statement, expenses, income',
    heeds: `${MOVED} comingFrom goingTo statement orders made`,
    tells: `where when ${WHOM}`,
    names: ['bank'],
    answer: ofMoves,
  }),
  // "Bank payments that aren't confirmed"
  ofList('moves', {
    nouns: ['waiting', 'unapproved']
      .flatMap((state) => ['banks', 'withdrawals', 'movements'].map((what) => `${what} ${state}`))
      .join(', '),
    heeds: MOVED,
    names: ['bank'],
  }),
  // What a supplier has received is what the company paid.
  ofList('moves', {
    verbs: 'paidOut, paid, payments, received, wentOut',
    heeds: 'payments orders',
    names: ['supplier', 'bank'],
    about: 'name',
    answer: (asked) => (isOf(asked, 'supplier') || saysAny(asked, 'paidOut', 'paid') ? leftUs(asked) : null),
  }),
  ofList('supplierFunds', {
    nouns: 'suppliers balance, suppliers money',
    heeds: 'balance debt',
    tells: 'owed owing money where',
  }),
  ofList('supplierTransfers', {
    nouns: 'transfers',
    heeds: 'money balance suppliers payments goingTo comingFrom received',
    // "Between suppliers" only says what kind of transfer it is.
    answer: (asked) =>
      tellOrSend('supplierTransfers')({ ...asked, says: asked.says.filter((said) => said !== 'suppliers') }),
  }),
  // "Bei ya diesel Makambako" (price of diesel in Makambako) asks about the supplier there.
  ofList('expenses', {
    nouns: COSTS.join(', '),
    heeds: 'expenses paidOut trips where goingTo comingFrom',
    tells: `money took received underWay ${WHOM}`,
    names: ['company', 'supplier', 'owner', 'driver'],
  }),
  ofList('expenses', {
    nouns: ['expenses', ...COSTS, 'atBorder paidOut', 'atBorder amount'].join(', '),
    heeds: 'expenses paidOut trips where goingTo comingFrom',
    tells: `returning underWay arrived money made took received monthly ${WHOM}`,
  }),
  ofList('monthlyExpenses', {
    nouns: 'monthly, insurance unpaid, insurance owing, insurance debt, insurance paidOut, insurance amount',
    heeds: 'expenses trucks paidOut',
    tells: `owed balance money payments ${WHOM}`,
  }),
  ofList('personalExpenses', {
    nouns: 'personal, took money',
    verbs: 'took',
    heeds: 'expenses took paidOut money',
    answer: (asked) =>
      saysAny(asked, 'personal') || isOf(asked, 'owner') ? tellOrSend('personalExpenses')(asked) : null,
  }),
  ofList('result', {
    nouns: 'profit, loss, income expenses, invoices expenses',
    heeds: 'profit loss income expenses invoices or goingTo comingFrom',
    tells: `made trips ${WHOM}`,
  }),
];
