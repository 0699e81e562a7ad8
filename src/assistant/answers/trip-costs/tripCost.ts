import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { readableAmount } from '@/core/money/amounts';
import { readExpenseDay } from '@/records/expenses/expense';

import { normPlate } from '../reading/plates';

/** An expense as the answers compare them: whose, on which road, what for and how much. */
export interface TripCost {
  /** Empty for one that belongs to no route. */
  readonly routeId: string;
  readonly routeNumber: string;
  readonly truck: string;
  readonly plate: string;
  readonly from: string;
  readonly to: string;
  readonly day: string;
  /** Empty when the record doesn't say. */
  readonly type: string;
  /** The same for all ways to write the type. */
  readonly typeKey: string;
  readonly amount: number;
  readonly paid: number;
  /** Litres, of diesel. */
  readonly quantity: number;
}

const ROUTE = fieldList('route_id', 'route.id');
const NUMBER = fieldList('route_number', 'route.route_number', 'trip_number', 'route.trip.trip_number');
const TRUCK = fieldList('truck_registration_number', 'registration_number');
const FROM = fieldList('initial_location', 'route.initial_location');
const TO = fieldList('final_location', 'route.final_location');
/** For costs without a type. */
export const OTHER_TYPE = 'Other';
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
    typeKey: expenseTypeKey(type || OTHER_TYPE),
    amount: readableAmount(firstPresent(row, AMOUNT)),
    paid: readableAmount(firstPresent(row, PAID)),
    quantity: readableAmount(firstPresent(row, QUANTITY)) || readableAmount(firstPresent(row, OTHER_QUANTITY)),
  };
}

/** Clerks write the same cost in many ways; the first line that fits names it. */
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

/** The road in its direction; empty when neither end is known. */
export function corridorKey(from: string, to: string): string {
  const [start, end] = [from, to].map((place) =>
    place
      .toLowerCase()
      .replace(/[^a-z]+/g, ' ')
      .trim(),
  );
  return start || end ? `${start}|${end}` : '';
}
