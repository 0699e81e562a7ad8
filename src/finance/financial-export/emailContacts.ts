import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, fieldTexts, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import type { TypeaheadOption } from '@/ui/typeahead/types';

export interface EmailContact extends TypeaheadOption {
  /** The email address. */
  readonly id: string;
  readonly subtitle: string;
}

export interface EmailContactSources {
  readonly users: readonly JsonRecord[];
  readonly customers: readonly JsonRecord[];
  readonly suppliers: readonly JsonRecord[];
}

const USER_NAME = fieldList('first_name', 'middle_name', 'last_name');
const CUSTOMER_NAME = fieldList('customer_name', 'name');
const SUPPLIER_NAME = fieldList('supplier_name', 'name');
const ADDRESS = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

export function isValidEmailAddress(text: string): boolean {
  return ADDRESS.test(text.trim());
}

/** All users, customers and suppliers with an email address. Each address appears once. */
export function buildEmailContactOptions({
  users,
  customers,
  suppliers,
}: EmailContactSources): readonly EmailContact[] {
  const named = (fields: FieldList) => (row: JsonRecord) => firstPresentText(row, fields);
  const userName = (user: JsonRecord) => joinFilled(fieldTexts(user, USER_NAME), ' ') || fieldText(user.email);
  const contacts = new Map<string, EmailContact>();
  const add = (rows: readonly JsonRecord[], subtitle: string, nameOf: (row: JsonRecord) => string) => {
    for (const row of rows) {
      const address = fieldText(row.email);
      const key = address.toLowerCase();
      if (!isValidEmailAddress(address) || contacts.has(key)) continue;
      contacts.set(key, { id: address, label: joinFilled([nameOf(row), address], ' — '), subtitle });
    }
  };
  add(users, 'User', userName);
  add(customers, 'Customer', named(CUSTOMER_NAME));
  add(suppliers, 'Supplier', named(SUPPLIER_NAME));
  return [...contacts.values()].sort((a, b) => compareIgnoringCase(a.label, b.label));
}

/** Contacts that match the typed text and aren't recipients yet. A complete email address can be added as it is. */
export function recipientOptions(
  contacts: readonly EmailContact[],
  recipients: readonly string[],
  typed: string,
): readonly EmailContact[] {
  const taken = new Set(recipients.map((address) => address.toLowerCase()));
  const text = typed.trim();
  const search = text.toLowerCase();
  const found = contacts.filter(
    ({ id, label, subtitle }) =>
      !taken.has(id.toLowerCase()) && [label, id, subtitle].some((part) => part.toLowerCase().includes(search)),
  );
  if (!isValidEmailAddress(text) || taken.has(search)) return found;
  return [{ id: text, label: text, subtitle: 'Use this email address' }, ...found];
}
