/*
 * Answers small questions about one route row: whether it still lacks an invoice, which two towns
 * it joins, and whether a text mentions a given name. Nothing is kept between calls.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { normalizeGoReturnRouteType, routeRowShowsInvoice } from '@/records/invoices/route-invoices/routeInvoiceIndex';
import { normalizeAssistantText } from '@/records/matching/assistantText';

import { findNameRanges } from '../../reading/findUnexplainedWords';

export function isUnbilledRoute(route: JsonRecord): boolean {
  return normalizeGoReturnRouteType(route) !== 'other' && !routeRowShowsInvoice(route);
}

const TOWNS = [fieldList('initial_location'), fieldList('final_location')];
export const readRouteTowns = (route: JsonRecord) => TOWNS.map((field) => firstPresentText(route, field));
/** The first word of a customer's name is enough, and "Dar" for Dar es Salaam. */
export const createMentionCheck = (words: string) => (name: string) => {
  const [first = ''] = name.split(' ');
  // "Mto Copper Traders" needs the full name, as "Mto" has three letters, while "Karanga" alone is
  // enough for "Karanga Oils".
  const short = first.length > 3 ? [first] : [];
  // The lookahead keeps "Dar es Salaam" from being expanded twice.
  const said = words.replace(/\bdar\b(?! es)/gi, 'Dar es Salaam');
  return findNameRanges(said, new Set([name, ...short].map(normalizeAssistantText))).length > 0;
};
