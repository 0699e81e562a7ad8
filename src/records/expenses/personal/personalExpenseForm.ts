import { fieldText } from '@/core/json/jsonRecord';

const TYPED_FIELDS = [
  'amount',
  'description',
  'ownerQuery',
  'owner_id',
  'supplierQuery',
  'accountQuery',
  'recordDate',
] as const;

type TypedValues = { readonly [Field in (typeof TYPED_FIELDS)[number]]?: unknown };

/** True when the form holds anything that would be lost, and is worth bringing back. */
export function personalExpenseFormIsDirty(form: TypedValues): boolean {
  return TYPED_FIELDS.some((field) => fieldText(form[field]) !== '');
}
