import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { statedAmount, storedMoneyText } from '@/records/rowAmounts';
import type { Row } from '@/resource-list/contract/row';
import { type EndpointFlags, endpointFlags, endpointIsMonthlyExpenseList } from '@/resource-list/engine/endpointFlags';

import { rowMoneyText } from './rowMoney';

export type EndpointTest = (endpoint: EndpointFlags) => boolean;

/** Gives null where the next rule that fits the endpoint shall try. */
export type LabelReader<Option> = (row: Row, option: Option) => string | null;

/** The order of such rules is part of them: an endpoint may fit several. */
export type LabelRule<Option> = readonly [fits: EndpointTest, read: LabelReader<Option>];

/** Which rules fit is found once for an endpoint, not for each of its rows. */
export function labelReader<Option>(rules: readonly LabelRule<Option>[]) {
  const fitting = new Map<string, readonly LabelReader<Option>[]>();
  const readersOf = (endpoint: string) => {
    const known = fitting.get(endpoint);
    if (known) return known;
    const flags = endpointFlags(endpoint);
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

/** Anywhere in the endpoint, its query too. */
export function mentions(...parts: readonly string[]): EndpointTest {
  return ({ lower }) => parts.some((part) => lower.includes(part));
}

export function isAt(path: string): EndpointTest {
  return ({ cleanPath }) => cleanPath === path;
}

export function endsAt(...paths: readonly string[]): EndpointTest {
  return ({ cleanPath }) => paths.some((path) => cleanPath.endsWith(path));
}

export const anyList: EndpointTest = () => true;
export const isTruckList: EndpointTest = ({ lower }) => lower.endsWith('/trucks') && !lower.includes('document');
export const isStockList: EndpointTest = ({ cleanPath, lower }) =>
  cleanPath.endsWith('/stocks') && !lower.includes('/reports/stocks');
/** Tracked trucks and the routes that they are on. */
export const isRouteList: EndpointTest = ({ isTrackingEndpoint, isRoutesEndpoint }) =>
  isTrackingEndpoint || isRoutesEndpoint;
export const isMonthlyExpenseList: EndpointTest = ({ endpoint }) => endpointIsMonthlyExpenseList(endpoint);
export const isFinancialExport: EndpointTest = ({ isFinancialExpenseExport }) => isFinancialExpenseExport;
export const isOrderList = endsAt('/stock-orders', '/reports/orders');

/** One fact of a line: what stands before it, and the fields of which the first filled one gives it, or its reader. */
export type Fact = readonly [label: string, source: readonly string[] | ((row: Row) => string)];

/** The first filled of these fields as money. */
export function moneyIn(fields: readonly string[]): (row: Row) => string {
  const places = fieldList(...fields);
  return (row) => storedMoneyText(firstFilledText(row, places));
}

/** The first of these amounts in both currencies: what is owed in dollars is another debt. */
export function debtIn(...names: readonly string[]): (row: Row) => string {
  return (row) => {
    const amount = statedAmount(row, ...names);
    return amount ? rowMoneyText(amount) : '';
  };
}

/** Such as "Phone: 0712 345 678 | Email: …"; facts that a row lacks are left out with their labels. */
export function factLine(separator: string, ...facts: readonly Fact[]): (row: Row) => string {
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
