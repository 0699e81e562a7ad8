import { SUPPLIER_TYPES } from '@/assistant/answers/records/accounts-debts/balances';
import { seriesOf } from '@/assistant/requests/said-with/numberSeries';
import type { NameKind } from '@/records/matching/mentions';
import { isToday } from '../../../answers/reading/days';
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
  PARTNERS,
  SENDS,
  SENT,
  saysAny,
  tell,
  tellOrSend,
  WHOM,
} from '../answerFrame';
import { invoiceFile, invoiceMail, nameOf } from './askedFiles';

const DEBTS = 'debt balance orders unpaid money payments repair most howLong longest when';
/** An invoice's number begins with letters, which people leave out before a 0; a trip's has only digits. */
const LETTERED = /^[a-z0]/i;
/** The export of invoices knows no more than these. */
const IN_FILE: readonly Meaning[] = ['invoices', 'statement', 'unpaid', 'paid', 'owed', 'debt', 'customers', ...SENT];

function isPlainFile({ says, names, except = [], leftOut = [], ...asked }: AskedFor): boolean {
  const { limit, currency, first, search, plate, number, periods, nth } = asked;
  const isChosen =
    except.length + leftOut.length > 0 ||
    [limit, currency, first, search, plate, number, periods, nth].some((each) => each !== undefined);
  // It searches by name, and Kopa Ridge has its office in Lubumbashi.
  const isOfCustomer = names.length <= 1 && names.every(({ kind }) => kind === 'customer');
  return (
    !isChosen &&
    isOfCustomer &&
    says.every((said) => IN_FILE.includes(said)) &&
    (says.includes('invoices') || names.length > 0)
  );
}

const HOW_OLD: readonly Meaning[] = [
  ...(['longest', 'which', 'count', 'drivers'] as const),
  ...PARTNERS,
  'staff',
  'trucks',
];

const OF_TRUCK: readonly Meaning[] = ['trucks', 'trips', 'where', 'underWay'];

/** Which trucks drive, or where somebody is */
const asksOfRoad = (says: readonly Meaning[]) =>
  says.includes('trips') ? says.includes('trucks') : says.includes('where');

function ofInvoices(typed: AskedFor): AssistantAction | null {
  const { says, names, number } = typed;
  // Those of suppliers are what the company owes.
  if (saysAny(typed, 'suppliers')) return null;
  // A statement that is wanted today tells how things stand, whenever that came about.
  const asked = saysAny(typed, 'statement') && isToday(typed.period) ? { ...typed, period: undefined } : typed;
  if (seriesOf(number)) return null;
  // "Wenye deni kubwa na simu zao": only the sums of customers tell their phones.
  if (saysAny(asked, 'contact') && (number || names.length > 0 || !saysAny(asked, 'customers', 'debtors'))) return null;
  // "Gari iliyobeba HC-0350 ipo wapi?" asks for the truck, and not for the road that was billed.
  if (
    number &&
    saysAny(asked, 'trucks', 'trips') &&
    saysAny(asked, 'where') &&
    says.every((said) => OF_TRUCK.includes(said))
  )
    return tell('trips')(asked);
  // "What do they still owe, and when did they last pay?" is more than the last invoice.
  if ((['owed', 'when', 'last'] as const).every((word) => saysAny(asked, word))) return null;
  // What a trip has brought in is its invoice.
  if (number && !LETTERED.test(number) && !saysAny(asked, 'invoices', 'income')) return null;
  // "Gari ngapi zinawabebea mzigo?", "wapo mji gani?": of whoever owes something, it asks something else.
  if (!number && !saysAny(asked, 'invoices') && asksOfRoad(says)) return null;
  // "Madereva wa zamani" have no invoices.
  if (saysAny(asked, 'longest') && says.every((said) => HOW_OLD.includes(said))) return null;
  if (isSent(asked) && isPlainFile(asked)) {
    // "Nitumie statement yao niwaforwadie": whoever passes it on himself needs it here.
    const isMail = saysAny(asked, 'mail') && (asked.isByMail || !saysAny(asked, 'statement'));
    return isMail && !saysAny(asked, 'whatsapp', 'file') ? invoiceMail(asked) : invoiceFile(asked);
  }
  if (saysAny(asked, 'statement')) return ofStatement(asked);
  // "Mto Copper kubwa ambayo haijalipwa", "salio la Twiga"
  const isOfCustomer = names.some(({ kind }) => kind === 'customer');
  const isOpen = isOfCustomer && !saysAny(asked, 'invoices', 'paid', 'income') && saysAny(asked, 'longest', 'balance');
  return tellOrSend('invoices')(isOpen ? { ...asked, says: [...new Set([...says, 'unpaid' as const])] } : asked);
}

/** "Statement ya Kopa Ridge kuanzia 1 Sept" is told; without days it is opened. */
function ofStatement(asked: AskedFor): AssistantAction | null {
  if (asked.names.length === 0) return null;
  if (asked.period) return tellOrSend('invoices')({ ...asked, says: ['invoices', 'statement'] });
  // "PDF ya statement, na jumla wanadaiwa"
  if (isSent(asked)) return tellOrSend('invoices')(asked);
  return { kind: 'navigate_module', moduleId: 'customers', searchQuery: nameOf(asked), hint: 'customer_statement' };
}

const CAME_IN: readonly Meaning[] = ['trucks', 'received', 'count', 'which', 'when'];

/** What came into a bank is more than what customers paid. */
function ofCustomers(asked: AskedFor): AssistantAction | null {
  const isOf = (kind: NameKind) => asked.names.some((name) => name.kind === kind);
  if (seriesOf(asked.number)) return null;
  // "Malipo leo" asks what there is to be paid.
  const isBare = asked.names.length === 0 && !asked.number;
  if (isBare && asked.says.every((said) => said === 'payments' || said === 'paid')) return null;
  // "Gari zilizoingia" have come in themselves.
  const isOfTrucks = saysAny(asked, 'trucks') && asked.says.every((said) => CAME_IN.includes(said));
  return isOfTrucks || (isOf('bank') && !isOf('customer')) ? null : tellOrSend('received')(asked);
}

function aboutNumber(asked: AskedFor): AssistantAction | null {
  const { number = '' } = asked;
  const topic = seriesOf(number)?.topic;
  // From which account an order was paid, only the accounts tell.
  if (topic === 'orders' && saysAny(asked, 'banks'))
    return tell('moves')({
      ...asked,
      number: undefined,
      says: ['orders', 'banks'],
      search: [number.replace(/\D/g, '')],
    });
  // "What does it cost?" asks for its price.
  if (topic) return tell(topic)({ ...asked, says: asked.says.map((said) => (said === 'expenses' ? 'amount' : said)) });
  // Only orders are those of a supplier.
  if (asked.names.some(({ kind }) => kind === 'supplier')) return null;
  // What a trip cost, and what was invoiced for it, is its result.
  if (!LETTERED.test(number) && saysAny(asked, 'expenses')) return null;
  // "Malipo ya HC-0368" are those that were received for it; "hali ya malipo" asks how it stands.
  if (saysAny(asked, 'payments') && !saysAny(asked, 'report')) return null;
  // "Invoice yake?" of a trip is that for the trip.
  if (!LETTERED.test(number)) return saysAny(asked, 'invoices') ? tellOrSend('invoices')(asked) : null;
  if (saysAny(asked, 'banks')) return tellOrSend('received')(asked);
  if (saysAny(asked, 'trips')) return tellOrSend('invoices')(asked);
  if (!saysAny(asked, ...SENT)) return tell('invoice')(asked);
  // "Email Nyota Fertilisers the invoice HL-0383"
  const hint = asked.names.length > 0 && saysAny(asked, 'mail', 'whatsapp') ? 'invoice_to_others' : 'invoice_pdf';
  return { kind: 'navigate_module', moduleId: 'invoices', searchQuery: number, hint };
}

/** "Order ya zamani zaidi": which of its debts is meant. */
const RANKED: readonly Meaning[] = ['orders', 'longest', 'last', 'most', 'least'];

/** What the company owes somebody, and what lies with him. */
function debtsOf(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'customer') return tell('invoices')({ ...asked, says: ['unpaid'] });
  return kind === 'supplier'
    ? tellOrSend('owedToSupplier')({
        ...asked,
        says: ['unpaid', ...asked.says.filter((said) => RANKED.includes(said))],
      })
    : tell('ownerPosition')(asked);
}

export function balanceOf(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'bank') return tell('banks')(asked);
  return kind === 'supplier' ? tell('supplierFunds')(asked) : debtsOf(asked);
}

/** What customers owe and have paid, and what the company owes and is owed. */
export const DEBT_FRAMES: readonly AnswerFrame[] = [
  // One invoice, order, request or breakdown, whose number tells what it is.
  {
    calledBy: ['number'],
    nouns: 'invoices, orders, requests, broken, balance, debt, unpaid, received',
    heeds:
      'invoices customers paid unpaid report when received owed owing suppliers trucks balance half isOpen debt details orders ' +
      'approved unapproved waiting rejected requests payments expenses expired repair made wentOut last banks trips mail whatsapp file',
    tells: 'paidOut money where comingFrom companies',
    names: ['customer', 'supplier'],
    about: 'number',
    answer: aboutNumber,
  },
  ofList('invoices', {
    nouns: 'invoices, debtors, statement',
    verbs: 'owed, debt, unpaid, half, longest, income, customers most, customers least',
    calledBy: ['number'],
    heeds: 'isOpen late longest howLong wentOut made trips began customers invoices income owed when statement',
    tells: `balance payments ${WHOM}`,
    answer: ofInvoices,
  }),
  ofList('received', {
    nouns:
      'received, received customers banks, received invoices, payments customers, pay last, pay when, arrived banks',
    verbs: 'paid, payments',
    heeds: 'payments invoices paid banks received',
    tells: `money made arrived pay howLong ${WHOM}`,
    answer: ofCustomers,
  }),
  // "Twiga huwa wanalipa baada ya siku ngapi?", "who pays slowest?"
  ofList('payHabits', {
    nouns: 'payHabit',
    heeds: 'average invoices payments money longest or',
    tells: `when debt ${WHOM}`,
    ofDays: true,
  }),
  {
    nouns: 'owed',
    heeds: 'debt customers money',
    asks: ['which', 'who', 'amount'],
    // "Shilingi je?": the list tells of one currency alone.
    answer: ({ currency }) => (currency ? null : company('owed_to_us')),
  },
  // Both ways
  {
    nouns: 'owed owing, report money',
    heeds: 'debt customers suppliers or money most banks report balance',
    answer: tell('allDebts'),
  },
  {
    nouns: 'willPay',
    heeds: 'when debt invoices',
    names: ['customer'],
    about: 'name',
    answer: (asked) => tell('invoices')({ ...asked, says: ['unpaid', 'willPay'] }),
  },
  // "Iliyobaki watalipa lini?", of one invoice
  {
    nouns: 'willPay',
    heeds: 'when debt invoices balance unpaid others',
    about: 'number',
    answer: (asked) =>
      LETTERED.test(asked.number ?? '') && !seriesOf(asked.number)
        ? tell('invoices')({ ...asked, says: ['paid', 'willPay'] })
        : null,
  },
  // "T 103 DQC ina madeni?"
  { nouns: 'debt, owed', heeds: 'trucks money', about: 'plate', answer: tell('allDebts') },
  {
    nouns: 'owing, debt, invoices',
    verbs: 'owed, isOpen',
    heeds: `${DEBTS} unpaid owing owed or each ${SENDS}`,
    names: ['supplier', 'owner'],
    about: 'name',
    ofDays: true,
    tellsAll: true,
    // What a supplier owes is the money that lies there.
    answer: (asked) => {
      if (isSent(asked) && asked.names.some(({ kind }) => kind !== 'supplier')) return null;
      // "Tuna deni na nani zaidi, Gurudumu au Kibaha?": the sum of both tells neither.
      if (asked.names.length > 1 && saysAny(asked, 'or', 'most')) return null;
      // "Tunawadai Ulinzi au?" may as well be the other way round, "tunawadai kiasi gani" asks for one sum.
      const isOfSum = saysAny(asked, 'owed') && saysAny(asked, 'amount', 'count', 'money', 'balance');
      const isOfMoney = isOfSum && !saysAny(asked, 'owing') && asked.names[0]?.kind === 'supplier';
      // What lies somewhere, and how the company stands with an owner, is only known of today.
      const isOfBills = asked.names[0]?.kind === 'supplier' && !isOfMoney;
      if (asked.period && !isToday(asked.period) && !isOfBills) return null;
      return isOfMoney ? balanceOf(asked) : debtsOf(asked);
    },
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
  // "Mpaka Clearing tuna dola ngapi kwao?", "how much do we have at Bima Salama?"
  {
    verbs: 'count, amount',
    asks: ['count', 'amount'],
    names: ['supplier'],
    about: 'name',
    inDollars: true,
    tellsAll: true,
    answer: (asked) => (asked.currency || !saysAny(asked, 'count') ? balanceOf(asked) : null),
  },
  // "Mafuta yetu Mkuki yamebaki kiasi gani?": what is left with whoever sells it is money.
  { nouns: 'diesel balance', heeds: 'money', names: ['supplier'], about: 'name', answer: balanceOf },
  // "Weighbridge hazijalipwa": whatever is owed there.
  { nouns: 'unpaid', names: ['supplier'], about: 'name', ofDays: true, answer: debtsOf },
  // "Iringa Garage wana shilingi ngapi kwenye akaunti yao kwetu?"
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
    // Their report is a file of its own.
    answer: (asked) => (saysAny(asked, 'report') ? null : tellOrSend('ownerBalances')(asked)),
  }),
  // "Tunadaiwa jumla ngapi na suppliers wote?", "which supplier do we owe the most, Gurudumu or Kibaha?"
  ofList('creditors', {
    nouns: 'owing, debt suppliers, invoices suppliers',
    heeds: 'owing debt suppliers money unpaid or',
    // What is owed to one, or for one kind of goods, others tell.
    answer: (asked) =>
      asked.names.length === 1 || asked.says.some((said) => said in SUPPLIER_TYPES)
        ? null
        : tellOrSend('creditors')(asked),
  }),
  {
    nouns: 'debt suppliers file',
    heeds: 'mail whatsapp',
    answer: ({ format = 'pdf' }) => ({ kind: 'export_data', moduleId: 'creditors', format }),
  },
  ofList('orders', {
    nouns: 'orders',
    heeds: 'payments made received wentOut paidOut stock amount details suppliers',
    tells: `expenses balance began ${WHOM}`,
    // "Balance na order zao": the money that lies there, too.
    answer: (asked) => (saysAny(asked, 'balance') && !asked.number ? null : tellOrSend('orders')(asked)),
  }),
  // "Battery tulinunua kwa nani?"
  ofList('orders', {
    nouns: 'expenses who, expenses suppliers, suppliers who, suppliers which, suppliers last',
    names: ['item'],
    about: 'name',
    // How many are left, the store tells.
    answer: (asked) =>
      saysAny(asked, 'balance') ? null : tell('orders')({ ...asked, says: ['orders', 'suppliers', 'last'] }),
  }),
  {
    nouns: 'orders unpaid, orders owing',
    heeds: 'suppliers owing unpaid debt',
    names: ['supplier', 'company'],
    // Of one supplier, each order is told.
    answer: (asked) => (asked.names[0]?.kind === 'supplier' ? null : brief('unpaid_orders', nameOf(asked))),
  },
  {
    nouns: 'owing longest, orders longest',
    heeds: 'unpaid owing suppliers debt money',
    names: ['supplier', 'company'],
    // Of one supplier, all that is owed there is told, the oldest first.
    answer(asked) {
      if (asked.names[0]?.kind !== 'supplier') return brief('long_due', nameOf(asked));
      return saysAny(asked, 'orders')
        ? tell('orders')({ ...asked, says: ['orders', 'unpaid', 'longest'] })
        : debtsOf(asked);
    },
  },
  // "Operations ina hela ya kutosha?", but "… kulipa kila mtu?" isn't told by what lies there
  {
    nouns: 'canPay',
    heeds: 'money banks',
    names: ['bank'],
    about: 'name',
    ofDays: true,
    answer: (asked) => tell('banks')({ ...asked, says: ['balance'] }),
  },
  {
    nouns: 'canPay',
    heeds: 'money suppliers orders debt',
    names: ['supplier'],
    answer: (asked) => brief('pay_fit', nameOf(asked)),
  },
];
