import type { CompanyName, NameKind } from '@/records/matching/mentions';

import type { AssistantActionResult } from '../actions/actionResult';
import { type OwnNames, withNames } from '../help/ownNames';
import type { AssistantAction } from '../requests/assistantAction';

const MOST_CHIPS = 4;
/** They hand out the list above them, and nothing else. */
const OF_LIST = ['Export PDF', 'Toa Excel'];
export const YES_OR_NO = ['ndio', 'ghairi'];
export const ANYTHING = ['Nisaidie leo', 'Muhtasari wa mfumo', 'Kuna invoice ngapi hazijalipwa?'];

interface Next {
  /** Below what is about somebody or one truck, it stays with them. */
  readonly ofOne?: readonly string[];
  readonly ofAll?: readonly string[];
}

const OF_INVOICES: Next = {
  ofOne: ['Fungua invoice hazijalipwa za {customer}', 'Safari za {customer}?'],
  ofAll: ['Fungua invoice hazijalipwa', 'Nani anadaiwa zaidi?'],
};
const OF_SUPPLIERS: Next = {
  ofOne: ['Na {other supplier}?', 'Order hazijalipwa za {supplier}', 'Fanya balance transfer'],
  ofAll: ['Fanya balance transfer', 'Fungua suppliers'],
};
const OF_ACCOUNTS: Next = {
  ofOne: ['Na {other account}?', 'Export bank details PDF ya {account}', 'Fungua bank accounts'],
  ofAll: ['Fungua bank accounts'],
};
const OF_TRUCKS: Next = {
  ofOne: ['Lori {truck} iko wapi?', 'Nipe hali ya {truck}', '{customer} tunamdai kiasi gani?'],
  ofAll: ['Fungua trucks', 'Fungua trips'],
};
const OF_OWNERS: Next = { ofOne: ['Nitumie truck owner report ya {owner}', 'Magari ya {owner}?'] };
const OF_COSTS: Next = { ofOne: ['Nipe hali ya {truck}'], ofAll: ['Matumizi ya leo?', 'Routes bila invoice?'] };
const OF_DAY: Next = { ofAll: ['Kuna invoice ngapi hazijalipwa?', 'Matumizi ya leo?', 'Nisaidie leo'] };
const UNBILLED: Next = {
  ofAll: ['Export PDF bila invoice', 'Export Excel bila invoice', 'Fungua Going/return bila invoice'],
};

/** By what a reply is about: the subject of a question, the module of a list, or the kind of the request. */
const NEXT: ReadonlyMap<string, Next> = new Map([
  ['invoices', OF_INVOICES],
  ['received', OF_INVOICES],
  ['customers', { ...OF_INVOICES, ofAll: ['Nani anadaiwa zaidi?', 'Fungua customers'] }],
  ['supplierFunds', OF_SUPPLIERS],
  ['owedToSupplier', OF_SUPPLIERS],
  ['suppliers', OF_SUPPLIERS],
  ['orders', { ofOne: ['Naweza kulipa {supplier}'], ofAll: ['Long due orders'] }],
  ['export_supplier_balance_report', OF_SUPPLIERS],
  ['banks', OF_ACCOUNTS],
  ['export_bank_pdf', OF_ACCOUNTS],
  ['export_bank_balance_report', OF_ACCOUNTS],
  ['trucks', OF_TRUCKS],
  ['trips', OF_TRUCKS],
  ['truck_location', { ...OF_TRUCKS, ofOne: ['Fungua Track', 'Nipe hali ya {truck}'] }],
  ['ownerPosition', OF_OWNERS],
  ['owners', OF_OWNERS],
  ['expenses', OF_COSTS],
  ['monthlyExpenses', OF_COSTS],
  ['unbilled', UNBILLED],
  ['list_routes_without_invoice', UNBILLED],
  ['personal_brief', OF_DAY],
  ['proactive_alerts', OF_DAY],
]);

/** All of them, without names. */
export const FOLLOW_UP_CHIPS: readonly string[] = [
  ...OF_LIST,
  ...ANYTHING,
  ...[...NEXT.values()].flatMap(({ ofOne = [], ofAll = [] }) => [...ofOne, ...ofAll]),
];

const CALLED: { readonly [Kind in NameKind]?: string } = {
  customer: 'customer',
  supplier: 'supplier',
  bank: 'account',
  owner: 'owner',
};

/** Whose they are, the records tell. */
const OTHERS: OwnNames = { 'other supplier': ['{other supplier}'], 'other account': ['{other account}'] };

function namesOf(people: readonly CompanyName[], plates: readonly string[]): OwnNames {
  const [truck] = plates;
  const named = people.flatMap(({ kind, name }) => {
    const called = CALLED[kind];
    return called ? [[called, [name]]] : [];
  });
  return { ...Object.fromEntries(named), ...(truck && { truck: [truck] }) };
}

const isOfRecords = (action: AssistantAction): action is AssistantAction<'tell_records' | 'export_records'> =>
  action.kind === 'tell_records' || action.kind === 'export_records';

function topicOf(action: AssistantAction): string {
  if (isOfRecords(action)) return action.about;
  if ('moduleId' in action && action.kind !== 'navigate_module') return action.moduleId;
  return action.kind.startsWith('export_invoices') ? 'invoices' : action.kind;
}

/** What to ask next below a reply: about its subject, its names and its list. Places of others are still open. */
export function suggestAssistantFollowUps(
  action: AssistantAction,
  { told, dataSnapshot }: Pick<AssistantActionResult, 'told' | 'dataSnapshot'>,
  asked = '',
): readonly string[] {
  const { ofOne = [], ofAll = [] } = NEXT.get(topicOf(action)) ?? {};
  const { names = [], number, plate, plates = plate ? [plate] : [] } = isOfRecords(action) ? action : {};
  const isSearched = 'searchQuery' in action && Boolean(action.searchQuery);
  const isOfOne = told !== undefined || isSearched || names.length + plates.length > 0 || number !== undefined;
  // A plate or a search that has found nothing may be nobody's.
  const known = {
    ...(told && namesOf(told.names, told.plates)),
    ...namesOf(names, dataSnapshot ? plates : []),
    ...OTHERS,
  };
  const next = isOfOne ? ofOne.flatMap((chip) => withNames(chip, known) ?? []) : ofAll;
  const others = next.filter((chip) => chip.toLowerCase() !== asked.trim().toLowerCase());
  const list = (dataSnapshot?.rows.length ?? 0) > 1 ? OF_LIST : [];
  const chips = [...others.slice(0, MOST_CHIPS - list.length), ...list];
  return chips.length > 0 ? chips : ANYTHING;
}
