import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { pickRegistrationName, registrationNameLabel } from '@/records/trucks/registrationNames';

import { collapseWhitespace, escapeRegExp } from '../language/phrases';

/** A company that trucks are registered under, found by a name in a reply. */
export interface NamedCompany {
  readonly id: string;
  readonly label: string;
  /** The words after the company's name: "Permit" in "Qim Permit". */
  readonly rest: string;
}

/** Finds the company that a text begins with. Null if several companies fit. */
export function findCompany(companies: readonly JsonRecord[], typed: string): NamedCompany | null {
  const words = collapseWhitespace(typed).split(' ');
  for (let count = words.length; count > 0; count -= 1) {
    const part = words.slice(0, count).join(' ');
    const company = pickRegistrationName(companies, part);
    if (!company) continue;
    const label = registrationNameLabel(company);
    const whole = new RegExp(escapeRegExp(label), 'i');
    const alike = companies.filter((other) => registrationNameLabel(other).toLowerCase().includes(part.toLowerCase()));
    if (!whole.test(part) && alike.length > 1) return null;
    const rest = whole.test(part) ? typed.replace(whole, ' ') : words.slice(count).join(' ');
    return { id: fieldText(company.id), label, rest: collapseWhitespace(rest) };
  }
  return null;
}
