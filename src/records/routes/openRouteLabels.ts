import type { JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';

import { readRouteFromToCorridor, resolveOpenTrackingRowRouteId } from '../tracking/trackingFacts';
import { trackingSummaryPaths } from '../tracking/trackingSummary';
import { readTruckNumber } from '../trucks/truckNumber';
import { readOpenRouteGoReturnLabel } from './routeTypes';

const INVOICE_NUMBER = fieldList(
  'invoice_number',
  'invoice.invoice_number',
  'invoice.number',
  ...trackingSummaryPaths('invoice_number'),
  'route.invoice_number',
  'route.invoice.invoice_number',
  'route.invoice.number',
);
const ROUTE_NUMBER = fieldList('route_number', 'route.route_number');
const ROUTE_NAME = fieldList('route_name', 'name');

/** Empty if there is no invoice. Some lists write "N/A" then. */
export function readOpenRouteInvoiceNumber(route: JsonRecord): string {
  return firstFilledText(route, INVOICE_NUMBER, (text) => text.toLowerCase() === 'n/a');
}

/** Such as "Dar - Lusaka (Route 1041-1)". */
export function openTrackingRoutePickLabelCore(route: JsonRecord): string {
  const [number, name] = [firstFilledText(route, ROUTE_NUMBER), firstFilledText(route, ROUTE_NAME)];
  if (name) return number ? `${name} (Route ${number})` : name;
  const id = resolveOpenTrackingRowRouteId(route);
  return joinFilled(['Route', number || (id && `${id.slice(0, 8)}…`)], ' ');
}

/** Describes what a truck is doing. `openCount` is the number of its open routes. */
export function formatOpenRouteContextSubtitle(route: JsonRecord, openCount = 1): string {
  const invoice = readOpenRouteInvoiceNumber(route);
  return joinFilled(
    [
      openCount > 1 && `${openCount} open routes`,
      readOpenRouteGoReturnLabel(route),
      readRouteFromToCorridor(route),
      invoice && `Invoice ${invoice}`,
    ],
    ' · ',
  );
}

export interface SupplierRoutePickOption {
  readonly id: string;
  readonly label: string;
  readonly subtitle: string;
}

/** A route as an option in forms for a supplier's bill. Null if the server gave it no real id. */
export function buildSupplierOpenRoutePickOption(route: JsonRecord): SupplierRoutePickOption | null {
  const id = resolveOpenTrackingRowRouteId(route);
  if (!looksLikeUuid(id)) return null;
  const invoice = readOpenRouteInvoiceNumber(route);
  const subtitle = joinFilled(
    [
      openTrackingRoutePickLabelCore(route),
      readOpenRouteGoReturnLabel(route),
      readRouteFromToCorridor(route),
      invoice && `Inv ${invoice}`,
    ],
    ' · ',
  );
  return { id, label: `${readTruckNumber(route) || 'Truck —'} · ${subtitle}`, subtitle };
}
