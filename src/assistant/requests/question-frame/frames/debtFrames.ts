import type { NameKind } from '@/records/matching/mentions';
import type { AssistantAction } from '../../assistantAction';
import type { Meaning } from '../../meanings';
import { buildInvoiceFileAction, buildInvoiceMailAction, readFirstMentionedName } from '../../requestedFiles';
import {
  type AnswerFrame,
  brief,
  buildListFrame,
  COMMON_ROW_DETAILS,
  company,
  createAnswerOrFileBuilder,
  createRecordsActionBuilder,
  DELIVERY_MEANINGS,
  hasAnyMeaning,
  isDeliveryRequest,
  PARTY_NAME_KINDS,
  type RequestedAnswer,
} from '../answerFrame';

const DEBTS = 'debt balance orders unpaid money payments repair most howLong longest when';
/** Invoice numbers begin with letters, which people leave out before a 0. Trip numbers have only digits. */
const LETTERED = /^[a-z0]/i;
/** The export of invoices supports only these words. */
const IN_FILE: readonly Meaning[] = [
  'invoices',
  'statement',
  'unpaid',
  'paid',
  'owed',
  'debt',
  'customers',
  ...DELIVERY_MEANINGS,
];

const TO_PAY: readonly Meaning[] = ['payments', 'paid', 'pay'];

function isPlainFile({
  says,
  names,
  limit,
  currency,
  first,
  search,
  plate,
  number,
  periods,
}: RequestedAnswer): boolean {
  const isChosen = [limit, currency, first, search, plate, number, periods].some((each) => each !== undefined);
  return !isChosen && says.every((said) => IN_FILE.includes(said)) && (says.includes('invoices') || names.length > 0);
}

function ofInvoices(asked: RequestedAnswer): AssistantAction | null {
  const { says, names, number } = asked;
  // "What do they still owe, and when did they last pay?" asks for more than the last invoice.
  if ((['owed', 'when', 'last'] as const).every((word) => hasAnyMeaning(asked, word))) return null;
  if (number && !LETTERED.test(number) && !hasAnyMeaning(asked, 'invoices')) return null;
  if (isDeliveryRequest(asked) && isPlainFile(asked))
    return hasAnyMeaning(asked, 'mail') && !hasAnyMeaning(asked, 'whatsapp', 'file')
      ? buildInvoiceMailAction(asked)
      : buildInvoiceFileAction(asked);
  if (hasAnyMeaning(asked, 'statement')) return ofStatement(asked);
  // "Twiga's balance" asks for its unpaid invoices.
  const isOfCustomer = names.some(({ kind }) => kind === 'customer');
  const isOpen =
    isOfCustomer && !hasAnyMeaning(asked, 'invoices', 'paid', 'income') && hasAnyMeaning(asked, 'longest', 'balance');
  return createAnswerOrFileBuilder('invoices')(
    isOpen ? { ...asked, says: [...new Set([...says, 'unpaid' as const])] } : asked,
  );
}

/** A statement for some days is a list of invoices. Without days, another stage opens it. */
function ofStatement(asked: RequestedAnswer): AssistantAction | null {
  return asked.period && asked.names.length > 0
    ? createAnswerOrFileBuilder('invoices')({ ...asked, says: ['invoices'] })
    : null;
}

/** Payments from customers. A bank account also receives other money, so questions about one get another answer. */
function ofCustomers(asked: RequestedAnswer): AssistantAction | null {
  const isOf = (kind: NameKind) => asked.names.some((name) => name.kind === kind);
  // "Payments today" and "malipo ya kulipa" (payments to make) ask what has to be paid.
  if (asked.names.length === 0 && asked.says.every((said) => TO_PAY.includes(said))) return null;
  return isOf('bank') && !isOf('customer') ? null : createAnswerOrFileBuilder('received')(asked);
}

function aboutNumber(asked: RequestedAnswer): AssistantAction | null {
  const { number = '' } = asked;
  if (/^so\b/i.test(number)) return createRecordsActionBuilder('orders')(asked);
  if (/^pr\b/i.test(number)) return createRecordsActionBuilder('payRequests')(asked);
  if (/^brk\b/i.test(number)) return createRecordsActionBuilder('breakdowns')(asked);
  // "Its invoice?" after a trip asks for the invoice of that trip.
  if (!LETTERED.test(number))
    return hasAnyMeaning(asked, 'invoices') ? createAnswerOrFileBuilder('invoices')(asked) : null;
  if (hasAnyMeaning(asked, 'banks')) return createAnswerOrFileBuilder('received')(asked);
  if (hasAnyMeaning(asked, 'trips')) return createAnswerOrFileBuilder('invoices')(asked);
  if (!hasAnyMeaning(asked, ...DELIVERY_MEANINGS)) return createRecordsActionBuilder('invoice')(asked);
  return { kind: 'navigate_module', moduleId: 'invoices', searchQuery: number, hint: 'bare_module_name' };
}

/** What the company owes a supplier or truck owner, or a customer owes the company. */
function debtsOf(asked: RequestedAnswer): AssistantAction {
  const kind = asked.names[0]?.kind;
  if (kind === 'customer') return createRecordsActionBuilder('invoices')({ ...asked, says: ['unpaid'] });
  return kind === 'supplier'
    ? createRecordsActionBuilder('owedToSupplier')({ ...asked, says: ['unpaid'] })
    : createRecordsActionBuilder('ownerPosition')(asked);
}

export function buildBalanceAction(asked: RequestedAnswer): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'bank') return createRecordsActionBuilder('banks')(asked);
  return kind === 'supplier' ? createRecordsActionBuilder('supplierFunds')(asked) : debtsOf(asked);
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
  buildListFrame('invoices', {
    nouns: 'invoices, debtors, statement',
    verbs: 'owed, debt, unpaid, longest, income, customers most, customers least',
    calledBy: ['number'],
    heeds: 'isOpen late longest wentOut made trips began customers invoices income owed when statement',
    tells: `balance howLong payments ${COMMON_ROW_DETAILS}`,
    answer: ofInvoices,
  }),
  buildListFrame('received', {
    nouns: 'received, received invoices, payments customers, pay last, pay when, arrived banks',
    verbs: 'paid, payments',
    heeds: 'payments invoices paid banks received',
    tells: `money made arrived pay howLong ${COMMON_ROW_DETAILS}`,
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
    answer: createRecordsActionBuilder('allDebts'),
  },
  {
    nouns: 'owing, debt, invoices',
    verbs: 'owed, isOpen',
    heeds: `${DEBTS} unpaid owing owed or`,
    names: ['supplier', 'owner'],
    about: 'name',
    // What a supplier owes us is the money that we keep with them.
    answer: (asked) =>
      hasAnyMeaning(asked, 'owed') && !hasAnyMeaning(asked, 'owing') && asked.names[0]?.kind === 'supplier'
        ? buildBalanceAction(asked)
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
    names: PARTY_NAME_KINDS,
    about: 'name',
    inDollars: true,
    tellsAll: true,
    answer: buildBalanceAction,
  },
  // "Iringa Garage wana shilingi ngapi kwenye akaunti yao kwetu?" (how much does Iringa Garage have on their account
  // with us?)
  {
    nouns: 'banks count, banks amount',
    heeds: 'money balance',
    asks: ['count', 'amount'],
    names: ['supplier', 'owner'],
    about: 'name',
    answer: buildBalanceAction,
  },
  buildListFrame('ownerBalances', {
    nouns: 'owners owing, owners owed, owners debt, owners balance',
    heeds: 'debt balance',
    names: [],
    // The report for owners is a file of its own.
    answer: (asked) =>
      isDeliveryRequest(asked) || hasAnyMeaning(asked, 'report')
        ? null
        : createRecordsActionBuilder('ownerBalances')(asked),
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
  buildListFrame('orders', {
    nouns: 'orders',
    heeds: 'payments made received paidOut stock amount details suppliers',
    tells: `expenses balance began ${COMMON_ROW_DETAILS}`,
    // "Their balance and orders" asks for more than the orders.
    answer: (asked) =>
      hasAnyMeaning(asked, 'balance') && !asked.number ? null : createAnswerOrFileBuilder('orders')(asked),
  }),
  {
    nouns: 'orders unpaid, orders owing',
    heeds: 'suppliers owing unpaid debt',
    names: ['supplier', 'company'],
    // For one supplier, another answer lists each order.
    answer: (asked) =>
      asked.names[0]?.kind === 'supplier' ? null : brief('unpaid_orders', readFirstMentionedName(asked)),
  },
  {
    nouns: 'owing longest, orders longest',
    heeds: 'unpaid owing suppliers debt money',
    names: ['supplier', 'company'],
    answer: (asked) => brief('long_due', readFirstMentionedName(asked)),
  },
  {
    nouns: 'canPay',
    heeds: 'money suppliers orders debt',
    names: ['supplier'],
    answer: (asked) => brief('pay_fit', readFirstMentionedName(asked)),
  },
];
