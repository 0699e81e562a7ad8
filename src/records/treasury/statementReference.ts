import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

const DISPLAY = fieldList('reference_display', 'referenceDisplay');
/** Invoice numbers and plates have a digit: "Truck owners" are people who were paid, not a truck. */
const FACTS = [
  {
    name: 'invoice_number',
    known: fieldList('invoice_number', 'invoiceNumber'),
    shown: /^invoice\s+(.*\d.*)/i,
  },
  {
    name: 'truck_registration_number',
    known: fieldList('truck_registration_number', 'truckRegistrationNumber', 'truck_reg_number'),
    shown: /^truck\s+(.*\d.*)/i,
  },
  {
    name: 'customer_name',
    known: fieldList('customer_name', 'customerName'),
    shown: /^customer:\s*(.+)/i,
  },
];

/** The text shown as a line's reference. Ids are left out, because they mean nothing to users. */
export function readReferenceDisplay(line: JsonRecord): string {
  return firstFilledText(line, DISPLAY, looksLikeUuid);
}

/** Adds facts from a reference such as "Invoice INV-7 · Truck T 123 ABC · Customer: Beta", if the line lacks them. */
export function mergeReferenceDisplayIntoBankRow(line: JsonRecord): JsonRecord {
  const pieces = readReferenceDisplay(line)
    .split('·')
    .map((piece) => piece.trim());
  const facts = FACTS.map(({ name, known, shown }) => {
    const value = pieces.map((piece) => shown.exec(piece)?.[1]).findLast(Boolean);
    return { name, value, text: firstFilledText(line, known) || (value ?? '') };
  });
  if (!facts.some(({ value }) => value)) return line;
  return { ...line, ...Object.fromEntries(facts.map(({ name, text }) => [name, text])) };
}

/** References and payment ids are compared in this form. */
export function normalizeBankStatementReferenceKey(value: unknown): string {
  return fieldText(value).toLowerCase();
}
