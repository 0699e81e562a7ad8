import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { formatWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import type { TypeaheadOption } from '@/ui/typeahead/types';

export interface OperatingExpenseFilters {
  /** YYYY-MM-DD */
  readonly from: string;
  readonly to: string;
  readonly scope: 'both' | 'direct' | 'indirect';
  readonly basis: 'incurred' | 'paid';
  readonly registrationNames: readonly TypeaheadOption[];
  readonly trucks: readonly TypeaheadOption[];
  readonly owners: readonly TypeaheadOption[];
  readonly includesPersonal: boolean;
  readonly includesReversed: boolean;
}

export function createOperatingExpenseFilters(today = businessDay()): OperatingExpenseFilters {
  return {
    from: `${today.slice(0, 7)}-01`,
    to: today,
    scope: 'both',
    basis: 'incurred',
    registrationNames: [],
    trucks: [],
    owners: [],
    includesPersonal: false,
    includesReversed: false,
  };
}

export function buildOperatingExpenseQuery(filters: OperatingExpenseFilters, format = ''): string {
  const { from, to, scope, basis, registrationNames, trucks, owners } = filters;
  const query = new URLSearchParams();
  const add = (name: string, value: string) => value && query.append(name, value);
  add('from', from);
  add('to', to);
  add('scope', scope);
  add('date_basis', basis);
  add('assignment_basis', 'historical');
  add('registration_names', registrationNames.map(({ label }) => label).join(','));
  add('truck_ids', trucks.map(({ id }) => id).join(','));
  add('owner_ids', owners.map(({ id }) => id).join(','));
  if (filters.includesPersonal) add('include_personal', 'true');
  if (filters.includesReversed) add('include_reversed', 'true');
  add('format', format);
  return query.toString();
}

function basisLabel(basis: OperatingExpenseFilters['basis']): string {
  return basis === 'incurred' ? 'Incurred date' : 'Payment date';
}

export function formatActiveExpenseFilters({
  basis,
  scope,
  from,
  to,
  registrationNames,
}: OperatingExpenseFilters): string {
  const names = registrationNames.map(({ label }) => label).join(', ') || 'all';
  const active = [scope, basisLabel(basis), `${from} to ${to}`, `registration names: ${names}`].join(' · ');
  return `Active: ${active}`;
}

export interface OperatingExpenseReport {
  readonly summary: readonly string[];
  readonly lines: readonly { readonly id: string; readonly text: string }[];
}

/** Null if the answer has no summary. */
export function readOperatingExpenseReport(reply: unknown): OperatingExpenseReport | null {
  if (!isJsonRecord(reply) || !isJsonRecord(reply.summary)) return null;
  const { summary } = reply;
  const amount = isJsonRecord(summary.amount) ? summary.amount : {};
  const money = (value: unknown) => formatWhole(amountOrZero(value));
  const count = (name: string) => fieldText(summary[name]) || '0';
  return {
    summary: [
      `Rows ${count('count')} · Direct ${count('directCount')} · Indirect ${count('indirectCount')}`,
      `Amount TZS ${money(amount.tzs)} · USD ${money(amount.usd)} · unknown ${money(amount.unknown)}`,
      ...['dateBasisLabel', 'assignmentBasisLabel', 'reversedPolicy'].map((name) => fieldText(summary[name])),
    ].filter(Boolean),
    lines: readRecords(reply.rows).map((row) => {
      const text = (name: string) => fieldText(row[name]);
      const facts = [
        text('incurredOn'),
        text('scope'),
        text('truckNumber') || '—',
        text('expenseType') || '—',
        `${text('currency')} ${money(row.amount)}`.trim(),
        text('paymentStatus'),
        text('id'),
      ];
      return { id: text('id'), text: joinFilled(facts, ' · ') };
    }),
  };
}

const NAME = fieldList('name', 'company', 'id');
const NAME_ID = fieldList('name', 'id');
const OWNER_ID = fieldList('owner_id', 'id');
const OWNER_NAME = fieldList('owner_name', 'full_name');

export interface ExpenseFilterOptions {
  readonly registrationNames: readonly TypeaheadOption[];
  readonly trucks: readonly TypeaheadOption[];
  readonly owners: readonly TypeaheadOption[];
}

/** If the server has no list of owners, they are taken from the trucks. */
export function buildExpenseFilterOptions(
  names: readonly JsonRecord[],
  trucks: readonly JsonRecord[],
  owners: readonly JsonRecord[],
): ExpenseFilterOptions {
  const known = (options: readonly TypeaheadOption[]) => options.filter(({ id }) => id !== '');
  const byId = new Map<TypeaheadOption['id'], TypeaheadOption>();
  for (const row of owners.length > 0 ? owners : trucks) {
    const id = firstFilledText(row, OWNER_ID);
    const name = joinFilled([fieldText(row.first_name), fieldText(row.last_name)], ' ');
    if (!byId.has(id)) byId.set(id, { id, label: firstFilledText(row, OWNER_NAME) || name });
  }
  return {
    registrationNames: known(
      names.map((row) => ({
        id: firstFilledText(row, NAME_ID),
        label: firstFilledText(row, NAME),
        subtitle: fieldText(row.company) || undefined,
      })),
    ),
    trucks: known(
      trucks.map((row) => ({
        id: fieldText(row.id),
        label: fieldText(row.registration_number) || fieldText(row.id),
        subtitle: joinFilled([fieldText(row.registration_name), fieldText(row.owner_name)], ' · ') || undefined,
      })),
    ),
    owners: known([...byId.values()]),
  };
}
