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

/** True if the user has typed anything that is worth saving as a draft. */
export function personalExpenseFormIsDirty(form: TypedValues): boolean {
  return TYPED_FIELDS.some((field) => fieldText(form[field]) !== '');
}
