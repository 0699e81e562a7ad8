/*
 * Lists the routes that still need an invoice, reading each raw row through `readRouteFacts` for
 * its names, days and line. The rows are fetched in every status, and the words of the question
 * then choose between completed and open ones.
 */
import { isCompletedRoute, readRouteFacts } from '@/assistant/answers/reading/routeFacts';
import type { RecordList } from '@/assistant/answers/records/recordList';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';

const CLOSED = ['za safari zilizofungwa', (row: JsonRecord) => isCompletedRoute(readRouteFacts(row))] as const;
/**
 * The exact opposite of CLOSED, so each row falls under one of the two.
 */
const OPEN = ['za safari zilizo wazi', (row: JsonRecord) => !isCompletedRoute(readRouteFacts(row))] as const;

/** What was driven and never billed. */
export const unbilled: RecordList<JsonRecord> = {
  title: 'Going/return bila invoice',
  moduleId: 'routes-needing-invoice',
  read: (token) => fetchRoutesGoingReturnWithoutInvoice(token, { includeAllStatuses: true }),
  only: [{ closed: CLOSED, expired: CLOSED, isOpen: OPEN, underWay: OPEN }],
  of: {
    customer: (row) => [readRouteFacts(row).customer, readRouteFacts(row).customerId],
    truck: (row) => [readRouteFacts(row).truck],
    company: (row) => [fieldText(row.registration_name)],
    way: (row) => [`${readRouteFacts(row).from} → ${readRouteFacts(row).to}`],
  },
  // "Only the ones that ended in December"
  dayOf(row, says) {
    const { began, ended } = readRouteFacts(row);
    // Asked for closed ones, the day is that of the end, but a route without an end still falls
    // back to the day it began.
    return (['closed', 'expired'].some((word) => says.includes(word)) && ended) || began;
  },
  lineOf(row) {
    const { truck, customer, from, to, began } = readRouteFacts(row);
    return `${fieldText(row.route_type).toUpperCase()} · ${truck} · ${customer || '—'} · ${from} → ${to} · ${began}`;
  },
  cellsOf: (row) => row,
};
