import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, joinFilled } from '@/core/json/recordFields';

import { readInvoiceCustomerName } from '../invoices/invoiceParties';
import { readTruckNumber } from '../trucks/truckNumber';
import { readTrackingCustomerName } from './trackingFacts';
import { trackingSummaryPaths } from './trackingSummary';

/** Texts for searching only trucks, customers, drivers or trips, in lower case. */
const TRUCK = fieldList('truck_no', 'truck_registration_number', 'truck.registration_number');
const CUSTOMER = fieldList('customer.customer_name');
const DRIVER = fieldList(...trackingSummaryPaths('driver_name'), 'driver_name', 'driver.name', 'driver.driver_name');
const TRIP = fieldList(...trackingSummaryPaths('trip_no'), 'trip.trip_number', 'trip_number', 'trip_no', 'trip_name');

export function trackingTruckSearchText(row: JsonRecord): string {
  return searchText([readTruckNumber(row), ...fieldTexts(row, TRUCK)]);
}

export function trackingCustomerSearchText(row: JsonRecord): string {
  return searchText([readTrackingCustomerName(row), readInvoiceCustomerName(row), ...fieldTexts(row, CUSTOMER)]);
}

export function trackingDriverSearchText(row: JsonRecord): string {
  return searchText(fieldTexts(row, DRIVER));
}

export function trackingTripSearchText(row: JsonRecord): string {
  return searchText(fieldTexts(row, TRIP));
}

function searchText(texts: readonly string[]): string {
  return joinFilled(texts, ' ').toLowerCase();
}
