import { type AnswerFrame, buildListFrame, COMMON_ROW_DETAILS } from '../answerFrame';

/** Requests, stock, staff, salaries and office costs. */
export const OFFICE_FRAMES: readonly AnswerFrame[] = [
  buildListFrame('dieselRequests', {
    nouns: `requests diesel, orders diesel, ${['waiting', 'unapproved', 'approved', 'rejected'].map((state) => `requests diesel ${state}`).join(', ')}`,
    heeds: 'requests money',
    tells: `orders began amount when ${COMMON_ROW_DETAILS}`,
  }),
  buildListFrame('payRequests', {
    nouns:
      'requests, advance, withdrawals unpaid, withdrawals approved, withdrawals waiting, expenses unapproved, expenses approved',
    verbs: 'payments approved, payments waiting, payments unapproved, unapproved',
    heeds: 'requests payments money standing where details',
    tells: `expenses salaries advance took began when fees withdrawals ${COMMON_ROW_DETAILS}`,
  }),
  // "Godfrey anadai nini?" (what does Godfrey claim?) asks for his requests.
  buildListFrame('payRequests', {
    nouns: 'owing, debt, payments, paidOut',
    heeds: 'money requests',
    names: ['employee'],
    about: 'name',
  }),
  buildListFrame('stock', {
    nouns: 'stock, tyres balance, spares balance',
    verbs: 'balance',
    calledBy: ['item'],
    heeds: 'isOpen balance expenses began owing',
    tells: 'tyres spares amount details',
  }),
  buildListFrame('staff', {
    nouns: 'staff, joined, casual, permanent, onContract, departments, suspended, drivers count',
    calledBy: ['job'],
    heeds: 'contact staff drivers isOpen amount call',
    tells: `when began ${COMMON_ROW_DETAILS}`,
  }),
  // "Which department is Halima Omari in?"
  buildListFrame('staff', { nouns: 'contact, call, departments', heeds: 'where', names: ['employee'], about: 'name' }),
  buildListFrame('salaries', {
    nouns: 'salaries',
    heeds: 'staff payments expenses owed owing balance money paidOut',
    tells: `received invoices ${COMMON_ROW_DETAILS}`,
    ofDays: true,
  }),
  buildListFrame('deductions', { nouns: 'deducted, nssf', heeds: 'salaries staff money monthly', ofDays: true }),
  buildListFrame('loans', {
    nouns: 'loans',
    heeds: 'staff made paidOut balance debt owed owing unpaid deducted monthly',
    tells: `money took requests paid ${COMMON_ROW_DETAILS}`,
  }),
  buildListFrame('leave', {
    nouns: 'leave, returning when',
    heeds: 'staff drivers requests when returning',
    tells: `began waiting joined howLong ${COMMON_ROW_DETAILS}`,
    // The server lists leave for one employee at a time.
    about: 'name',
  }),
  buildListFrame('staffPapers', { nouns: 'licences, contracts, onContract expiring', heeds: 'papers staff contact' }),
  buildListFrame('guarantors', { nouns: 'guarantors', heeds: 'staff contact' }),
  buildListFrame('bills', {
    nouns: 'rent, office',
    heeds: 'monthly expenses paidOut payments staff invoices',
    tells: `rent office months money balance ${COMMON_ROW_DETAILS}`,
  }),
];
