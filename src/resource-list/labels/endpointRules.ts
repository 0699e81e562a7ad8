import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { formatStoredAmount, readFirstDualAmount } from '@/records/rowAmounts';
import type { Row } from '@/resource-list/contract/row';
import {
  type EndpointFlags,
  endpointIsMonthlyExpenseList,
  readEndpointFlags,
} from '@/resource-list/engine/endpointFlags';

import { formatRowAmount } from './recordAmountReaders';

export type EndpointTest = (endpoint: EndpointFlags) => boolean;

/** Returns null to leave the row to the next rule that fits the endpoint. */
export type LabelReader<Option> = (row: Row, option: Option) => string | null;

/** An endpoint may fit several rules, so their order matters. */
export type LabelRule<Option> = readonly [fits: EndpointTest, read: LabelReader<Option>];

/** Finds the rules for an endpoint once, not for each row. */
export function createLabelReader<Option>(rules: readonly LabelRule<Option>[]) {
  const fitting = new Map<string, readonly LabelReader<Option>[]>();
  const readersOf = (endpoint: string) => {
    const known = fitting.get(endpoint);
    if (known) return known;
    const flags = readEndpointFlags(endpoint);
    const readers = rules.filter(([fits]) => fits(flags)).map(([, read]) => read);
    fitting.set(endpoint, readers);
    return readers;
  };
  return (row: Row, endpoint: string, option: Option): string => {
    for (const read of readersOf(endpoint)) {
      const text = read(row, option);
      if (text !== null) return text;
    }
    return '';
  };
}

/** Searches the whole endpoint, with its query. */
export function endpointContains(...parts: readonly string[]): EndpointTest {
  return ({ lower }) => parts.some((part) => lower.includes(part));
}

export function endpointIs(path: string): EndpointTest {
  return ({ cleanPath }) => cleanPath === path;
}

export function endpointEndsWith(...paths: readonly string[]): EndpointTest {
  return ({ cleanPath }) => paths.some((path) => cleanPath.endsWith(path));
}

export const isAnyList: EndpointTest = () => true;
export const isTruckList: EndpointTest = ({ lower }) => lower.endsWith('/trucks') && !lower.includes('document');
export const isStockList: EndpointTest = ({ cleanPath, lower }) =>
  cleanPath.endsWith('/stocks') && !lower.includes('/reports/stocks');
/** Tracked trucks count as routes too. */
export const isRouteList: EndpointTest = ({ isTrackingEndpoint, isRoutesEndpoint }) =>
  isTrackingEndpoint || isRoutesEndpoint;
export const isMonthlyExpenseList: EndpointTest = ({ endpoint }) => endpointIsMonthlyExpenseList(endpoint);
export const isFinancialExportList: EndpointTest = ({ isFinancialExpenseExport }) => isFinancialExpenseExport;
export const isOrderList = endpointEndsWith('/stock-orders', '/reports/orders');

/** One fact of a line: its label, and either fields (the first filled one counts) or a function that reads it. */
export type LabelledFact = readonly [label: string, source: readonly string[] | ((row: Row) => string)];

/** Reads the first filled field as money. */
export function createStoredAmountReader(fields: readonly string[]): (row: Row) => string {
  const places = fieldList(...fields);
  return (row) => formatStoredAmount(firstFilledText(row, places));
}

/** Reads the first of these amounts in both currencies, because shillings and dollars are separate debts. */
export function createDualAmountReader(...names: readonly string[]): (row: Row) => string {
  return (row) => {
    const amount = readFirstDualAmount(row, ...names);
    return amount ? formatRowAmount(amount) : '';
  };
}

/** Builds a line such as "Phone: 0712 345 678 | Email: …". Facts that a row lacks are left out. */
export function createFactLineFormatter(separator: string, ...facts: readonly LabelledFact[]): (row: Row) => string {
  const readers = facts.map(([label, source]) => {
    if (typeof source === 'function') return { label, read: source };
    const fields = fieldList(...source);
    return { label, read: (row: Row) => firstFilledText(row, fields) };
  });
  return (row) =>
    joinFilled(
      readers.map(({ label, read }) => {
        const text = read(row);
        return text && label + text;
      }),
      separator,
    );
}
