/*
 * Gathers the plates and unpaid invoice numbers on record, against which a message's dictated
 * numbers are then rewritten.
 */
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';

import { mayBeDictated, withDictatedNumbers } from '../reading/dictatedNumbers';
import { loadUnpaidInvoices } from './invoice-payment/unpaidInvoices';

/** What somebody typed or said, with its dictated numbers as the records write them. */
export async function withRecordsDictated(words: string, token: string | null): Promise<string> {
  // Checked first, so that ordinary messages cost no request.
  if (!token || !mayBeDictated(words)) return words;
  // Each list fails on its own: if the trucks can't be read, invoice numbers still go in, and the
  // reverse.
  const [trucks, invoices] = await Promise.all([
    readTruckList(token).catch(() => []),
    loadUnpaidInvoices(token).catch(() => []),
  ]);
  // A truck gives up to two plates; an empty one is dropped.
  const plates = trucks.flatMap(({ registration_number, trailer_registration_number }) =>
    [registration_number, trailer_registration_number].map(normTruckPlate).filter(Boolean),
  );
  return withDictatedNumbers(words, { plates, invoices: invoices.map(readInvoiceNumber) });
}
