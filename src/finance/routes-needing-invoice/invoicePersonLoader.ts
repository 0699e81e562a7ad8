import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import {
  readRegistrationPersonId,
  registrationPersonLabel,
  resolveInvoicePersonForRoute,
} from '@/records/invoices/invoicePersons';

import type { LegInvoiceDraft } from './legInvoiceDraft';

/** The registration name that issues an invoice. */
export type SelectedInvoicePerson = Pick<LegInvoiceDraft, 'invoice_person' | 'invoice_person_label'>;

export type InvoicePersonLoader = (token: string) => Promise<readonly JsonRecord[]>;

/** Loads the names once, and again only if there were none. */
export function createInvoicePersonLoader(): InvoicePersonLoader {
  let kept: readonly JsonRecord[] = [];
  return async (token) => {
    if (kept.length === 0) kept = normalizeApiListResponse(await fetchAuthedResource('/registration-names', token));
    return kept;
  };
}

/** Empty if the truck's registration name isn't known. */
export function findInvoicePersonForLeg(route: JsonRecord, persons: readonly JsonRecord[]): SelectedInvoicePerson {
  const person = resolveInvoicePersonForRoute(route, persons);
  const id = person ? readRegistrationPersonId(person) : '';
  return { invoice_person: id, invoice_person_label: person && id ? registrationPersonLabel(person) || id : '' };
}
