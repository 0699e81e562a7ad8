import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource, mutateAuthedResource } from '@/core/http/authedCalls';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountValue } from '@/core/money/amounts';
import { buildListQuery } from '@/core/server-calls/listCalls';

import { formatIsoDateTime } from '@/records/rowDates';

/** An earlier move of an expense to another route. */
export interface ExpenseTransferRecord {
  readonly id: string;
  readonly from: string;
  readonly to: string;
  readonly reason: string;
  /** The user who moved the expense, and the date. */
  readonly mover: string;
}

/** The route that an expense is booked on, and its earlier routes. */
export interface ExpenseTransferDetail {
  /** Total, paid and unpaid are in shillings, or NaN if they can't be read. */
  readonly total: number;
  readonly paid: number;
  readonly unpaid: number;
  /** Empty if the server doesn't send it. */
  readonly routeId: string;
  readonly route: string;
  readonly transfers: readonly ExpenseTransferRecord[];
}

/** A truck, trip or route that an expense can be moved to. */
export interface ExpenseDestination {
  readonly id: string;
  readonly label: string;
}

export interface ExpenseMove {
  /** Stays the same in a retry, so that the expense is moved only once. */
  readonly request_id: string;
  readonly source_route_id: string;
  readonly target_route_id: string;
  readonly reason: string;
}

const ID = fieldList('id', 'expense_id');

export function readMovableExpenseId(expense: JsonRecord): string {
  return firstFilledText(expense, ID);
}

/** Only administrators may do this, because the cost moves to another owner's report. */
export function canMoveExpenses(roles: readonly string[]): boolean {
  return roles.some((role) => /\b(admin|administrator)\b/.test(role.toLowerCase().replace(/[-_]/g, ' ')));
}

export async function fetchExpenseTransfers(token: string, expenseId: string): Promise<ExpenseTransferDetail | null> {
  const answer = await fetchAuthedResource(apiPath`/expenses/${expenseId}/transfers`, token, { priority: true });
  const { expense, current_route: route, transfers } = recordOf(answer);
  if (!isJsonRecord(expense) || !fieldText(expense.id)) return null;
  return {
    total: amountValue(expense.total_amount),
    paid: amountValue(expense.paid_amount),
    unpaid: amountValue(expense.unpaid_amount),
    routeId: fieldText(recordOf(route).route_id),
    route: routeLabel(route),
    transfers: readRecords(transfers).map((transfer) => ({
      id: fieldText(transfer.id),
      from: routeLabel(transfer.source_snapshot),
      to: routeLabel(transfer.target_snapshot),
      reason: fieldText(transfer.reason),
      mover: joinFilled(
        [fieldText(transfer.actor_name), fieldText(transfer.created_at) && formatIsoDateTime(transfer.created_at)],
        ' · ',
      ),
    })),
  };
}

function recordOf(value: unknown): JsonRecord {
  return isJsonRecord(value) ? value : {};
}

function routeLabel(snapshot: unknown): string {
  const text = (name: string) => fieldText(recordOf(snapshot)[name]);
  const way = `${text('initial_location')} → ${text('final_location')}`;
  return `${text('truck_number')} · Trip ${text('trip_number')} · Route ${text('route_number')}: ${way}`;
}

/** The trucks whose plate contains the text. Without a text, these are the first trucks. */
export function fetchDestinationTrucks(token: string, text = ''): Promise<readonly ExpenseDestination[]> {
  return destinations(token, { q: text }, 'trucks', (truck) => fieldText(truck.registration_number));
}

export function fetchDestinationTrips(token: string, truckId: string): Promise<readonly ExpenseDestination[]> {
  return destinations(token, { truck_id: truckId }, 'trips', ({ trip_number, start_date, status }) =>
    joinFilled([`Trip ${fieldText(trip_number)}`, fieldText(start_date).slice(0, 10), fieldText(status)], ' · '),
  );
}

export function fetchDestinationRoutes(token: string, tripId: string): Promise<readonly ExpenseDestination[]> {
  return destinations(token, { trip_id: tripId }, 'routes', (route) => {
    const way = `${fieldText(route.initial_location)} → ${fieldText(route.final_location)}`;
    return joinFilled([`Route ${fieldText(route.route_number)}`, way, fieldText(route.status)], ' · ');
  });
}

async function destinations(
  token: string,
  filter: Readonly<Record<string, string>>,
  list: string,
  labelOf: (record: JsonRecord) => string,
): Promise<readonly ExpenseDestination[]> {
  const path = ['/expenses/transfer-options', buildListQuery(filter)].filter(Boolean).join('?');
  const answer = recordOf(await fetchAuthedResource(path, token, { priority: true }));
  return readRecords(answer[list]).map((record) => ({ id: fieldText(record.id), label: labelOf(record) }));
}

export async function moveExpense(token: string, expenseId: string, move: ExpenseMove): Promise<void> {
  await mutateAuthedResource('POST', apiPath`/expenses/${expenseId}/transfer`, token, move);
}
