import { businessDay } from '@/core/time/businessTime';
import type { NameKind } from '@/records/matching/mentions';

import { COST_TYPES } from '../answers/records/expenses';
import { PAPER_TYPES } from '../answers/records/papers';
import { bankDetails, bankFile, invoiceFile, invoiceMail, nameOf, ownerFile, supplierFile } from './askedFiles';
import type { AssistantAction, ReportFormat } from './assistantAction';
import type { Meaning } from './meanings';
import { type AskedFor, eachWay, listed, type Row, SENDS, SENT, tell, tellOrSend } from './requestRow';

const company = (topic: AssistantAction<'ceo_intel'>['topic'], query = ''): AssistantAction => ({
  kind: 'ceo_intel',
  topic,
  query,
});
const brief = (topic: AssistantAction<'ops_brief'>['topic'], query = ''): AssistantAction => ({
  kind: 'ops_brief',
  topic,
  query,
});
const aboutTruck = ({ plate }: AskedFor) => company('truck', plate);
const whereIs = ({ plate = '' }: AskedFor): AssistantAction => ({ kind: 'truck_location', plateQuery: plate });
const reply = (message: string): AssistantAction => ({ kind: 'reply', message });

const PARTNERS = ['customers', 'suppliers', 'owners'] as const;
const MOVED = 'banks money movements payments expenses';
const DEBTS = 'debt balance orders unpaid money payments repair most howLong longest when';
const ANYBODY: readonly NameKind[] = ['customer', 'supplier', 'bank', 'owner'];
const REACHED: readonly NameKind[] = ['customer', 'supplier', 'owner', 'driver'];
const ORDERED: readonly NameKind[] = ['supplier', 'company'];
const BUSINESS: readonly NameKind[] = ['customer', 'company'];
const ON_THE_ROAD =
  'made took waiting howLong isOpen underWay trucks where goingTo comingFrom returning customers drivers trips report';

/** An invoice's number begins with letters, a trip's has only digits. */
const LETTERED = /^[a-z]/i;

/** How far a trip has come. */
const STAGES = ['loading', 'offloading', 'atBorder', 'arrived', 'notArrived', 'notOffloaded', 'crossed'];

/** From the first to the last: the first that fits answers. */
export const ROWS: readonly Row[] = [
  // Files and mails.
  {
    needs: '',
    heeds: `invoices customers paid unpaid report when received owed suppliers trucks balance half isOpen debt details orders ${SENDS}`,
    names: ['customer'],
    about: 'number',
    answer: aboutNumber,
  },
  // "HC-0335 na QT-0378 zina salio?"
  ...eachWay('invoices', [''], 'received money when trucks trips', {
    about: 'number',
    answer: (asked) =>
      LETTERED.test(asked.number ?? '') || asked.says.includes('invoices') ? tellOrSend('invoices')(asked) : null,
  }),
  ...['invoices mail whatsapp', 'invoices file'].map(
    (needs): Row => ({
      needs,
      heeds: `unpaid paid owed statement ${SENDS}`,
      names: BUSINESS,
      ofDays: true,
      answer: invoiceFile,
    }),
  ),
  ...['statement whatsapp', 'statement file'].map(
    (needs): Row => ({
      needs,
      heeds: `unpaid paid ${SENDS}`,
      names: BUSINESS,
      about: 'name',
      ofDays: true,
      answer: invoiceFile,
    }),
  ),
  { needs: 'invoices mail', heeds: 'unpaid paid owed', names: BUSINESS, ofDays: true, answer: invoiceMail },
  {
    needs: 'statement mail',
    heeds: 'unpaid paid invoices',
    names: BUSINESS,
    about: 'name',
    ofDays: true,
    answer: invoiceMail,
  },
  {
    needs: 'report',
    heeds: `owners trucks statement balance ${SENDS}`,
    names: ['owner', 'customer', 'supplier'],
    about: 'name',
    answer: reportOf,
  },
  // Their report is of all days.
  {
    needs: 'report',
    heeds: 'owners mail',
    names: ['owner'],
    about: 'name',
    ofDays: true,
    answer: (asked) => (asked.period && !asked.says.includes('mail') ? tell('result')(asked) : null),
  },
  { needs: 'statement', heeds: `owners ${SENDS}`, names: ['owner'], about: 'name', answer: ownerFile },
  {
    needs: 'file',
    heeds: `report statement balance ${SENDS}`,
    names: ['supplier'],
    about: 'name',
    answer: supplierFile,
  },
  // "Supplier statement QIM" wants to check theirs.
  { needs: 'statement', heeds: 'report balance', names: ['supplier'], about: 'name', answer: ownStatement },
  { needs: 'details', heeds: `banks ${SENDS}`, names: ['bank'], about: 'name', inDollars: true, answer: bankDetails },
  {
    needs: 'file',
    heeds: `report statement balance ${SENDS}`,
    names: ['bank'],
    about: 'name',
    inDollars: true,
    answer: bankFile,
  },
  {
    needs: 'owners report mail',
    heeds: SENDS,
    answer: () =>
      reply('Ripoti ya mmiliki yupi? Andika jina lake, mfano "Nitumie ripoti ya truck owner Mariam Shayo".'),
  },
  ...['owed', 'debt', 'unpaid'].flatMap((state): readonly Row[] => [
    { needs: `${state} mail`, heeds: 'customers debt file', names: ['customer'], about: 'name', answer: invoiceMail },
    {
      needs: `${state} file`,
      heeds: 'customers debt whatsapp',
      names: ['customer'],
      about: 'name',
      answer: invoiceFile,
    },
  ]),

  // One truck.
  { needs: 'open', heeds: 'trucks', about: 'plate', answer: aboutTruck },
  { needs: 'drivers where', heeds: 'trucks underWay arrived', about: 'plate', answer: aboutTruck },
  ...eachWay(
    'trucks',
    ['who', 'owners', 'companies', 'drivers', 'contact', 'call', 'trailers', 'noDriver', 'noTrailer'],
    'contact call',
    { about: 'plate' },
  ),
  ...eachWay('trips', ['trips', 'customers', 'comingFrom', 'goingTo', 'howLong'], ON_THE_ROAD, { about: 'plate' }),
  ...['where', ''].map(
    (needs): Row => ({
      needs,
      heeds: 'trucks underWay atBorder arrived',
      // "Bado iko Kasumulu?" is answered with where it is.
      names: needs ? [] : ['place', 'origin', 'destination'],
      about: needs ? 'plate' : 'name',
      ofTruck: true,
      answer: (asked) => (asked.plate ? whereIs(asked) : null),
    }),
  ),
  ...['loading', 'offloading', 'atBorder'].map(
    (needs): Row => ({
      needs,
      heeds: 'trucks where',
      about: 'plate',
      answer: (asked) => tell('trips')({ ...asked, says: ['trips', 'where'] }),
    }),
  ),
  { needs: 'report', heeds: 'trucks', about: 'plate', answer: aboutTruck },
  // "T 219 EBL imefungwa kwenye gari gani?"
  ...eachWay('trucks', ['trucks which'], 'closed', { about: 'plate' }),

  { needs: 'papers expiring', heeds: 'trucks', answer: () => brief('documents') },
  { needs: 'watch', answer: () => brief('trip_watch') },
  // "Bima ya T 221 DVF imebakiza siku ngapi?"
  ...eachWay('papers', [...PAPER_TYPES], 'papers expiring trucks balance owed howLong', { about: 'plate' }),
  // "Hati za QIM" are those of its trucks, whoever else is called so.
  ...[['company', 'owner', 'driver'] as const, ['supplier'] as const].flatMap((names) =>
    eachWay('papers', [...PAPER_TYPES, 'papers'], 'papers expiring trucks', { names }),
  ),

  // What somebody asks for, and what lies in the store.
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
  ...eachWay('stock', ['stock', 'tyres balance', 'spares balance'], 'isOpen balance'),
  ...eachWay('stock', ['count', 'amount', 'balance', 'expenses'], 'balance expenses', {
    names: ['item'],
    about: 'name',
  }),
  ...eachWay('breakdowns', ['broken'], 'trucks'),
  ...eachWay('supplierTransfers', ['transfers'], 'money balance suppliers payments'),
  ...eachWay('personalExpenses', ['personal'], 'expenses took paidOut'),
  ...eachWay('personalExpenses', ['took money', 'took'], 'money expenses', { names: ['owner'], about: 'name' }),
  ...eachWay(
    'monthlyExpenses',
    ['monthly', ...['unpaid', 'owing', 'debt', 'paidOut'].map((state) => `insurance ${state}`)],
    'expenses trucks paidOut',
  ),
  ...eachWay('salaries', ['salaries'], 'staff payments expenses owed owing balance money paidOut', { ofDays: true }),
  ...eachWay('loans', ['loans'], 'staff made paidOut balance debt owed owing unpaid deducted monthly'),
  ...eachWay('deductions', ['deducted', 'nssf'], 'salaries staff money monthly', { ofDays: true }),
  ...eachWay('leave', ['leave'], 'staff drivers requests when returning', { about: 'name' }),
  ...eachWay('staffPapers', ['licences', 'contracts', 'onContract expiring'], 'papers staff contact'),
  ...eachWay('guarantors', ['guarantors'], 'staff contact'),
  ...eachWay('bills', ['rent', 'office'], 'monthly expenses paidOut payments staff'),
  ...eachWay('staff', ['staff', 'joined'], 'contact staff drivers isOpen'),
  ...eachWay('staff', ['staff count'], 'staff amount'),
  ...eachWay('staff', ['count', 'who', 'which'], 'staff contact isOpen', { names: ['job'], about: 'name' }),
  ...eachWay('vehicleValues', ['trucks amount', 'trailers amount'], 'amount'),
  ...eachWay('trailers', ['trailers'], 'free'),
  // "Mteja gani yuko Kigali?"
  ...PARTNERS.flatMap((whose) => eachWay(whose, [whose], 'contact where', { names: ['place'], about: 'name' })),

  // What the road costs.
  ...eachWay('moves', ['expenses'], 'expenses', { names: ['bank'], about: 'name', answer: leftUs }),
  ...eachWay('expenses', ['expenses', 'atBorder paidOut', 'atBorder amount'], 'trips paidOut where goingTo comingFrom'),
  ...eachWay(
    'expenses',
    COST_TYPES.filter((type) => type !== 'atBorder'),
    'expenses paidOut trips where goingTo comingFrom',
    { names: ['company', 'supplier'] },
  ),

  // Two questions about one customer have one answer.
  {
    needs: 'trips owed',
    heeds: 'isOpen money underWay debt',
    names: ['customer'],
    about: 'name',
    answer: howStands,
  },
  { needs: 'trips noInvoice', answer: () => ({ kind: 'list_routes_without_invoice' }) },
  ...eachWay('unbilled', ['trips noInvoice']),
  ...eachWay('trips', ['trips'], ON_THE_ROAD),

  ...eachWay('result', ['profit', 'loss', 'income expenses'], 'profit loss income expenses or goingTo comingFrom'),
  ...eachWay('invoices', ['income'], 'invoices made'),
  // "Mteja wetu mkubwa ni nani?"
  ...eachWay('invoices', ['customers most', 'customers least'], 'each', { names: ['company'] }),

  // "Jumla iliyoingia account zote" is more than what customers paid.
  ...eachWay('moves', ['banks received'], MOVED, { names: ['bank'] }),

  // What customers owe, and have paid.
  { needs: 'owed owing', heeds: 'debt customers suppliers or money most', answer: tell('allDebts') },
  { needs: 'owed owing', heeds: 'debt or', names: ANYBODY, about: 'name', answer: debtsOf },
  {
    needs: 'owed',
    heeds: 'debt most customers money',
    tells: ['which', 'who', 'amount'],
    answer: () => company('owed_to_us'),
  },
  ...eachWay('invoices', ['invoices'], 'isOpen late longest wentOut made trips began'),
  ...eachWay('received', ['received', 'payments customers'], 'payments invoices paid', { answer: ofCustomers }),
  ...eachWay('received', ['paid', 'payments'], 'paid payments', { about: 'name', answer: ofCustomers }),
  ...eachWay('invoices', ['owed', 'debtors'], 'customers'),

  // What the company owes, and is owed.
  { needs: 'owed', heeds: DEBTS, names: ['owner'], about: 'name', answer: tell('ownerPosition') },
  ...eachWay('ownerBalances', ['owners owing', 'owners owed', 'owners debt', 'owners balance'], 'debt balance', {
    names: [],
    // Their report is a file of its own.
    answer: (asked) =>
      asked.isByMail || asked.says.some((said) => said === 'report' || SENT.includes(said))
        ? null
        : tell('ownerBalances')(asked),
  }),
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
  // "What is still open?"
  { needs: 'isOpen', names: ['customer', 'supplier'], about: 'name', answer: debtsOf },
  ...eachWay('invoices', ['debt', 'unpaid customers'], 'customers', { names: BUSINESS }),
  { needs: 'owing', heeds: 'debt suppliers money most', answer: () => company('we_owe') },
  { needs: 'debt suppliers', heeds: 'money most', answer: () => company('we_owe') },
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
    answer: (asked) => (asked.period ? tellOrSend('expenses')(asked) : null),
  }),
  ...eachWay('orders', ['orders'], 'payments made received paidOut stock amount'),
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

  // What there is.
  // "Malipo ya jana" came in or went out.
  ...eachWay('moves', ['payments'], '', {
    names: ['bank'],
    answer: (asked) =>
      isOfOtherDays(asked) || asked.names.length > 0 || asked.currency ? tellOrSend('moves')(asked) : null,
  }),
  { needs: 'selcom', heeds: 'balance money amount banks', answer: tell('banks') },
  ...eachWay('moves', ['received', 'wentOut', 'transfers'], `${MOVED} comingFrom goingTo`, {
    names: ['bank'],
    about: 'name',
  }),
  ...eachWay(
    'moves',
    [
      ...['movements', 'withdrawals', 'fees', 'paidOut', 'paid suppliers', 'wentOut owners', 'selcom wentOut'],
      ...['banks received', 'banks wentOut', 'banks transfers'],
    ],
    MOVED,
    { names: ['bank'] },
  ),
  {
    needs: 'balance',
    heeds: 'banks money balance compare most least or',
    names: ['bank', 'company'],
    ofDays: true,
    inDollars: true,
    tellsAll: true,
    answer: (asked) => (asked.period ? tell('bankDays')(asked) : null),
  },
  ...eachWay('supplierFunds', ['suppliers balance', 'suppliers money'], 'balance debt'),
  ...['balance', 'money'].map(
    (needs): Row => ({
      needs,
      heeds: 'balance money debt payments where companies',
      names: ANYBODY,
      about: 'name',
      inDollars: true,
      tellsAll: true,
      answer: balanceOf,
    }),
  ),
  ...['balance', 'cash'].map(
    (needs): Row => ({ needs, heeds: 'banks money balance cash', inDollars: true, answer: tell('banks') }),
  ),
  {
    needs: 'banks',
    heeds: 'money amount balance closed isOpen',
    names: ['bank', 'company'],
    inDollars: true,
    tellsAll: true,
    answer: money,
  },
  ...['money', 'amount'].map(
    (needs): Row => ({
      needs,
      heeds: 'banks money',
      names: ['bank'],
      about: 'name',
      inDollars: true,
      tellsAll: true,
      answer: tell('banks'),
    }),
  ),
  ...['trucks', 'drivers'].map(
    (whose): Row => ({
      needs: `${whose} notPosted`,
      heeds: 'where trucks',
      answer: ({ says }) => ({ kind: 'fleet_ops', operation: 'stale_positions', query: says.join(' ') }),
    }),
  ),
  ...eachWay('trips', ['howLong'], ON_THE_ROAD, { about: 'name' }),
  ...eachWay('trips', ['standing'], ON_THE_ROAD),
  ...eachWay('trucks', ['trucks free'], 'noTrip', { names: ['company', 'owner'], about: 'name' }),
  ...eachWay('trucks', ['trucks where', 'where'], 'where', { names: ['driver'], about: 'name' }),
  ...eachWay('trucks', ['trucks', 'drivers'], 'contact open', { names: ['owner', 'driver', 'company'], about: 'name' }),
  ...eachWay('owners', ['owners count'], 'trucks', { names: [] }),
  ...eachWay('trucks', ['trucks noDriver', 'trucks noTrailer', 'trucks owners'], 'where'),
  { needs: 'trucks noTrip', heeds: 'free', answer: () => company('free_trucks') },
  ...eachWay('trucks', ['trucks noTrip'], 'where', { ofDays: true }),
  ...eachWay('staff', ['drivers count'], '', { names: [] }),
  ...eachWay('drivers', ['drivers'], 'contact', { names: [] }),
  ...eachWay('trucks', ['trucks count'], '', { names: [] }),
  ...PARTNERS.flatMap((whose) => eachWay(whose, [`${whose} count`], '', { names: ['place'] })),
  ...eachWay('trips', ['trucks', 'drivers'], ON_THE_ROAD, { about: 'name' }),
  ...eachWay(
    'trips',
    ['underWay', 'late', ...STAGES, 'where'].map((state) => `trucks ${state}`),
    `${ON_THE_ROAD} standing`,
  ),

  // "Zipi zinapakia?" Whoever asks what goes on wants no list of trips.
  ...eachWay('trips', STAGES, `${ON_THE_ROAD} standing`),
  ...eachWay('trips', ['underWay'], ON_THE_ROAD, { tells: ['count', 'who'] }),
  // "Kigali zipo ngapi?", "nani yupo Rusumo?", "nani anaenda Kigali?"
  ...eachWay('trips', ['count', 'who', 'which'], 'goingTo comingFrom', {
    names: ['place'],
    about: 'name',
    answer: (asked) => tellOrSend('trips')({ ...asked, says: [...asked.says, 'where'] }),
  }),
  ...eachWay('trips', ['who', 'which', 'where'], 'goingTo comingFrom', {
    names: ['origin', 'destination'],
    about: 'name',
  }),

  // A subject and nothing else is its list.
  ...(['trucks', 'customers', 'suppliers', 'banks'] as const).map(
    (moduleId): Row => ({ needs: moduleId, answer: ({ says }) => (says.length === 1 ? opens(moduleId) : null) }),
  ),

  // Somebody.
  ...PARTNERS.flatMap((whose) => eachWay(whose, [`${whose} contact`], 'call contact where', { names: ['place'] })),
  ...['contact', 'call'].map(
    (needs): Row => ({
      needs,
      heeds: 'call contact mail',
      names: REACHED,
      about: 'name',
      tellsAll: 'anybody',
      answer: tell('contacts'),
    }),
  ),
  ...eachWay('staff', ['contact', 'call'], 'contact', { names: ['employee'], about: 'name' }),
  // "Jackson Msangi anarudi lini?"
  ...eachWay('leave', ['returning when'], 'staff', { about: 'name' }),
  {
    needs: 'statement',
    heeds: 'invoices customers',
    names: ['customer'],
    about: 'name',
    answer: (asked) => ({
      kind: 'navigate_module',
      moduleId: 'customers',
      searchQuery: nameOf(asked),
      hint: 'customer_statement',
    }),
  },
  { needs: 'report', heeds: 'details', names: ANYBODY, about: 'name', answer: howStands },
  { needs: 'details', names: ANYBODY, about: 'name', answer: howStands },
  { needs: 'where', names: ['customer', 'supplier'], about: 'name', answer: tell('contacts') },
  // "Brake pads zipo?"
  ...eachWay('stock', ['', 'balance'], 'balance isOpen', { names: ['item'], about: 'name' }),
  { needs: 'mail', names: REACHED, about: 'name', answer: tell('contacts') },
  { needs: '', names: [...ANYBODY, 'driver'], about: 'name', inDollars: true, answer: howStands },
  // "Zilizoko Morogoro"
  ...eachWay('trips', [''], 'goingTo comingFrom', { names: ['place', 'origin', 'destination'], about: 'name' }),
];

/** "Malipo leo" asks what there is to be paid. */
function isOfOtherDays({ period }: AskedFor): boolean {
  return period !== undefined && period.from !== businessDay();
}

function opens(moduleId: string): AssistantAction {
  return { kind: 'navigate_module', moduleId, hint: 'bare_module_name' };
}

/** The owner's report is a file; how a customer or a supplier stands is told. */
function reportOf(asked: AskedFor): AssistantAction | null {
  const isFile = asked.format !== undefined || asked.says.some((meaning) => SENT.includes(meaning));
  switch (asked.names[0]?.kind) {
    case 'owner':
      return ownerFile(asked);
    case 'supplier':
      return isFile ? supplierFile(asked) : howStands(asked);
    default:
      return isFile ? null : howStands(asked);
  }
}

function debtsOf(asked: AskedFor): AssistantAction {
  const topics = { customer: 'invoices', supplier: 'owedToSupplier' } as const;
  const kind = asked.names[0]?.kind;
  const debts = { ...asked, says: ['unpaid'] as const };
  return kind === 'customer' || kind === 'supplier' ? tell(topics[kind])(debts) : tell('ownerPosition')(asked);
}

function balanceOf(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'bank') return tell('banks')(asked);
  return kind === 'supplier' ? tell('supplierFunds')(asked) : debtsOf(asked);
}

function howStands(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'customer') return company('customer', nameOf(asked));
  return kind === 'driver' ? tell('trucks')(asked) : balanceOf(asked);
}

function aboutNumber(asked: AskedFor): AssistantAction | null {
  if (/^so\b/i.test(asked.number ?? '')) return tell('orders')(asked);
  if (/^pr\b/i.test(asked.number ?? '')) return tell('payRequests')(asked);
  // "Invoice yake?" of a trip is that for the trip.
  if (!LETTERED.test(asked.number ?? '')) return asked.says.includes('invoices') ? tellOrSend('invoices')(asked) : null;
  if (!asked.says.some((meaning) => SENT.includes(meaning))) return tell('invoice')(asked);
  return { kind: 'navigate_module', moduleId: 'invoices', searchQuery: asked.number, hint: 'bare_module_name' };
}

const creditors = (format: ReportFormat): AssistantAction => ({ kind: 'export_data', moduleId: 'creditors', format });

/** What came into a bank is more than what customers paid. */
function ofCustomers(asked: AskedFor): AssistantAction | null {
  const isOf = (...kinds: readonly NameKind[]) => asked.names.some(({ kind }) => kinds.includes(kind));
  return isOf('bank') && !isOf('customer') ? null : tellOrSend('received')(asked);
}

const GOT: readonly Meaning[] = ['received', 'paid', 'payments', 'expenses'];

function leftUs(asked: AskedFor): AssistantAction | null {
  return tellOrSend('moves')({ ...asked, says: [...asked.says.filter((said) => !GOT.includes(said)), 'paidOut'] });
}

function ownStatement(asked: AskedFor): AssistantAction | null {
  return asked.says.includes('suppliers') ? null : supplierFile(asked);
}

/** "Benki" alone opens them. */
function money(asked: AskedFor): AssistantAction | null {
  return asked.says.some((meaning) => meaning !== 'banks') ? tell('banks')(asked) : null;
}
