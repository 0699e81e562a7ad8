import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { readRegistrationPersonId, registrationPersonLabel } from '@/records/invoices/invoicePersons';
import type { TypeaheadOption } from '@/ui/typeahead/types';

/** Registration names, each with its company if that has another name. */
export function buildRegistrationOptions(names: readonly JsonRecord[]): readonly TypeaheadOption[] {
  return names
    .map((name) => {
      const id = readRegistrationPersonId(name);
      const label = registrationPersonLabel(name) || id;
      const company = fieldText(name.company);
      return company && company !== label ? { id, label, subtitle: company } : { id, label };
    })
    .filter(({ id }) => id);
}
