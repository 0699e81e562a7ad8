import type { NameKind } from '@/records/matching/mentions';

import { COST_TYPES } from '../answers/records/expenses';
import { PAPER_TYPES } from '../answers/records/papers';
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
  /** Its figures may be those of other days than today. */
  readonly ofDays?: true;
  /** Tells of several who go by one name. */
  readonly tellsAll?: true;
  readonly answer: (asked: AskedFor) => AssistantAction | null;
}

const tell =
  (about: RecordTopic) =>
  ({ says, names, plate, number, period, currency }: AskedFor): AssistantAction => ({
    kind: 'tell_records',
    about,
    says,
    names,
    plate,
    number,
    period,
    currency,
  });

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
const whereIs = ({ plate = '' }: AskedFor): AssistantAction => ({ kind: 'truck_location', plateQuery: plate });
const reply = (message: string): AssistantAction => ({ kind: 'reply', message });

const DEBTS = 'debt balance orders unpaid money most';
const ANYBODY: readonly NameKind[] = ['customer', 'supplier', 'bank', 'owner'];
const REACHED: readonly NameKind[] = ['customer', 'supplier', 'owner', 'driver'];
const ORDERED: readonly NameKind[] = ['supplier', 'company'];
const BUSINESS: readonly NameKind[] = ['customer', 'company'];
const ON_THE_ROAD: readonly NameKind[] = ['customer', 'place', 'owner', 'driver'];
const TRIP_STATES =
  'goingTo comingFrom isOpen underWay closed expired arrived late loading offloading atBorder trucks trips where drivers open last most longest began';
const SENT: readonly Meaning[] = ['mail', 'whatsapp', 'file'];
const SENDS = SENT.join(' ');

/** From the first to the last: the first that fits answers. */
export const ROWS: readonly Row[] = [
  // Files and mails.
  {
    needs: '',
    heeds: `invoices paid unpaid report when received owed ${SENDS}`,
    names: ['customer'],
    about: 'number',
    answer: aboutNumber,
  },
  {
    needs: 'invoices mail whatsapp',
    heeds: `unpaid paid owed ${SENDS}`,
    names: BUSINESS,
    ofDays: true,
    answer: invoiceFile,
  },
  {
    needs: 'statement whatsapp',
    heeds: `unpaid paid ${SENDS}`,
    names: BUSINESS,
    about: 'name',
    ofDays: true,
    answer: invoiceFile,
  },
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
    needs: 'invoices file',
    heeds: `unpaid paid owed ${SENDS} statement`,
    names: BUSINESS,
    ofDays: true,
    answer: invoiceFile,
  },
  {
    needs: 'statement file',
    heeds: `unpaid paid ${SENDS}`,
    names: BUSINESS,
    about: 'name',
    ofDays: true,
    answer: invoiceFile,
  },
  {
    needs: 'report',
    heeds: `owners statement balance ${SENDS}`,
    names: ['owner', 'customer', 'supplier'],
    about: 'name',
    answer: reportOf,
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
  { needs: 'details', heeds: `banks ${SENDS}`, names: ['bank'], about: 'name', answer: bankDetails },
  { needs: 'file', heeds: `report statement balance ${SENDS}`, names: ['bank'], about: 'name', answer: bankFile },
  {
    needs: 'owners report mail',
    heeds: SENDS,
    answer: () =>
      reply('Ripoti ya mmiliki yupi? Andika jina lake, mfano "Nitumie ripoti ya truck owner Mariam Shayo".'),
  },

  ...['owed', 'debt', 'unpaid'].flatMap((state): readonly Row[] => [
    { needs: `${state} mail`, heeds: 'customers debt file', names: ['customer'], answer: invoiceMail },
    { needs: `${state} file`, heeds: 'customers debt whatsapp', names: ['customer'], answer: invoiceFile },
  ]),

  // One invoice, one trip, one truck.
  { needs: 'open', heeds: 'trucks', about: 'plate', answer: ({ plate }) => company('truck', plate) },
  { needs: 'who', heeds: 'trucks owners', about: 'plate', answer: tell('trucks') },
  { needs: 'owners', heeds: 'trucks contact', about: 'plate', answer: tell('trucks') },
  { needs: 'trips', heeds: `${TRIP_STATES} customers report`, about: 'number', answer: tell('trip') },
  {
    needs: 'drivers where',
    heeds: 'trucks underWay arrived',
    about: 'plate',
    answer: ({ plate }) => company('truck', plate),
  },
  { needs: 'drivers', heeds: 'trucks contact call', about: 'plate', answer: tell('trucks') },
  {
    needs: 'call',
    heeds: 'trucks drivers',
    about: 'plate',
    answer: ({ plate }) => company('operations', `call:${plate}`),
  },
  { needs: 'contact', heeds: 'trucks drivers call', about: 'plate', answer: tell('trucks') },
  { needs: 'where', heeds: 'trucks underWay atBorder arrived', about: 'plate', answer: whereIs },
  { needs: 'papers expiring', heeds: 'trucks', answer: () => brief('documents') },
  { needs: 'watch', answer: () => brief('trip_watch') },
  ...[...PAPER_TYPES, 'papers'].map(
    (type): Row => ({
      needs: type,
      heeds: [...PAPER_TYPES, 'papers trucks expiring expired when'].join(' '),
      ofDays: true,
      answer: tell('papers'),
    }),
  ),
  {
    needs: 'expenses',
    heeds: `${COST_TYPES.join(' ')} trucks trips atBorder most money paid unpaid`,
    names: [],
    ofDays: true,
    answer: tell('expenses'),
  },
  ...COST_TYPES.filter((type) => type !== 'atBorder').map(
    (type): Row => ({
      needs: type,
      heeds: `${COST_TYPES.join(' ')} trucks drivers expenses paidOut money paid unpaid`,
      ofDays: true,
      answer: tell('expenses'),
    }),
  ),
  // Two questions about one customer have one answer.
  {
    needs: 'trips owed',
    heeds: 'isOpen open money underWay debt',
    names: ['customer'],
    about: 'name',
    answer: howStands,
  },
  { needs: 'trips', heeds: TRIP_STATES, names: ON_THE_ROAD, ofDays: true, answer: tripsOf },
  ...['loading', 'offloading', 'atBorder'].map(
    (needs): Row => ({ needs, heeds: 'trucks', about: 'plate', answer: ({ plate }) => company('truck', plate) }),
  ),
  { needs: 'report', heeds: 'trucks', about: 'plate', answer: ({ plate }) => company('truck', plate) },

  // What customers owe, and have paid.
  { needs: 'owed owing', heeds: 'debt customers suppliers or money most', answer: tell('allDebts') },
  { needs: 'owed owing', heeds: 'debt or', names: ANYBODY, about: 'name', answer: debtsOf },
  { needs: 'owed', heeds: 'debt most customers money', answer: () => company('owed_to_us') },
  {
    needs: 'invoices',
    heeds: 'unpaid paid owed debt isOpen late longest most customers last',
    names: BUSINESS,
    ofDays: true,
    answer: tell('invoices'),
  },
  {
    needs: 'received',
    heeds: 'payments invoices when last customers money paid',
    names: BUSINESS,
    ofDays: true,
    answer: tell('received'),
  },
  {
    needs: 'paid',
    heeds: 'customers when',
    names: ['customer'],
    about: 'name',
    ofDays: true,
    answer: tell('received'),
  },
  {
    needs: 'payments',
    heeds: 'when last customers money',
    names: BUSINESS,
    about: 'name',
    ofDays: true,
    answer: tell('received'),
  },
  {
    needs: 'owed',
    heeds: 'debt most longest customers money when',
    names: BUSINESS,
    ofDays: true,
    answer: tell('invoices'),
  },

  // What the company owes, and is owed.
  { needs: 'owed', heeds: DEBTS, names: ['owner'], about: 'name', answer: tell('ownerPosition') },
  { needs: 'owing', heeds: DEBTS, names: ['supplier', 'owner'], about: 'name', answer: debtsOf },
  { needs: 'debt', heeds: DEBTS, names: ['customer', 'supplier', 'owner'], about: 'name', answer: debtsOf },
  { needs: 'debt', heeds: 'customers most longest', answer: tell('invoices') },
  { needs: 'unpaid customers', heeds: 'longest most', answer: tell('invoices') },
  { needs: 'owing', heeds: 'debt suppliers money most', answer: () => company('we_owe') },
  { needs: 'debt suppliers', heeds: 'money most', answer: () => company('we_owe') },
  {
    needs: 'orders unpaid',
    heeds: 'suppliers owing debt',
    names: ORDERED,
    answer: (a) => brief('unpaid_orders', nameOf(a)),
  },
  {
    needs: 'orders owing',
    heeds: 'suppliers unpaid debt',
    names: ORDERED,
    answer: (a) => brief('unpaid_orders', nameOf(a)),
  },
  {
    needs: 'orders longest',
    heeds: 'unpaid owing suppliers',
    names: ORDERED,
    answer: (a) => brief('long_due', nameOf(a)),
  },
  {
    needs: 'orders',
    heeds: 'suppliers',
    names: ['supplier'],
    about: 'name',
    answer: (a) => brief('unpaid_orders', nameOf(a)),
  },
  { needs: 'orders', heeds: 'suppliers', about: 'number', answer: tell('orders') },
  { needs: 'orders', heeds: 'suppliers paid unpaid last', names: ['supplier'], ofDays: true, answer: tell('orders') },
  {
    needs: 'paidOut',
    heeds: 'payments when last money suppliers orders',
    names: ['supplier'],
    about: 'name',
    ofDays: true,
    answer: tell('paidToSupplier'),
  },
  { needs: 'canPay', heeds: 'suppliers orders debt', names: ['supplier'], answer: (a) => brief('pay_fit', nameOf(a)) },

  // What there is.
  { needs: 'balance', heeds: 'money debt', names: ANYBODY, about: 'name', tellsAll: true, answer: balanceOf },
  { needs: 'suppliers balance', heeds: 'money most least', answer: tell('supplierFunds') },
  { needs: 'balance', heeds: 'banks money', answer: tell('banks') },
  { needs: 'banks', heeds: 'money amount balance', names: ['bank'], tellsAll: true, answer: money },
  { needs: 'money', heeds: 'banks', names: ['bank'], about: 'name', tellsAll: true, answer: tell('banks') },
  { needs: 'money', heeds: 'suppliers', names: ['supplier'], about: 'name', answer: balanceOf },
  { needs: 'amount', heeds: 'money banks', names: ['bank'], about: 'name', tellsAll: true, answer: tell('banks') },
  ...['trucks', 'drivers'].map(
    (whose): Row => ({
      needs: `${whose} notPosted`,
      heeds: 'where trucks',
      answer: ({ says }) => ({ kind: 'fleet_ops', operation: 'stale_positions', query: says.join(' ') }),
    }),
  ),
  { needs: 'trucks where', names: ['driver'], about: 'name', answer: tell('trucks') },
  { needs: 'trucks', heeds: 'drivers', names: ['owner', 'driver', 'company'], about: 'name', answer: tell('trucks') },
  { needs: 'drivers', heeds: 'trucks where', names: ['driver'], about: 'name', answer: tell('trucks') },
  { needs: 'trucks without drivers', answer: tell('trucks') },
  { needs: 'trucks without', heeds: 'trips', answer: () => company('free_trucks') },
  { needs: 'drivers', heeds: 'trucks contact', answer: tell('trucks') },
  { needs: 'trucks count', answer: tell('trucks') },
  ...['customers', 'suppliers', 'owners'].map((needs): Row => ({ needs: `${needs} count`, answer: tell('howMany') })),
  { needs: 'trucks', heeds: TRIP_STATES, names: ON_THE_ROAD, about: 'name', answer: tripsOf },
  { needs: 'trucks atBorder', heeds: `${TRIP_STATES} standing`, names: ON_THE_ROAD, answer: tell('trips') },
  ...['underWay', 'late', 'loading', 'offloading', 'atBorder'].map(
    (state): Row => ({
      needs: `trucks ${state}`,
      heeds: TRIP_STATES,
      names: ON_THE_ROAD,
      answer: tell('trips'),
    }),
  ),

  // A subject and nothing else is its list.
  ...(['trucks', 'customers', 'suppliers', 'banks'] as const).map(
    (moduleId): Row => ({ needs: moduleId, answer: ({ says }) => (says.length === 1 ? opens(moduleId) : null) }),
  ),

  // Somebody.
  {
    needs: 'contact',
    heeds: 'call mail',
    names: REACHED,
    about: 'name',
    answer: tell('contacts'),
  },
  {
    needs: 'call',
    heeds: 'contact',
    names: REACHED,
    about: 'name',
    answer: tell('contacts'),
  },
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
  { needs: '', names: [...ANYBODY, 'driver'], about: 'name', answer: howStands },
];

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
  return tell(kind === 'customer' || kind === 'supplier' ? topics[kind] : 'ownerPosition')(asked);
}

function balanceOf(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'bank') return tell('banks')(asked);
  // Their funds are read in shillings.
  if (kind === 'supplier') return asked.currency === 'USD' ? null : tell('supplierFunds')(asked);
  return debtsOf(asked);
}

function howStands(asked: AskedFor): AssistantAction | null {
  const kind = asked.names[0]?.kind;
  if (kind === 'customer') return company('customer', nameOf(asked));
  return kind === 'driver' ? tell('trucks')(asked) : balanceOf(asked);
}

function aboutNumber(asked: AskedFor): AssistantAction {
  if (!asked.says.some((meaning) => SENT.includes(meaning))) return tell('invoice')(asked);
  return { kind: 'navigate_module', moduleId: 'invoices', searchQuery: asked.number, hint: 'bare_module_name' };
}

/** Where it has come to is known of each trip, but not when. */
function tripsOf(asked: AskedFor): AssistantAction | null {
  return asked.says.includes('arrived') && !asked.says.includes('where') ? null : tell('trips')(asked);
}

function ownStatement(asked: AskedFor): AssistantAction | null {
  return asked.says.includes('suppliers') ? null : supplierFile(asked);
}

/** "Benki" alone opens them. */
function money(asked: AskedFor): AssistantAction | null {
  return asked.says.some((meaning) => meaning !== 'banks') ? tell('banks')(asked) : null;
}
