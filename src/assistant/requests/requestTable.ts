import { businessDay } from '@/core/time/businessTime';
import type { NameKind } from '@/records/matching/mentions';

import { COST_TYPES } from '../answers/records/expenses';
import { PAPER_TYPES } from '../answers/records/papers';
import { heededBy, namedIn, toldBy } from '../answers/records/recordList';
import { recordLists } from '../answers/records/tellRecords';
import { bankDetails, bankFile, invoiceFile, invoiceMail, nameOf, ownerFile, supplierFile } from './askedFiles';
import type { Meaning } from './askedWords';
import type { AskedRecords, AssistantAction, RecordTopic, ReportFormat } from './assistantAction';

/** What a request says, with everybody whom it names found in the records. */
export interface AskedFor extends AskedRecords {
  readonly says: readonly Meaning[];
  readonly format?: ReportFormat;
  readonly isByMail: boolean;
}

/** A request that is answered so, when it says all of `needs`, and nothing that the answer doesn't heed. */
export interface Row {
  readonly needs: string;
  readonly heeds?: string;
  /** Whom it may be about; the first kind that a name fits is meant. */
  readonly names?: readonly NameKind[];
  /** Without one of these, there is nothing to answer. */
  readonly about?: 'name' | 'plate' | 'number';
  /** It may be about one truck, or one number. */
  readonly ofTruck?: boolean;
  readonly ofNumber?: boolean;
  /** Its figures may be those of other days than today. */
  readonly ofDays?: boolean;
  /** Or only those in dollars. */
  readonly inDollars?: boolean;
  /** Or those above an amount, or the largest few. */
  readonly limited?: boolean;
  /** What can be left out of it. */
  readonly excepts?: string;
  /** Tells of several who go by one name; "anybody" also of an owner and a driver. */
  readonly tellsAll?: boolean | 'anybody';
  /** What can be asked of it, where that isn't everything: "kiasi gani" of something without an amount. */
  readonly tells?: readonly Meaning[];
  readonly answer: (asked: AskedFor) => AssistantAction | null;
}

const SENT: readonly Meaning[] = ['mail', 'whatsapp', 'file'];
const SENDS = SENT.join(' ');

const tell =
  (about: RecordTopic) =>
  ({ format, isByMail, ...asked }: AskedFor): AssistantAction => ({ kind: 'tell_records', about, ...asked });

/** In the chat, or as a file with the same rows. */
const tellOrSend =
  (about: RecordTopic) =>
  (asked: AskedFor): AssistantAction | null => {
    const { format, isByMail, ...records } = asked;
    // "Mmiliki wa T 103 DQC ana magari mangapi?" isn't about that truck alone.
    if (about === 'trucks' && asked.plate && ['trucks', 'count'].every((word) => asked.says.includes(word as Meaning)))
      return null;
    const isFile = format !== undefined || ['file', 'whatsapp'].some((word) => records.says.includes(word as Meaning));
    if (!isFile && !isByMail) return tell(about)(asked);
    const file = { kind: 'export_records', about, format: format ?? (isByMail ? 'xlsx' : 'pdf'), ...records } as const;
    return isByMail ? { kind: 'email_file', file } : file;
  };

/** What a list can be asked: the list itself says what it heeds. */
function listed(topic: keyof typeof recordLists, needs: string, heeds = '', more: Partial<Row> = {}): Row {
  const list = recordLists[topic];
  const of = ('of' in list && list.of) || {};
  const isOfMoney = 'moneyOf' in list;
  return {
    needs,
    heeds: `${heededBy(list).join(' ')} ${SENDS} report ${heeds}`,
    names: namedIn(list),
    ofTruck: 'truck' in of,
    ofNumber: 'number' in of,
    ofDays: 'dayOf' in list,
    inDollars: 'inDollars' in list,
    limited: isOfMoney,
    excepts: ('only' in list ? (list.only ?? []) : []).flatMap(Object.keys).join(' '),
    tells: toldBy(list),
    tellsAll: true,
    answer: tellOrSend(topic),
    ...more,
  };
}

/** The same list, asked for in several ways. */
const eachWay = (topic: keyof typeof recordLists, ways: readonly string[], heeds = '', more?: Partial<Row>) =>
  ways.map((needs) => listed(topic, needs, heeds, more));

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

const DEBTS = 'debt balance orders unpaid money most howLong longest when';
const ANYBODY: readonly NameKind[] = ['customer', 'supplier', 'bank', 'owner'];
const REACHED: readonly NameKind[] = ['customer', 'supplier', 'owner', 'driver'];
const ORDERED: readonly NameKind[] = ['supplier', 'company'];
const BUSINESS: readonly NameKind[] = ['customer', 'company'];
const ON_THE_ROAD =
  'made took waiting howLong isOpen underWay trucks where goingTo comingFrom customers drivers trips report';

/** From the first to the last: the first that fits answers. */
export const ROWS: readonly Row[] = [
  // Files and mails.
  {
    needs: '',
    heeds: `invoices customers paid unpaid report when received owed trucks ${SENDS}`,
    names: ['customer'],
    about: 'number',
    answer: aboutNumber,
  },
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

  { needs: 'papers expiring', heeds: 'trucks', answer: () => brief('documents') },
  { needs: 'watch', answer: () => brief('trip_watch') },
  ...eachWay('papers', [...PAPER_TYPES, 'papers'], 'papers expiring trucks'),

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
    'requests payments money',
  ),
  ...eachWay('stock', ['stock', 'tyres balance', 'spares balance'], 'isOpen balance'),
  ...eachWay('breakdowns', ['broken'], 'trucks'),
  ...eachWay('supplierTransfers', ['transfers'], 'money balance suppliers payments'),
  ...eachWay('personalExpenses', ['personal'], 'expenses took paidOut'),
  ...eachWay('personalExpenses', ['took money', 'took'], 'money expenses', { names: ['owner'], about: 'name' }),
  ...eachWay('monthlyExpenses', ['monthly'], 'expenses trucks'),
  ...eachWay('salaries', ['salaries'], 'staff payments expenses owed owing balance money', { ofDays: true }),
  { needs: 'deducted', heeds: 'salaries staff money', names: ['employee'], about: 'name', answer: tell('salaries') },
  {
    needs: 'loans',
    heeds: 'staff balance debt owed unpaid',
    names: ['employee'],
    about: 'name',
    answer: tell('loans'),
  },
  ...eachWay('staff', ['staff', 'joined'], 'contact staff drivers'),
  ...eachWay('staff', ['count', 'who', 'which'], 'staff contact', { names: ['job'], about: 'name' }),
  ...eachWay('trailers', ['trailers'], 'free'),

  // What the road costs.
  {
    needs: 'expenses',
    heeds: 'banks money paidOut',
    names: ['bank'],
    about: 'name',
    ofDays: true,
    inDollars: true,
    answer: (asked) => tell('bankDays')({ ...asked, says: ['wentOut'] }),
  },
  ...eachWay('expenses', ['expenses', 'atBorder paidOut', 'atBorder amount'], 'trips paidOut'),
  ...eachWay(
    'expenses',
    COST_TYPES.filter((type) => type !== 'atBorder'),
    'expenses paidOut trips',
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

  ...['profit', 'loss', 'income expenses'].map(
    (needs): Row => ({
      needs,
      heeds: 'profit loss income expenses trucks owners companies trips most least each',
      names: ['owner', 'company'],
      ofTruck: true,
      ofNumber: true,
      ofDays: true,
      answer: tell('result'),
    }),
  ),
  ...eachWay('invoices', ['income'], 'invoices made'),

  // What customers owe, and have paid.
  { needs: 'owed owing', heeds: 'debt customers suppliers or money most', answer: tell('allDebts') },
  { needs: 'owed owing', heeds: 'debt or', names: ANYBODY, about: 'name', answer: debtsOf },
  {
    needs: 'owed',
    heeds: 'debt most customers money',
    tells: ['which', 'who', 'amount'],
    answer: () => company('owed_to_us'),
  },
  ...eachWay('invoices', ['invoices'], 'isOpen late longest wentOut made trips'),
  ...eachWay('received', ['received', 'payments customers'], 'payments invoices paid'),
  ...eachWay('received', ['paid', 'payments'], 'paid payments', { about: 'name' }),
  ...eachWay('invoices', ['owed', 'debtors'], 'customers'),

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
  // "What is still open?"
  { needs: 'isOpen', names: ['customer', 'supplier'], about: 'name', answer: debtsOf },
  ...eachWay('invoices', ['debt', 'unpaid customers'], 'customers', { names: BUSINESS }),
  { needs: 'owing', heeds: 'debt suppliers money most', answer: () => company('we_owe') },
  { needs: 'debt suppliers', heeds: 'money most', answer: () => company('we_owe') },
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
  ...eachWay('orders', ['orders'], 'payments made received'),
  {
    needs: 'paidOut',
    heeds: 'payments when last money suppliers orders',
    names: ['supplier'],
    about: 'name',
    ofDays: true,
    answer: tell('paidToSupplier'),
  },
  {
    needs: 'paid amount',
    heeds: 'payments money suppliers',
    names: ['supplier'],
    about: 'name',
    ofDays: true,
    answer: tell('paidToSupplier'),
  },
  { needs: 'canPay', heeds: 'suppliers orders debt', names: ['supplier'], answer: (a) => brief('pay_fit', nameOf(a)) },

  // What there is.
  // "Malipo ya jana" came in or went out.
  {
    needs: 'payments',
    heeds: 'banks',
    names: ['bank'],
    ofDays: true,
    inDollars: true,
    tellsAll: true,
    answer: (asked) => (isOfOtherDays(asked) ? tell('bankDays')(asked) : null),
  },
  ...['movements', 'banks received', 'banks wentOut', 'banks paidOut', 'balance', 'received', 'wentOut', 'paidOut'].map(
    (needs): Row => ({
      needs,
      heeds: 'banks money balance received wentOut paidOut movements payments',
      names: ['bank'],
      ofDays: true,
      inDollars: true,
      tellsAll: true,
      about: ['received', 'wentOut', 'paidOut'].includes(needs) ? 'name' : undefined,
      answer: bankDays,
    }),
  ),
  ...eachWay('supplierFunds', ['suppliers balance', 'suppliers money'], 'balance debt'),
  ...['balance', 'money'].map(
    (needs): Row => ({
      needs,
      heeds: 'balance money debt where companies',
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
    heeds: 'money amount balance',
    names: ['bank'],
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
  ...eachWay('trips', ['howLong', 'trucks standing'], `${ON_THE_ROAD} standing`, { about: 'name' }),
  ...eachWay('trucks', ['trucks free'], 'noTrip', { names: ['company', 'owner'], about: 'name' }),
  ...eachWay('trucks', ['trucks where', 'where'], 'where', { names: ['driver'], about: 'name' }),
  ...eachWay('trucks', ['trucks', 'drivers'], 'contact open', { names: ['owner', 'driver', 'company'], about: 'name' }),
  { needs: 'owners count', heeds: 'trucks', answer: tell('howMany') },
  ...eachWay('trucks', ['trucks noDriver', 'trucks noTrailer', 'trucks owners'], 'where'),
  { needs: 'trucks noTrip', heeds: 'free', answer: () => company('free_trucks') },
  ...eachWay('trucks', ['trucks noTrip'], 'where', { ofDays: true }),
  ...eachWay('drivers', ['drivers'], 'contact', { names: [] }),
  ...eachWay('trucks', ['trucks count'], '', { names: [] }),
  ...['customers', 'suppliers', 'owners'].map((needs): Row => ({ needs: `${needs} count`, answer: tell('howMany') })),
  ...eachWay('trips', ['trucks', 'drivers'], ON_THE_ROAD, { about: 'name' }),
  ...eachWay(
    'trips',
    ['underWay', 'late', 'loading', 'offloading', 'atBorder', 'arrived', 'notArrived', 'notOffloaded', 'where'].map(
      (state) => `trucks ${state}`,
    ),
    `${ON_THE_ROAD} standing`,
  ),

  // "Zipi zinapakia?" Whoever asks what goes on wants no list of trips.
  ...eachWay(
    'trips',
    ['loading', 'offloading', 'atBorder', 'arrived', 'notArrived', 'notOffloaded'],
    `${ON_THE_ROAD} standing`,
  ),
  ...eachWay('trips', ['underWay'], ON_THE_ROAD, { tells: ['count', 'who'] }),
  // "Kigali zipo ngapi?", "nani yupo Rusumo?", "nani anaenda Kigali?"
  ...eachWay('trips', ['count', 'who', 'which'], 'goingTo comingFrom', {
    names: ['place'],
    about: 'name',
    answer: (asked) => tellOrSend('trips')({ ...asked, says: [...asked.says, 'where'] }),
  }),
  ...eachWay('trips', ['who', 'which'], 'goingTo comingFrom', { names: ['origin', 'destination'], about: 'name' }),

  // A subject and nothing else is its list.
  ...(['trucks', 'customers', 'suppliers', 'banks'] as const).map(
    (moduleId): Row => ({ needs: moduleId, answer: ({ says }) => (says.length === 1 ? opens(moduleId) : null) }),
  ),

  // Somebody.
  ...['customers', 'suppliers', 'owners'].map(
    (whose): Row => ({ needs: `${whose} contact`, heeds: 'call', answer: tell('contacts') }),
  ),
  { needs: 'customers file contact', heeds: SENDS, answer: (asked) => listFile('customers', asked) },
  { needs: 'suppliers file contact', heeds: SENDS, answer: (asked) => listFile('suppliers', asked) },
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
  { needs: 'mail', names: REACHED, about: 'name', answer: tell('contacts') },
  { needs: '', names: [...ANYBODY, 'driver'], about: 'name', inDollars: true, answer: howStands },
];

/** "Malipo leo" asks what there is to be paid. */
function isOfOtherDays({ period }: AskedFor): boolean {
  return period !== undefined && period.from !== businessDay();
}

function opens(moduleId: string): AssistantAction {
  return { kind: 'navigate_module', moduleId, hint: 'bare_module_name' };
}

const listFile = (moduleId: string, { format = 'pdf' }: AskedFor): AssistantAction => ({
  kind: 'export_data',
  moduleId,
  format,
});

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

function aboutNumber(asked: AskedFor): AssistantAction {
  if (/^so\b/i.test(asked.number ?? '')) return tell('orders')(asked);
  if (!asked.says.some((meaning) => SENT.includes(meaning))) return tell('invoice')(asked);
  return { kind: 'navigate_module', moduleId: 'invoices', searchQuery: asked.number, hint: 'bare_module_name' };
}

/** Of today, "salio" is what lies there now. */
function bankDays(asked: AskedFor): AssistantAction | null {
  const isOfMoves = ['movements', 'received', 'wentOut', 'paidOut'].some((word) =>
    asked.says.includes(word as Meaning),
  );
  return isOfMoves || asked.period ? tell('bankDays')(asked) : null;
}

function ownStatement(asked: AskedFor): AssistantAction | null {
  return asked.says.includes('suppliers') ? null : supplierFile(asked);
}

/** "Benki" alone opens them. */
function money(asked: AskedFor): AssistantAction | null {
  return asked.says.some((meaning) => meaning !== 'banks') ? tell('banks')(asked) : null;
}
