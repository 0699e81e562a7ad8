import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { readRouteStatus } from '@/records/routes/routeRows';

import { routeStatusLabel } from '../records/lifecycle';
import { readServerNumber } from './scopedMoney';

const TYPE = fieldList('routeType', 'route_type');
const CUSTOMER = fieldList('customerName', 'customer_name');
const START = fieldList('origin', 'initial_location');
const END = fieldList('destination', 'final_location');
const INVOICE_COUNT = fieldList('invoiceCount', 'invoice_count');

const TYPE_LABELS: ReadonlyMap<string, string> = new Map([
  ['', 'Route'],
  ['go', 'Going'],
]);

export interface CompactRoute {
  readonly typeLabel: string;
  readonly title: string;
  readonly status: string;
  readonly invoiceCount: number;
  /** Only going and return routes need an invoice. */
  readonly takesInvoices: boolean;
}

export function readCompactRoute(route: JsonRecord): CompactRoute {
  const [type, status] = [readRouteType(route), readRouteStatus(route)];
  const typeLabel = TYPE_LABELS.get(type) ?? type.charAt(0).toUpperCase() + type.slice(1);
  const way = joinFilled([firstPresentText(route, START), firstPresentText(route, END)], ' → ');
  return {
    typeLabel,
    title: joinFilled([firstPresentText(route, CUSTOMER) || 'Customer', way], ' · '),
    status: status ? routeStatusLabel(status) : 'Status unknown',
    invoiceCount: readServerNumber(firstPresentText(route, INVOICE_COUNT)) ?? 0,
    takesInvoices: /going|return/i.test(typeLabel),
  };
}

export function readRouteType(route: JsonRecord): string {
  return firstPresentText(route, TYPE).toLowerCase();
}
