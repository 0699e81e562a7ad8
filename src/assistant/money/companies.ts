import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { pickRegistrationName, registrationNameLabel } from '@/records/trucks/registrationNames';

import { literally, tidy } from '../language/phrases';

/** A company under whose name trucks are registered, as a reply has named it. */
export interface NamedCompany {
  readonly id: string;
  readonly label: string;
  /** What the reply says besides: "Permit" of "Qim Permit". */
  readonly rest: string;
}

/** A name that several companies have in theirs names none. */
export function findCompany(companies: readonly JsonRecord[], typed: string): NamedCompany | null {
  const words = tidy(typed).split(' ');
  for (let count = words.length; count > 0; count -= 1) {
    const part = words.slice(0, count).join(' ');
    const company = pickRegistrationName(companies, part);
    if (!company) continue;
    const label = registrationNameLabel(company);
    const whole = new RegExp(literally(label), 'i');
    const alike = companies.filter((other) => registrationNameLabel(other).toLowerCase().includes(part.toLowerCase()));
    if (!whole.test(part) && alike.length > 1) return null;
    const rest = whole.test(part) ? typed.replace(whole, ' ') : words.slice(count).join(' ');
    return { id: fieldText(company.id), label, rest: tidy(rest) };
  }
  return null;
}
