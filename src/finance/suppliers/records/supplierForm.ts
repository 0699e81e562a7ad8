import { fieldText, isYesValue, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { normalizePartyType, type PartyDraft, validatePartyDraft } from '@/records/parties/party';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

/** The currencies in which a supplier can have funds. */
export type BalanceBooks = 'tzs' | 'usd' | 'both';

export interface SupplierFormDraft extends PartyDraft {
  readonly supplier_name: string;
  readonly supplier_type: 'individual' | 'company';
  readonly balance_books: BalanceBooks;
  /** Payments may make the supplier's balance negative. */
  readonly allow_negative_expense_payments: boolean;
}

export const emptySupplierDraft: SupplierFormDraft = {
  supplier_name: '',
  phone_number: '',
  email: '',
  location: '',
  supplier_type: 'individual',
  contact_person_name: '',
  contact_person_phone: '',
  balance_books: 'both',
  allow_negative_expense_payments: false,
};

const NAME = fieldList('supplier_name', 'name');
const LOCATION = fieldList('location', 'address', 'supplier_address');
const PHONE_LENGTH = 'Phone must be 10–13 characters.';

export function readSupplierName(supplier: JsonRecord): string {
  return firstFilledText(supplier, NAME);
}

export function normalizeSupplierBalanceBooks(value: unknown): BalanceBooks {
  const books = fieldText(value).toLowerCase();
  return books === 'tzs' || books === 'usd' ? books : 'both';
}

export function buildSupplierDraft(supplier: JsonRecord): SupplierFormDraft {
  const text = (name: string) => fieldText(supplier[name]);
  const { allow_negative_expense_payments: allowed } = supplier;
  return {
    supplier_name: readSupplierName(supplier),
    phone_number: text('phone_number'),
    email: text('email'),
    location: firstFilledText(supplier, LOCATION),
    supplier_type: normalizePartyType(supplier.supplier_type),
    contact_person_name: text('contact_person_name'),
    contact_person_phone: text('contact_person_phone'),
    balance_books: normalizeSupplierBalanceBooks(supplier.balance_books),
    allow_negative_expense_payments: isYesValue(allowed),
  };
}

export function validateSupplierFields(draft: SupplierFormDraft): FieldErrors {
  return {
    ...(!draft.supplier_name.trim() && { supplier_name: 'Supplier name is required.' }),
    ...validatePartyDraft(draft, draft.supplier_type === 'company', PHONE_LENGTH),
  };
}

interface PayloadRules {
  readonly isNew: boolean;
  /** Only administrators may allow negative balances. For others, the server keeps its value. */
  readonly isAdmin: boolean;
}

export function buildSupplierPayload(draft: SupplierFormDraft, { isNew, isAdmin }: PayloadRules): JsonRecord {
  const { allow_negative_expense_payments, supplier_type, balance_books, ...texts } = draft;
  const { email, ...others } = Object.fromEntries(Object.entries(texts).map(([name, text]) => [name, text.trim()]));
  return {
    ...others,
    supplier_type,
    balance_books,
    // If the user has removed the email address, send an empty one.
    ...((email || !isNew) && { email }),
    ...(isAdmin && (allow_negative_expense_payments || !isNew) && { allow_negative_expense_payments }),
  };
}
