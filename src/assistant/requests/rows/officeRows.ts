import { eachWay, type Row } from '../requestRow';
import { PARTNERS } from './rowAnswers';

/** What somebody asks for, what lies in the store, and who works for the company. */
export const OFFICE_ROWS: readonly Row[] = [
  ...eachWay('dieselRequests', ['requests diesel'], 'requests money'),
  ...eachWay(
    'payRequests',
    [
      'requests payments',
      'payments approved',
      'requests money',
      'requests unapproved',
      'requests waiting',
      'requests rejected',
      'requests advance',
      'requests salaries',
      'payments waiting',
      'payments unapproved',
      'requests',
    ],
    'requests payments money standing where details',
  ),
  ...eachWay('stock', ['stock', 'tyres balance', 'spares balance'], 'isOpen balance expenses began'),
  ...eachWay('stock', ['count', 'amount', 'balance', 'expenses', 'owing'], 'balance expenses', {
    names: ['item'],
    about: 'name',
  }),
  ...eachWay('breakdowns', ['broken'], 'trucks'),
  ...eachWay('supplierTransfers', ['transfers'], 'money balance suppliers payments goingTo comingFrom received'),
  ...eachWay('personalExpenses', ['personal'], 'expenses took paidOut'),
  ...eachWay('personalExpenses', ['took money', 'took'], 'money expenses', { names: ['owner'], about: 'name' }),
  ...eachWay(
    'monthlyExpenses',
    ['monthly', ...['unpaid', 'owing', 'debt', 'paidOut', 'amount'].map((state) => `insurance ${state}`)],
    'expenses trucks paidOut',
  ),
  ...eachWay('salaries', ['salaries'], 'staff payments expenses owed owing balance money paidOut', { ofDays: true }),
  ...eachWay('loans', ['loans'], 'staff made paidOut balance debt owed owing unpaid deducted monthly'),
  ...eachWay('deductions', ['deducted', 'nssf'], 'salaries staff money monthly', { ofDays: true }),
  ...eachWay('leave', ['leave'], 'staff drivers requests when returning', { about: 'name' }),
  ...eachWay('staffPapers', ['licences', 'contracts', 'onContract expiring'], 'papers staff contact'),
  ...eachWay('guarantors', ['guarantors'], 'staff contact'),
  ...eachWay('staff', ['staff office'], 'contact isOpen'),
  ...eachWay('bills', ['rent', 'office'], 'monthly expenses paidOut payments staff invoices'),
  ...eachWay('staff', ['staff', 'joined', 'casual', 'permanent', 'onContract'], 'contact staff drivers isOpen'),
  ...eachWay('staff', ['staff count', 'departments count'], 'staff amount'),
  // "Halima Omari yupo idara gani?"
  ...eachWay('staff', ['departments'], 'staff where', { names: ['employee'], about: 'name' }),
  ...eachWay('staff', ['count', 'who', 'which'], 'staff contact isOpen', { names: ['job'], about: 'name' }),
  ...eachWay('vehicleValues', ['trucks amount', 'trailers amount'], 'amount'),
  // "Thamani ya T 504 DWS"
  ...eachWay('vehicleValues', ['amount'], 'trucks trailers', { names: [], about: 'plate' }),
  ...eachWay('trailers', ['trailers'], 'free'),
  // "Gurudumu ni supplier wa nini?"
  ...eachWay('suppliers', ['suppliers which'], '', { names: ['supplier'], about: 'name' }),
  // "Mteja gani yuko Kigali?"
  ...PARTNERS.flatMap((whose) => eachWay(whose, [whose], 'contact where', { names: ['place'], about: 'name' })),
];
