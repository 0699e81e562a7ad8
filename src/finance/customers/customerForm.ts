import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { normalizePartyType, type PartyDraft, validatePartyDraft } from '@/records/parties/party';
import { readCustomerName } from '@/reports/customers/customerSheets';
import type { FieldErrors } from '@/resource-list/forms/recordForms';

export interface CustomerDraft extends PartyDraft {
  readonly customer_name: string;
  readonly customer_type: string;
  readonly tin: string;
  readonly vrn: string;
}

export const emptyCustomerDraft: CustomerDraft = {
  customer_name: '',
  phone_number: '',
  email: '',
  location: '',
  customer_type: 'individual',
  contact_person_name: '',
  contact_person_phone: '',
  tin: '',
  vrn: '',
};

const ID = fieldList('id', 'customer_id', 'uuid');
const LOCATION = fieldList('location', 'address');

/** Empty if the row has no id. Such a customer can't be edited or deleted. */
export function readCustomerId(customer: JsonRecord): string {
  return firstFilledText(customer, ID);
}

export function buildCustomerDraft(customer: JsonRecord): CustomerDraft {
  const text = (name: keyof CustomerDraft) => fieldText(customer[name]);
  return {
    customer_name: readCustomerName(customer),
    phone_number: text('phone_number'),
    email: text('email'),
    location: firstFilledText(customer, LOCATION),
    customer_type: text('customer_type') || 'individual',
    contact_person_name: text('contact_person_name'),
    contact_person_phone: text('contact_person_phone'),
    tin: text('tin'),
    vrn: text('vrn'),
  };
}

export function validateCustomerFields(draft: CustomerDraft): FieldErrors {
  return {
    ...(!draft.customer_name.trim() && { customer_name: 'Customer name is required.' }),
    ...validatePartyDraft(draft, normalizePartyType(draft.customer_type) === 'company'),
  };
}

export function buildCustomerBody(draft: CustomerDraft): JsonRecord {
  return {
    customer_name: draft.customer_name.trim(),
    phone_number: draft.phone_number.trim(),
    email: draft.email.trim(),
    location: draft.location.trim(),
    customer_type: normalizePartyType(draft.customer_type),
    contact_person_name: draft.contact_person_name.trim() || null,
    contact_person_phone: draft.contact_person_phone.trim() || null,
    tin: draft.tin.trim() || null,
    vrn: draft.vrn.trim() || null,
  };
}
