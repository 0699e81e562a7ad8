import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import {
  registrationPersonId,
  registrationPersonLabel,
  resolveInvoicePersonForRoute,
} from '@/records/invoices/invoicePersons';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import type { LegInvoiceDraft } from './invoiceDraft';

/** The company that issues an invoice, as its draft holds it. */
export type ChosenPerson = Pick<LegInvoiceDraft, 'invoice_person' | 'invoice_person_label'>;

export type PersonList = (token: string) => Promise<readonly JsonRecord[]>;

/** Asks for the registration names once, and again only when there was nothing to keep. */
export function createPersonList(): PersonList {
  let kept: readonly JsonRecord[] = [];
  return async (token) => {
    if (kept.length === 0) kept = normalizeApiListResponse(await fetchAuthedResource('/registration-names', token));
    return kept;
  };
}

/** The company of the leg's truck; empty where nobody knows it. */
export function personOfLeg(route: JsonRecord, persons: readonly JsonRecord[]): ChosenPerson {
  const person = resolveInvoicePersonForRoute(route, persons);
  const id = person ? registrationPersonId(person) : '';
  return { invoice_person: id, invoice_person_label: person && id ? registrationPersonLabel(person) || id : '' };
}

export function personOptions(persons: readonly JsonRecord[]): readonly TypeaheadOption[] {
  return persons
    .map((person) => {
      const id = registrationPersonId(person);
      const label = registrationPersonLabel(person) || id;
      const company = fieldText(person.company);
      return company && company !== label ? { id, label, subtitle: company } : { id, label };
    })
    .filter(({ id }) => id);
}
