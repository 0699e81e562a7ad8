import type { NameKind } from '@/records/matching/mentions';
import { nameOf } from '../askedFiles';
import type { AssistantAction, ReportFormat } from '../assistantAction';
import type { Meaning } from '../meanings';
import { type AskedFor, eachWay, listed, type Row, SENDS, SENT, tell, tellOrSend } from '../requestRow';
import { ANYBODY, BUSINESS, balanceOf, brief, company, debtsOf, leftUs, MOVED } from './rowAnswers';

const DEBTS = 'debt balance orders unpaid money payments repair most howLong longest when';
const BILLS: readonly Meaning[] = ['invoices', 'owing'];
const ORDERED: readonly NameKind[] = ['supplier', 'company'];
const creditors = (format: ReportFormat): AssistantAction => ({ kind: 'export_data', moduleId: 'creditors', format });

/** What customers owe and have paid, and what the company owes and is owed. */
export const DEBT_ROWS: readonly Row[] = [
  // "Jumla iliyoingia account zote" is more than what customers paid.
  ...eachWay('moves', ['banks received'], MOVED, { names: ['bank'] }),

  ...eachWay('ownerBalances', ['owners owing', 'owners owed', 'owners debt', 'owners balance'], 'debt balance', {
    names: [],
    // Their report is a file of its own.
    answer: (asked) =>
      asked.isByMail || asked.says.some((said) => said === 'report' || SENT.includes(said))
        ? null
        : tell('ownerBalances')(asked),
  }),

  // What customers owe, and have paid.
  {
    needs: 'owed owing',
    heeds: 'debt customers suppliers or money most banks report balance',
    answer: tell('allDebts'),
  },
  // "Hali ya fedha ya kampuni"
  { needs: 'report money', heeds: 'banks balance', answer: tell('allDebts') },
  { needs: 'owed owing', heeds: 'debt or repair', names: ANYBODY, about: 'name', answer: debtsOf },
  {
    needs: 'owed',
    heeds: 'debt customers money',
    tells: ['which', 'who', 'amount'],
    answer: () => company('owed_to_us'),
  },
  ...eachWay('invoices', ['invoices'], 'isOpen late longest wentOut made trips began'),
  ...eachWay('received', ['received', 'payments customers'], 'payments invoices paid', { answer: ofCustomers }),
  ...eachWay('received', ['paid', 'payments'], 'paid payments', { about: 'name', answer: ofCustomers }),
  ...eachWay('invoices', ['owed', 'debtors'], 'customers'),
  // "Mto Copper kubwa ambayo haijalipwa"
  ...eachWay('invoices', ['unpaid', 'longest'], '', {
    names: ['customer'],
    about: 'name',
    answer: (asked) => tellOrSend('invoices')({ ...asked, says: [...new Set([...asked.says, 'unpaid' as const])] }),
  }),

  // What the company owes, and is owed.
  { needs: 'owed', heeds: DEBTS, names: ['owner'], about: 'name', answer: tell('ownerPosition') },
  ...['owing', 'debt'].flatMap((state) =>
    ['file', 'mail'].map((way) =>
      listed('orders', `${state} ${way}`, 'unpaid suppliers', {
        names: ['supplier'],
        about: 'name',
        answer: (asked) => tellOrSend('orders')({ ...asked, says: [...asked.says, 'unpaid'] }),
      }),
    ),
  ),
  { needs: 'owing', heeds: DEBTS, names: ['supplier', 'owner'], about: 'name', answer: debtsOf },
  // What a supplier owes is the money that lies there.
  { needs: 'owed', heeds: DEBTS, names: ['supplier'], about: 'name', answer: balanceOf },
  { needs: 'owing longest', heeds: 'debt suppliers money', answer: () => brief('long_due') },
  { needs: 'debt', heeds: DEBTS, names: ['customer', 'supplier', 'owner'], about: 'name', answer: debtsOf },
  // "Bills zao?"
  { needs: 'invoices', heeds: `${DEBTS} unpaid owing owed`, names: ['supplier'], about: 'name', answer: debtsOf },
  // "What is still open?"
  { needs: 'isOpen', names: ['customer', 'supplier'], about: 'name', answer: debtsOf },
  ...eachWay('invoices', ['debt', 'unpaid customers'], 'customers', { names: BUSINESS }),
  // "Bill kubwa kuliko zote ambayo hatujalipa"
  ...eachWay('expenses', ['invoices owing'], 'invoices owing', {
    names: [],
    answer: (asked) =>
      tellOrSend('expenses')({ ...asked, says: [...asked.says.filter((said) => !BILLS.includes(said)), 'unpaid'] }),
  }),
  { needs: 'owing', heeds: 'debt suppliers money most each', answer: () => company('we_owe') },
  { needs: 'debt suppliers', heeds: 'money most each', answer: () => company('we_owe') },
  { needs: 'debt suppliers file', heeds: SENDS, answer: ({ format = 'pdf' }) => creditors(format) },
  ...['unpaid', 'owing'].map(
    (state): Row => ({
      needs: `orders ${state}`,
      heeds: 'suppliers owing unpaid debt',
      names: ORDERED,
      answer: (asked) => brief('unpaid_orders', nameOf(asked)),
    }),
  ),
  {
    needs: 'orders longest',
    heeds: 'unpaid owing suppliers',
    names: ORDERED,
    answer: (asked) => brief('long_due', nameOf(asked)),
  },
  // "Malipo ya orders" are those that went out for them.
  ...eachWay('moves', ['payments orders'], 'made paidOut', {
    names: ['bank'],
    answer: (asked) => (asked.period && !asked.number ? tellOrSend('moves')(asked) : null),
  }),
  // "Ulinzi Escort mwezi uliopita" is what they cost then.
  ...eachWay('expenses', [''], '', {
    names: ['supplier'],
    about: 'name',
    // "Foleni Kasumbalesa leo" asks for trucks.
    answer: (asked) => (asked.period && !asked.says.includes('atBorder') ? tellOrSend('expenses')(asked) : null),
  }),
  ...eachWay('orders', ['orders'], 'payments made received paidOut stock amount details'),
  // What a supplier has got is what the company paid.
  ...eachWay('moves', ['paidOut', 'paid'], 'payments paid orders', {
    names: ['supplier', 'bank'],
    about: 'name',
    answer: leftUs,
  }),
  ...eachWay('moves', ['payments', 'received', 'wentOut'], 'payments orders', {
    names: ['supplier', 'bank'],
    about: 'name',
    answer: (asked) => (asked.names.some(({ kind }) => kind === 'supplier') ? leftUs(asked) : null),
  }),
  { needs: 'canPay', heeds: 'suppliers orders debt', names: ['supplier'], answer: (a) => brief('pay_fit', nameOf(a)) },
];

/** What came into a bank is more than what customers paid. */
function ofCustomers(asked: AskedFor): AssistantAction | null {
  const isOf = (...kinds: readonly NameKind[]) => asked.names.some(({ kind }) => kinds.includes(kind));
  return isOf('bank') && !isOf('customer') ? null : tellOrSend('received')(asked);
}
