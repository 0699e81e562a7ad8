import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { readExpenseDay } from '@/records/expenses/expense';

import { normPlate } from '../reading/plates';

/** A cost record, with the fields that answers compare. */
export interface TripCost {
  /** Empty if the cost belongs to no route. */
  readonly routeId: string;
  readonly routeNumber: string;
  readonly truck: string;
  readonly plate: string;
  readonly from: string;
  readonly to: string;
  readonly day: string;
  /** Empty if the record doesn't say what the cost was for. */
  readonly type: string;
  /** The same for all spellings of a type. */
  readonly typeKey: string;
  readonly amount: number;
  readonly paid: number;
  /** Litres, if the cost is for diesel. */
  readonly quantity: number;
}

const ROUTE = fieldList('route_id', 'route.id');
const NUMBER = fieldList('route_number', 'route.route_number', 'trip_number', 'route.trip.trip_number');
const TRUCK = fieldList('truck_registration_number', 'registration_number');
const FROM = fieldList('initial_location', 'route.initial_location');
const TO = fieldList('final_location', 'route.final_location');
/** Label for costs without a type. */
export const OTHER_COST_TYPE = 'Other';
const TYPE = fieldList('expense_type', 'expense_name', 'expense_type_label', 'type_name', 'description');
const AMOUNT = fieldList('total_amount');
const PAID = fieldList('paid_amount');
const QUANTITY = fieldList('item_number');
const OTHER_QUANTITY = fieldList('quantity');

export function readTripCost(row: JsonRecord): TripCost {
  const truck = firstFilledText(row, TRUCK);
  const type = firstFilledText(row, TYPE);
  return {
    routeId: firstFilledText(row, ROUTE),
    routeNumber: firstFilledText(row, NUMBER),
    truck,
    plate: normPlate(truck),
    from: firstFilledText(row, FROM),
    to: firstFilledText(row, TO),
    day: readExpenseDay(row),
    type,
    typeKey: expenseTypeKey(type || OTHER_COST_TYPE),
    amount: amountOrZero(firstPresent(row, AMOUNT)),
    paid: amountOrZero(firstPresent(row, PAID)),
    quantity: amountOrZero(firstPresent(row, QUANTITY)) || amountOrZero(firstPresent(row, OTHER_QUANTITY)),
  };
}

/** Staff write the same type of cost in many ways. The first pattern that matches decides. */
const KNOWN_TYPES = [
  ['millage', /millage|mileage|milage/],
  ['border', /border|mpaka/],
  ['diesel', /diesel|fuel|mafuta/],
] as const;

export function expenseTypeKey(label: string): string {
  const said = label
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
  return KNOWN_TYPES.find(([, words]) => words.test(said))?.[0] ?? said;
}

/** Key for all routes from one place to another. Empty if neither place is known. */
export function corridorKey(from: string, to: string): string {
  const [start, end] = [from, to].map((place) =>
    place
      .toLowerCase()
      .replace(/[^a-z]+/g, ' ')
      .trim(),
  );
  return start || end ? `${start}|${end}` : '';
}
