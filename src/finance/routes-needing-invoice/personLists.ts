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

/** The registration name that issues an invoice. */
export type ChosenPerson = Pick<LegInvoiceDraft, 'invoice_person' | 'invoice_person_label'>;

export type PersonList = (token: string) => Promise<readonly JsonRecord[]>;

/** Loads the names once, and again only if there were none. */
export function createPersonList(): PersonList {
  let kept: readonly JsonRecord[] = [];
  return async (token) => {
    if (kept.length === 0) kept = normalizeApiListResponse(await fetchAuthedResource('/registration-names', token));
    return kept;
  };
}

/** Empty if the truck's registration name isn't known. */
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
