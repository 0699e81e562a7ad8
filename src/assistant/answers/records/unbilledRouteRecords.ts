/*
 * Describes going and return routes without an invoice as a record list: how to fetch them, narrow
 * them, match them by customer, truck or company, and write each as one line. The filter, the day
 * and the line read a row through readRouteFacts, so they agree on its facts.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fetchRoutesGoingReturnWithoutInvoice } from '@/records/invoices/route-invoices/routesWithoutInvoice';

import { isCompletedRoute, readRouteFacts } from '../reading/routeFacts';
import type { RecordList } from './recordList';

/**
 * Serves as both `closed` and `expired` below, so either one keeps the same completed routes.
 */
const CLOSED = ['za safari zilizofungwa', (row: JsonRecord) => isCompletedRoute(readRouteFacts(row))] as const;

export const unbilledRouteRecords: RecordList<JsonRecord> = {
  title: 'Going/return bila invoice',
  moduleId: 'routes-needing-invoice',
  read: (token) => fetchRoutesGoingReturnWithoutInvoice(token, { includeAllStatuses: true }),
  only: [{ closed: CLOSED, expired: CLOSED }],
  of: {
    customer: (row) => [readRouteFacts(row).customer, readRouteFacts(row).customerId],
    truck: (row) => [readRouteFacts(row).truck],
    company: (row) => [fieldText(row.registration_name)],
  },
  dayOf: (row) => readRouteFacts(row).began,
  lineOf(row) {
    const { truck, customer, from, to, began } = readRouteFacts(row);
    return `${fieldText(row.route_type).toUpperCase()} · ${truck} · ${customer || '—'} · ${from} → ${to} · ${began}`;
  },
  cellsOf: (row) => row,
};
