import { COST_TYPES, isPriceThere } from '@/assistant/answers/records/costs-invoices/expenses';
import { businessDay } from '@/core/time/businessTime';
import type { NameKind } from '@/records/matching/mentions';
import { isToday } from '../../../answers/reading/days';
import type { AssistantAction } from '../../assistantAction';
import type { Meaning } from '../../meanings';
import {
  type AnswerFrame,
  type AskedFor,
  company,
  isSent,
  ofList,
  saysAny,
  tell,
  tellOrSend,
  WHOM,
} from '../answerFrame';
import { bankDetails, bankFile } from './askedFiles';
import { isInsuranceOfMonth } from './fleetFrames';

const COSTS = COST_TYPES.filter((type) => type !== 'atBorder');
const MOVED = 'banks money movements payments expenses';
const GOT: readonly Meaning[] = ['received', 'paid', 'payments', 'expenses'];
const OF_DEBTS: readonly Meaning[] = ['debt', 'owing', 'received', 'payments', 'paidOut'];
const isOf = ({ names }: AskedFor, ...kinds: readonly NameKind[]) => names.some(({ kind }) => kinds.includes(kind));

/** "Malipo ya Rusumo Border" went out, and so did the costs that an account has paid. */
function leftUs(asked: AskedFor): AssistantAction | null {
  return tellOrSend('moves')({ ...asked, says: [...asked.says.filter((said) => !GOT.includes(said)), 'paidOut'] });
}

function ofMoves(asked: AskedFor): AssistantAction | null {
  // "Mapato ya T 321 DVG" are its invoices: no bank line tells them.
  if (asked.plate && saysAny(asked, 'income')) return null;
  const isOfBank = isOf(asked, 'bank');
  if (isOfBank && saysAny(asked, 'expenses')) return leftUs(asked);
  // "Collections imeingiza ngapi?"
  const [account, another] = asked.names.filter(({ kind }) => kind === 'bank');
  // "How much went to petty cash Tunduma?" came in there.
  const isInto = account?.side === 'to' && !another;
  // "Tumepokea ngapi na tumetumia ngapi?" asks for both ways.
  const isOfBoth = saysAny(asked, 'received', 'income') && saysAny(asked, 'expenses');
  const says = asked.says.map((said) => {
    if (isOfBoth && said === 'expenses') return 'wentOut';
    return said === 'income' || (isInto && said === 'paidOut') ? 'received' : said;
  });
  // "Malipo leo" asks what there is to be paid.
  const isOfToday = asked.period?.from === businessDay();
  const isOfPayments = asked.says.every((said) => ['payments', 'which', 'count', 'amount'].includes(said));
  if (isOfPayments && !isOfBank && !asked.currency && (isOfToday || !asked.period)) return null;
  return tellOrSend('moves')({ ...asked, says });
}

const isOfAllBalances = (asked: AskedFor) => asked.names.length === 0 && saysAny(asked, 'balance');

/** "Benki" alone opens them, and the statement of one is a file of its own. */
function inBanks(asked: AskedFor): AssistantAction | null {
  const isOfAll = isOfAllBalances(asked) && !saysAny(asked, 'report');
  if (isSent(asked) && isOfAll) return tellOrSend('banks')(asked);
  const isBare =
    asked.says.every((said) => said === 'banks') && asked.names.length === 0 && !asked.limit && !asked.currency;
  // "Ripoti ya salio la akaunti zote"
  const isReport = saysAny(asked, 'report') && !isOfAllBalances(asked);
  return isSent(asked) || isReport || isBare ? null : tell('banks')(asked);
}

const ofBankDays = (called: Partial<AnswerFrame>): AnswerFrame => ({
  heeds: 'banks money balance selcom compare most least or',
  names: ['bank', 'company'],
  ofDays: true,
  inDollars: true,
  tellsAll: true,
  answer: (asked) => (asked.period ? tell('bankDays')(asked) : null),
  ...called,
});

/** "Bima ngapi?" are papers, "bima za magari wiki iliyopita ngapi?" what was paid for them then. */
const countsPapers = (asked: AskedFor) =>
  !asked.plate &&
  saysAny(asked, 'count') &&
  saysAny(asked, 'insurance') &&
  !saysAny(asked, 'expenses', 'monthly', 'paid', 'unpaid', 'owing', 'debt', 'paidOut') &&
  !(asked.period && asked.period.to < businessDay());

/** What lies in the accounts, what moved, and what the company spent and earned. */
export const MONEY_FRAMES: readonly AnswerFrame[] = [
  ofList('banks', {
    nouns: 'banks, cash, selcom, money where',
    verbs: 'balance, money',
    calledBy: ['bank'],
    names: ['bank', 'company'],
    heeds: 'money balance cash where pay',
    tells: `office ${WHOM}`,
    answer: inBanks,
  }),
  // "Tuna akaunti Arusha?": by its branch
  ofList('banks', { nouns: 'banks', heeds: 'money balance where', names: ['place'], about: 'name' }),
  // "Namba ya akaunti ya operations"
  ofList('banks', { nouns: 'contact', heeds: 'banks', names: ['bank'], about: 'name', answer: tell('banks') }),
  // "Mteja anataka kulipa dola, nimpe akaunti namba ngapi?"
  ofList('banks', { nouns: 'contact banks', heeds: 'pay customers count received', names: [], answer: tell('banks') }),
  ofBankDays({ nouns: 'balance' }),
  // "Operations ilikuwa na ngapi tarehe 1?"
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
    heeds: `${MOVED} comingFrom goingTo statement orders made where`,
    tells: `when ${WHOM}`,
    names: ['bank'],
    answer: ofMoves,
  }),
  // "Posho zilizotoka petty cash ya Tunduma": what an account has paid for
  ofList('moves', { nouns: COSTS.join(', '), heeds: MOVED, names: ['bank'], about: 'name', answer: leftUs }),
  // "Taarifa ya akaunti ya operations ya Septemba", "PDF ya petty cash kuanzia tarehe 20": what moved there
  ofList('moves', {
    nouns: 'report, file',
    heeds: MOVED,
    names: ['bank'],
    about: 'name',
    answer: (asked) => (asked.period ? tellOrSend('moves')(asked) : null),
  }),
  // "Malipo ya benki ambayo hayajathibitishwa"
  ofList('moves', {
    nouns: ['waiting', 'unapproved', 'standing']
      .flatMap((state) => ['banks', 'withdrawals', 'movements'].map((what) => `${what} ${state}`))
      .join(', '),
    heeds: MOVED,
    names: ['bank'],
  }),
  // What a supplier has got is what the company paid.
  ofList('moves', {
    nouns: 'payments orders',
    verbs: 'paidOut, paid, payments, received, wentOut, topUps',
    heeds: 'payments orders',
    names: ['supplier', 'bank'],
    about: 'name',
    answer(asked) {
      // "Topup Mkuki" orders one.
      if (!asked.period && asked.says.every((said) => said === 'topUps')) return null;
      // "Weighbridge za oktoba zimelipwa?" asks how its costs stand.
      if (isOf(asked, 'supplier') && asked.period && asked.says.every((said) => said === 'paid'))
        return tell('expenses')({ ...asked, says: [] });
      return isOf(asked, 'supplier') || saysAny(asked, 'paidOut', 'paid', 'topUps') ? leftUs(asked) : null;
    },
  }),
  ofList('supplierFunds', {
    nouns: 'suppliers balance, suppliers money',
    heeds: 'balance',
    tells: 'money where',
  }),
  // "Dollars we are holding with the border agents", "supplier accounts below 5m": what lies there is meant.
  ofList('supplierFunds', {
    nouns: 'suppliers amount, suppliers count, suppliers banks',
    verbs: 'suppliers',
    heeds: 'balance',
    tells: 'money',
    answer: (asked) => (asked.limit || asked.currency === 'USD' ? tellOrSend('supplierFunds')(asked) : null),
  }),
  ofList('supplierTransfers', {
    nouns: 'transfers, transfers suppliers',
    heeds: 'money balance suppliers payments goingTo comingFrom received',
    // "Kati ya suppliers" says only what kind they are.
    answer: (asked) =>
      tellOrSend('supplierTransfers')({ ...asked, says: asked.says.filter((said) => said !== 'suppliers') }),
  }),
  // "How much went from Mizani to Ulinzi?"
  ofList('supplierTransfers', {
    nouns: 'amount, count, which',
    heeds: 'money',
    names: ['supplier'],
    about: 'name',
    answer: (asked) =>
      ['from', 'to'].every((side) => asked.names.some((name) => name.side === side))
        ? tell('supplierTransfers')(asked)
        : null,
  }),
  // "Bei ya diesel Makambako" is that of whoever sells it there.
  ofList('expenses', {
    nouns: COSTS.join(', '),
    heeds: 'expenses paidOut trips where goingTo comingFrom',
    tells: `money took received underWay ${WHOM}`,
    names: ['company', 'supplier', 'owner', 'driver'],
  }),
  ofList('expenses', {
    nouns: ['expenses', 'overpaid', ...COSTS, 'atBorder paidOut', 'atBorder amount', 'atBorder owing'].join(', '),
    // "Gharama kubwa ya wiki iliyopita ilikuwa ya nini?"
    heeds: 'expenses paidOut trips where goingTo comingFrom details',
    tells: `returning underWay arrived money made took received monthly ${WHOM}`,
    // "Bei ya diesel Zambia": what was paid on the way there is no price of that place.
    // A customer's debts and payments are no costs of his trips, nor are "trucks at border, total debt of customers".
    answer: (asked) =>
      (isPriceThere(asked) && isOf(asked, 'place')) ||
      (isOf(asked, 'customer') && saysAny(asked, ...OF_DEBTS)) ||
      (saysAny(asked, 'customers') && saysAny(asked, 'debt', 'owed'))
        ? null
        : tellOrSend('expenses')(asked),
  }),
  // "Matumizi aliyoingiza Halima"
  ofList('enteredExpenses', { nouns: 'expenses', tells: 'money made paidOut', names: ['employee'], about: 'name' }),
  // "Ulinzi bado tunawadai ngapi za safari?", "Bima Salama tunadaiwa gari zipi?"
  ofList('expenses', {
    nouns: 'trips owing, trips unpaid, trips debt, trucks owing, trucks unpaid, trucks debt',
    heeds: 'expenses',
    tells: 'money',
    names: ['supplier'],
    about: 'name',
  }),
  // "Nuru Isaka unpaid za September"
  ofList('expenses', {
    verbs: 'unpaid, owing, debt',
    tells: 'money',
    names: ['supplier'],
    about: 'name',
    answer: (asked) => (asked.period ? tellOrSend('expenses')(asked) : null),
  }),
  // "Deni la T 103 DQC kwa Nuru", "T 632 DFU ina weighbridge haijalipwa?"
  ofList('expenses', {
    nouns: 'owing, debt, unpaid, owed',
    tells: 'money invoices details',
    names: ['supplier'],
    about: 'plate',
  }),
  // "What did we pay for trip 1290?"
  ofList('expenses', { nouns: 'trips paidOut', heeds: 'money', about: 'number' }),
  ofList('monthlyExpenses', {
    nouns:
      'monthly, serviced, weighed, insurance expenses, insurance count, insurance paid, insurance unpaid, insurance owing, insurance debt, insurance paidOut, insurance amount',
    heeds: 'expenses trucks horses paidOut',
    tells: `owed balance money payments made ${WHOM}`,
    answer: (asked) => (countsPapers(asked) ? null : tellOrSend('monthlyExpenses')(asked)),
  }),
  ofList('monthlyExpenses', {
    nouns: 'insurance',
    about: 'plate',
    answer: (asked) => (isInsuranceOfMonth(asked) ? tellOrSend('monthlyExpenses')(asked) : null),
  }),
  ofList('personalExpenses', {
    nouns: 'personal, took money',
    verbs: 'took',
    heeds: 'expenses took paidOut money',
    // "Matumizi yake yalifika wapi?"
    tells: 'arrived where',
    answer: (asked) =>
      saysAny(asked, 'personal', 'owners') || isOf(asked, 'owner') ? tellOrSend('personalExpenses')(asked) : null,
  }),
  // "Summary of this month", without a name; today has one of its own.
  ofList('result', {
    nouns: 'report',
    names: [],
    ofTruck: false,
    answer(asked) {
      if (!asked.period || isSent(asked)) return null;
      return isToday(asked.period)
        ? company('daily_summary')
        : tell('result')({ ...asked, says: ['income', 'expenses'] });
    },
  }),
  ofList('result', {
    nouns: 'profit, loss, income expenses, invoices expenses, trucks made money',
    heeds: 'profit loss income expenses invoices or goingTo comingFrom',
    tells: `made trips ${WHOM}`,
  }),
];
