/*
 * Turns one fuel order into a title, a file name and a two-column table that the report writers
 * can export. Gaps are filled with fallbacks or dashes, so an order without a number can still be
 * shared.
 */
import type { ReportSection } from '@/reports/writers/reportModel';

import type { DieselRequest, FuelOrder } from './dieselRequest';

export const DIESEL_FUEL_ORDER_DOCUMENT_TYPE = 'Supplier fuel order — not proof of fuel received and not a payment.';

/**
 * The order itself doesn't know its truck, driver or route. They come from the diesel request it
 * belongs to.
 */
type OrderedFuel = FuelOrder & Pick<DieselRequest, 'truckPlate' | 'driverName' | 'routeLabel'>;

export interface FuelOrderDocument {
  readonly title: string;
  readonly fileBase: string;
  readonly sections: readonly ReportSection[];
}

/** A fuel order as a document for the supplier. It says clearly that it is neither a receipt nor a payment. */
export function dieselFuelOrderSharePayload(order: OrderedFuel): FuelOrderDocument {
  const { id, orderNumber, truckPlate, unitPrice, total } = order;
  const currency = order.currency || 'TZS';
  const heading = 'Fuel order / Oda ya mafuta · ';
  // The first row holds the column heads. The date keeps its first ten characters, so
  // '2026-03-02T08:00:00Z' becomes '2026-03-02'. If no fuelling location was given, the route
  // stands in for it.
  const rows = [
    ['Field', 'Value'],
    ['Document type', DIESEL_FUEL_ORDER_DOCUMENT_TYPE],
    ['Order number', orderNumber || '—'],
    ['Date', order.date.slice(0, 10) || '—'],
    ['Supplier', order.supplierName || '—'],
    ['Truck', truckPlate || '—'],
    ['Driver', order.driverName || '—'],
    ['Route / fuelling location', order.fuelingLocation || order.routeLabel || '—'],
    ['Fuel type', order.fuelType || '—'],
    ['Litres', order.litres],
    ['Unit price', `${currency} ${unitPrice}`],
    ['Currency', currency],
    ['Total', `${currency} ${total}`],
    ['Instructions', order.instructions || '—'],
    ['Fuel received', 'No — export does not mark fuel received'],
    ['Money paid', 'No — export does not pay the supplier'],
  ];
  // The title falls back from the order number to the truck and then to the id, the file name from
  // the order number to the id and then to 'draft'.
  return {
    title: heading + (orderNumber || truckPlate || id),
    fileBase: `fuel-order-${orderNumber || id || 'draft'}`,
    sections: [{ heading: heading + orderNumber, rows }],
  };
}
