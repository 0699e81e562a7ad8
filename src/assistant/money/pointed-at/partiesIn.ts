import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

const LABELS = [
  'toSupplierLabel',
  'supplierLabel',
  'ownerLabel',
  'invoiceLabel',
  'accountLabel',
  'fromAccountLabel',
  'fromSupplierLabel',
];

/** "HC-0353 · Umoja Relief Logistics · salio …", "Benki ya Pwani · SALARY ACCOUNT" */
const nameIn = (label: string) => label.split(' · ')[1] ?? label;

/** Whom and which accounts an order is about, whoever gets the money first. */
export const partiesIn = (draft: JsonRecord, first: readonly string[] = []): readonly string[] =>
  [...first, ...LABELS].map((field) => nameIn(fieldText(draft[field]))).filter(Boolean);

/** The account that an order fills or takes from. */
export const accountIn = ({ accountLabel, fromAccountLabel }: JsonRecord): string =>
  fieldText(accountLabel ?? fromAccountLabel)
    .split(' · ')
    .at(-1) ?? '';
