import type { NameKind } from '@/records/matching/mentions';
import { firstNameIn, invoiceFile, invoiceMail } from '../../askedFiles';
import type { AssistantAction } from '../../assistantAction';
import type { Meaning } from '../../meanings';
import {
  ANYBODY,
  type AnswerFrame,
  type AskedFor,
  brief,
  company,
  isSent,
  ofList,
  SENT,
  saysAny,
  tell,
  tellOrSend,
  WHOM,
} from '../answerFrame';

const DEBTS = 'debt balance orders unpaid money payments repair most howLong longest when';
/** Invoice numbers begin with letters, which people leave out before a 0. Trip numbers have only digits. */
const LETTERED = /^[a-z0]/i;
/** The export of invoices supports only these words. */
const IN_FILE: readonly Meaning[] = ['invoices', 'statement', 'unpaid', 'paid', 'owed', 'debt', 'customers', ...SENT];

function isPlainFile({ says, names, limit, currency, first, search, plate, number, periods }: AskedFor): boolean {
  const isChosen = [limit, currency, first, search, plate, number, periods].some((each) => each !== undefined);
  return !isChosen && says.every((said) => IN_FILE.includes(said)) && (says.includes('invoices') || names.length > 0);
}

function ofInvoices(asked: AskedFor): AssistantAction | null {
  const { says, names, number } = asked;
  // "What do they still owe, and when did they last pay?" asks for more than the last invoice.
  if ((['owed', 'when', 'last'] as const).every((word) => saysAny(asked, word))) return null;
  if (number && !LETTERED.test(number) && !saysAny(asked, 'invoices')) return null;
  if (isSent(asked) && isPlainFile(asked))
    return saysAny(asked, 'mail') && !saysAny(asked, 'whatsapp', 'file') ? invoiceMail(asked) : invoiceFile(asked);
  if (saysAny(asked, 'statement')) return ofStatement(asked);
  // "Twiga's balance" asks for its unpaid invoices.
  const isOfCustomer = names.some(({ kind }) => kind === 'customer');
  const isOpen = isOfCustomer && !saysAny(asked, 'invoices', 'paid', 'income') && saysAny(asked, 'longest', 'balance');
  return tellOrSend('invoices')(isOpen ? { ...asked, says: [...new Set([...says, 'unpaid' as const])] } : asked);
}

/** A statement for some days is a list of invoices. Without days, another stage opens it. */
function ofStatement(asked: AskedFor): AssistantAction | null {
  return asked.period && asked.names.length > 0 ? tellOrSend('invoices')({ ...asked, says: ['invoices'] }) : null;
}

/** Payments from customers. A bank account also receives other money, so questions about one get another answer. */
function ofCustomers(asked: AskedFor): AssistantAction | null {
  const isOf = (kind: NameKind) => asked.names.some((name) => name.kind === kind);
  // "Payments today" asks what has to be paid.
  if (asked.names.length === 0 && asked.says.every((said) => said === 'payments' || said === 'paid')) return null;
  return isOf('bank') && !isOf('customer') ? null : tellOrSend('received')(asked);
}

function aboutNumber(asked: AskedFor): AssistantAction | null {
  const { number = '' } = asked;
  if (/^so\b/i.test(number)) return tell('orders')(asked);
  if (/^pr\b/i.test(number)) return tell('payRequests')(asked);
  if (/^brk\b/i.test(number)) return tell('breakdowns')(asked);
  // "Its invoice?" after a trip asks for the invoice of that trip.
  if (!LETTERED.test(number)) return saysAny(asked, 'invoices') ? tellOrSend('invoices')(asked) : null;
  if (saysAny(asked, 'banks')) return tellOrSend('received')(asked);
  if (saysAny(asked, 'trips')) return tellOrSend('invoices')(asked);
  if (!saysAny(asked, ...SENT)) return tell('invoice')(asked);
  return { kind: 'navigate_module', moduleId: 'invoices', searchQuery: number, hint: 'bare_module_name' };
}

/** What the company owes a supplier or truck owner, or a customer owes the company. */
function debtsOf(asked: AskedFor): AssistantAction {
  const kind = asked.names[0]?.kind;
  if (kind === 'customer') return tell('invoices')({ ...asked, says: ['unpaid'] });
  return kind === 'supplier' ? tell('owedToSupplier')({ ...asked, says: ['unpaid'] }) : tell('ownerPosition')(asked);
}

export function balanceOf(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'bank') return tell('banks')(asked);
  return kind === 'supplier' ? tell('supplierFunds')(asked) : debtsOf(asked);
}

/** What customers owe and have paid, and what the company owes. */
export const DEBT_FRAMES: readonly AnswerFrame[] = [
  // One invoice, order, request or breakdown, found by its number.
  {
    calledBy: ['number'],
    nouns: 'invoices, orders, requests, broken, balance, debt, unpaid, received',
    heeds:
      'invoices customers paid unpaid report when received owed suppliers trucks balance half isOpen debt details orders ' +
      'expired made wentOut last banks trips mail whatsapp file',
    tells: 'paidOut money where comingFrom companies',
    names: ['customer'],
    about: 'number',
    answer: aboutNumber,
  },
  ofList('invoices', {
    nouns: 'invoices, debtors, statement',
    verbs: 'owed, debt, unpaid, longest, income, customers most, customers least',
    calledBy: ['number'],
    heeds: 'isOpen late longest wentOut made trips began customers invoices income owed when statement',
    tells: `balance howLong payments ${WHOM}`,
    answer: ofInvoices,
  }),
  ofList('received', {
    nouns: 'received, received invoices, payments customers, pay last, pay when, arrived banks',
    verbs: 'paid, payments',
    heeds: 'payments invoices paid banks received',
    tells: `money made arrived pay howLong ${WHOM}`,
    answer: ofCustomers,
  }),
  {
    nouns: 'owed',
    heeds: 'debt customers money',
    asks: ['which', 'who', 'amount'],
    answer: () => company('owed_to_us'),
  },
  // Debts in both directions.
  {
    nouns: 'owed owing, report money',
    heeds: 'debt customers suppliers or money most banks report balance',
    answer: tell('allDebts'),
  },
  {
    nouns: 'owing, debt, invoices',
    verbs: 'owed, isOpen',
    heeds: `${DEBTS} unpaid owing owed or`,
    names: ['supplier', 'owner'],
    about: 'name',
    // What a supplier owes us is the money that we keep with them.
    answer: (asked) =>
      saysAny(asked, 'owed') && !saysAny(asked, 'owing') && asked.names[0]?.kind === 'supplier'
        ? balanceOf(asked)
        : debtsOf(asked),
  },
  {
    nouns: 'owed owing',
    heeds: 'debt or',
    names: ['customer'],
    about: 'name',
    answer: debtsOf,
  },
  {
    nouns: 'balance, money',
    heeds: 'balance money debt payments where companies',
    names: ANYBODY,
    about: 'name',
    inDollars: true,
    tellsAll: true,
    answer: balanceOf,
  },
  // "Iringa Garage wana shilingi ngapi kwenye akaunti yao kwetu?" (how much does Iringa Garage have on their account
  // with us?)
  {
    nouns: 'banks count, banks amount',
    heeds: 'money balance',
    asks: ['count', 'amount'],
    names: ['supplier', 'owner'],
    about: 'name',
    answer: balanceOf,
  },
  ofList('ownerBalances', {
    nouns: 'owners owing, owners owed, owners debt, owners balance',
    heeds: 'debt balance',
    names: [],
    // The report for owners is a file of its own.
    answer: (asked) => (isSent(asked) || saysAny(asked, 'report') ? null : tell('ownerBalances')(asked)),
  }),
  {
    nouns: 'owing, debt suppliers',
    heeds: 'debt suppliers money most each or',
    answer: () => company('we_owe'),
  },
  {
    nouns: 'debt suppliers file',
    heeds: 'mail whatsapp',
    answer: ({ format = 'pdf' }) => ({ kind: 'export_data', moduleId: 'creditors', format }),
  },
  ofList('orders', {
    nouns: 'orders',
    heeds: 'payments made received paidOut stock amount details suppliers',
    tells: `expenses balance began ${WHOM}`,
    // "Their balance and orders" asks for more than the orders.
    answer: (asked) => (saysAny(asked, 'balance') && !asked.number ? null : tellOrSend('orders')(asked)),
  }),
  {
    nouns: 'orders unpaid, orders owing',
    heeds: 'suppliers owing unpaid debt',
    names: ['supplier', 'company'],
    // For one supplier, another answer lists each order.
    answer: (asked) => (asked.names[0]?.kind === 'supplier' ? null : brief('unpaid_orders', firstNameIn(asked))),
  },
  {
    nouns: 'owing longest, orders longest',
    heeds: 'unpaid owing suppliers debt money',
    names: ['supplier', 'company'],
    answer: (asked) => brief('long_due', firstNameIn(asked)),
  },
  {
    nouns: 'canPay',
    heeds: 'money suppliers orders debt',
    names: ['supplier'],
    answer: (asked) => brief('pay_fit', firstNameIn(asked)),
  },
];
