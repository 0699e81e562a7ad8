import { isToday } from '../../../answers/reading/days';
import type { Meaning } from '../../meanings';
import { type AnswerFrame, ofList, SENT, saysAny, tell, tellOrSend, WHOM } from '../answerFrame';

const OF_ANYTHING: readonly Meaning[] = [
  ...(['each', 'balance', 'amount', 'count', 'which', 'most', 'least', 'that'] as const),
  ...SENT,
];

/** What somebody asks for, what lies in the store, and who works for the company. */
export const OFFICE_FRAMES: readonly AnswerFrame[] = [
  ofList('dieselRequests', {
    nouns: `requests diesel, orders diesel, diesel waiting, ${['waiting', 'unapproved', 'approved', 'rejected'].map((state) => `requests diesel ${state}`).join(', ')}`,
    heeds: 'requests money trips',
    tells: `orders began amount when took ${WHOM}`,
  }),
  ofList('payRequests', {
    nouns:
      'requests, advance, withdrawals unpaid, withdrawals approved, withdrawals waiting, expenses unapproved, expenses approved, transfers waiting, transfers unapproved',
    verbs:
      'payments approved, payments waiting, payments unapproved, unapproved, rejected, approved unpaid, approved owing',
    heeds: 'requests payments money standing where details',
    tells: `expenses salaries advance took began when fees withdrawals ${WHOM}`,
  }),
  // "Godfrey anadai nini?"
  ofList('payRequests', {
    nouns: 'owing, debt, payments',
    // What a driver got on the road stands among the costs: "posho aliyolipwa Stella".
    verbs: 'paidOut',
    heeds: 'money requests',
    names: ['employee'],
    about: 'name',
  }),
  // "Mariam amelipwa pesa ya kiwanja?"
  ofList('payRequests', {
    verbs: 'paid, unpaid, paidOut',
    heeds: 'money requests',
    names: ['owner'],
    about: 'name',
  }),
  ofList('stock', {
    nouns: 'stock, tyres balance, spares balance, tyres expiring, spares expiring, tyres least, spares least',
    verbs: 'balance',
    calledBy: ['item'],
    heeds: 'isOpen balance expenses began owing',
    tells: 'tyres spares amount details',
    answer(asked) {
      // "How much is left?" may be about anything, and who sold it the orders tell.
      const isOfOrders = saysAny(asked, 'who', 'suppliers') && saysAny(asked, 'expenses');
      const isOfAnything = asked.names.length === 0 && asked.says.every((said) => OF_ANYTHING.includes(said));
      return isOfAnything || isOfOrders ? null : tellOrSend('stock')(asked);
    },
  }),
  ofList('staff', {
    nouns: 'staff, joined, casual, permanent, onContract, departments, suspended, drivers count',
    calledBy: ['job'],
    heeds: 'contact staff drivers isOpen amount call',
    tells: `when began ${WHOM}`,
    // Of other days than today, only who joined then is known.
    answer: (asked) =>
      asked.period && !isToday(asked.period) && !saysAny(asked, 'joined', 'began') ? null : tellOrSend('staff')(asked),
  }),
  // "Halima Omari yupo idara gani?"
  ofList('staff', { nouns: 'contact, call, departments', heeds: 'where', names: ['employee'], about: 'name' }),
  ofList('salaries', {
    nouns: 'salaries, salaries paidOut, salaries paid, salaries received',
    heeds: 'staff payments expenses owed owing balance money paidOut compare changed',
    tells: `received invoices ${WHOM}`,
    ofDays: true,
  }),
  // "How much do we pay Godfrey a month?"
  ofList('salaries', {
    nouns: 'monthly paidOut, monthly paid, monthly received',
    heeds: 'money',
    names: ['employee'],
    about: 'name',
    ofDays: true,
  }),
  ofList('deductions', { nouns: 'deducted, nssf', heeds: 'salaries staff money monthly', ofDays: true }),
  ofList('loans', {
    nouns: 'loans',
    heeds: 'staff made paidOut balance debt owed owing unpaid deducted monthly',
    tells: `isOpen money took requests paid ${WHOM}`,
  }),
  ofList('mileage', {
    nouns: 'mileage',
    heeds: 'allowance requests staff money trips payments paidOut owing owed debt unpaid',
    tells: `took received made ${WHOM}`,
  }),
  ofList('leave', {
    nouns: 'leave, returning when',
    heeds: 'staff drivers requests when returning balance took',
    tells: `began waiting joined howLong ${WHOM}`,
    // The server tells it of one employee at a time.
    about: 'name',
  }),
  // "Nani yupo likizo leo?"
  {
    nouns: 'leave',
    heeds: 'staff drivers requests waiting unapproved returning began when',
    asks: ['count', 'which', 'who'],
    ofDays: true,
    answer: tell('leave'),
  },
  ofList('staffPapers', {
    nouns: 'licences, contracts, passports, onContract expiring',
    heeds: 'papers staff contact',
  }),
  ofList('guarantors', { nouns: 'guarantors', heeds: 'staff contact' }),
  ofList('bills', {
    nouns: 'rent, office',
    heeds: 'yard monthly expenses paidOut payments staff invoices owing',
    tells: `rent office months money balance ${WHOM}`,
  }),
];
