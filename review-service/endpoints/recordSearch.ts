/*
 * Answers a text search across trucks, routes, invoices, suppliers and customers. A request turns
 * these record lists into hits of one shape, keeps the hits whose title and detail together
 * contain every word of the query, and returns the first 20.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';

import { endpoints, reply } from '../call';
import type { Records } from '../records/records';

interface Hit {
  readonly id: string;
  readonly category: string;
  readonly title: string;
  readonly detail: string;
  readonly openModuleId: ModuleId;
  readonly openSearchQuery: string;
  readonly openItemId: string;
}

const MAX_HITS = 20;

export const recordSearchEndpoints = endpoints().get('/command-center/search', (call) => {
  // Splits letters from digits, so that "t229dfc" finds "T 229 DFC".
  const words = (call.req.query('q') ?? '').toLowerCase().match(/\d+|[^\d\s]+/g) ?? [];
  // A blank or missing `q` gives no words, and `every` is true for an empty list, so without this
  // check a blank query would match all records.
  const found = words.length > 0 ? allHits(call.var.side.records).filter((hit) => holds(hit, words)) : [];
  // The cut follows the order in `allHits`: if 20 trucks match, no route or customer is shown.
  return reply(call, { hits: found.slice(0, MAX_HITS) });
});

function holds({ title, detail }: Hit, words: readonly string[]): boolean {
  const text = `${title} ${detail}`.toLowerCase();
  // Words may stand in any order and inside longer ones, so "229" also finds "1229".
  return words.every((word) => text.includes(word));
}

function allHits({ trucks, routes, invoices, suppliers, customers }: Records): readonly Hit[] {
  return [
    ...trucks.map(({ id, registration_number, owner_display_name }) =>
      hit('Truck', 'trucks', id, registration_number, owner_display_name),
    ),
    ...routes.map(({ id, trip_number, route_name, truck_registration_number }) =>
      hit('Route', 'routes', id, `Trip ${trip_number}`, `${route_name} · ${truck_registration_number}`, trip_number),
    ),
    ...invoices.map(({ id, invoice_number, customer_name }) =>
      hit('Invoice', 'invoices', id, invoice_number, customer_name),
    ),
    ...suppliers.map(({ id, supplier_name, supplier_type }) =>
      hit('Supplier', 'suppliers', id, supplier_name, supplier_type),
    ),
    ...customers.map(({ id, customer_name, customer_type }) =>
      hit('Customer', 'customers', id, customer_name, customer_type),
    ),
  ];
}

/**
 * The title doubles as the search text for the opened module. Routes pass the bare trip number
 * instead, because their title carries the extra word "Trip".
 */
function hit(
  category: string,
  openModuleId: ModuleId,
  id: string,
  title: string,
  detail: string,
  openSearchQuery = title,
): Hit {
  return { id, category, title, detail, openModuleId, openSearchQuery, openItemId: id };
}
