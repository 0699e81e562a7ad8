import { type AnswerFrame, ofList, WHOM } from '../answerFrame';

/** Requests, stock, staff, salaries and office costs. */
export const OFFICE_FRAMES: readonly AnswerFrame[] = [
  ofList('dieselRequests', {
    nouns: `requests diesel, orders diesel, ${['waiting', 'unapproved', 'approved', 'rejected'].map((state) => `requests diesel ${state}`).join(', ')}`,
    heeds: 'requests money',
    tells: `orders began amount when ${WHOM}`,
  }),
  ofList('payRequests', {
    nouns:
      'requests, advance, withdrawals unpaid, withdrawals approved, withdrawals waiting, expenses unapproved, expenses approved',
    verbs: 'payments approved, payments waiting, payments unapproved, unapproved',
    heeds: 'requests payments money standing where details',
    tells: `expenses salaries advance took began when fees withdrawals ${WHOM}`,
  }),
  // "Godfrey anadai nini?" (what does Godfrey claim?) asks for his requests.
  ofList('payRequests', {
    nouns: 'owing, debt, payments, paidOut',
    heeds: 'money requests',
    names: ['employee'],
    about: 'name',
  }),
  ofList('stock', {
    nouns: 'stock, tyres balance, spares balance',
    verbs: 'balance',
    calledBy: ['item'],
    heeds: 'isOpen balance expenses began owing',
    tells: 'tyres spares amount details',
  }),
  ofList('staff', {
    nouns: 'staff, joined, casual, permanent, onContract, departments, suspended, drivers count',
    calledBy: ['job'],
    heeds: 'contact staff drivers isOpen amount call',
    tells: `when began ${WHOM}`,
  }),
  // "Which department is Halima Omari in?"
  ofList('staff', { nouns: 'contact, call, departments', heeds: 'where', names: ['employee'], about: 'name' }),
  ofList('salaries', {
    nouns: 'salaries',
    heeds: 'staff payments expenses owed owing balance money paidOut',
    tells: `received invoices ${WHOM}`,
    ofDays: true,
  }),
  ofList('deductions', { nouns: 'deducted, nssf', heeds: 'salaries staff money monthly', ofDays: true }),
  ofList('loans', {
    nouns: 'loans',
    heeds: 'staff made paidOut balance debt owed owing unpaid deducted monthly',
    tells: `money took requests paid ${WHOM}`,
  }),
  ofList('leave', {
    nouns: 'leave, returning when',
    heeds: 'staff drivers requests when returning',
    tells: `began waiting joined howLong ${WHOM}`,
    // The server lists leave for one employee at a time.
    about: 'name',
  }),
  ofList('staffPapers', { nouns: 'licences, contracts, onContract expiring', heeds: 'papers staff contact' }),
  ofList('guarantors', { nouns: 'guarantors', heeds: 'staff contact' }),
  ofList('bills', {
    nouns: 'rent, office',
    heeds: 'monthly expenses paidOut payments staff invoices',
    tells: `rent office months money balance ${WHOM}`,
  }),
];
