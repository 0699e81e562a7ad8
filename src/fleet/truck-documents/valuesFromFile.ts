import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { readPrintedDate } from '@/records/documents/readPrintedDate';

import type { TruckDocumentForm } from './documentFields';

/** The fields that can be read from a file. First our name, then the server's. */
const READ_FIELDS = [
  ['documentNumber', 'documentNumber'],
  ['issuedDate', 'issuedDate'],
  ['expiryDate', 'expiredDate'],
  ['amount', 'amount'],
  ['provider', 'provider'],
  ['type', 'coverType'],
] as const;

type ReadField = (typeof READ_FIELDS)[number][0];

/** The values that were read from the attached file. Another file replaces them. */
export type ValuesFromFile = Readonly<Partial<Record<ReadField | 'notes', string>>>;

export interface FileReadResult {
  readonly form: TruckDocumentForm;
  readonly filled: ValuesFromFile;
  /** Says that the file is about another truck. Empty if it isn't. */
  readonly mismatch: string;
  readonly banner: string;
}

/** Reduces a plate or chassis number to letters and digits, for comparisons. */
export function compactVehicleKey(value: string): string {
  return value.toUpperCase().replace(/[^A-Z0-9]/g, '');
}

function textOf(form: TruckDocumentForm, field: ReadField): string {
  const value = form[field];
  return typeof value === 'string' ? value : value.label;
}

function withText(form: TruckDocumentForm, field: ReadField, text: string): TruckDocumentForm {
  // Only the name was read from the file, so the user still has to choose the record.
  const isChoice = field === 'provider' || field === 'type';
  return { ...form, [field]: isChoice ? { id: '', label: text } : text };
}

/** Puts the values from a file into the form's empty fields. The chosen truck never changes. */
export function applyTruckDocumentExtraction(
  form: TruckDocumentForm,
  fields: JsonRecord,
  truck: { readonly plate: string; readonly chassis: string },
): FileReadResult {
  const [registration, chassis, sticker] = ['registrationNumber', 'chassisNumber', 'stickerNumber'].map((name) =>
    fieldText(fields[name]),
  );
  const differs = (read = '', known = '') =>
    read !== '' && compactVehicleKey(known) !== '' && compactVehicleKey(read) !== compactVehicleKey(known);
  const mismatch = joinFilled(
    [
      differs(registration, truck.plate)
        ? `The file reads registration ${registration}, which is not ${truck.plate.trim()}.`
        : '',
      differs(chassis, truck.chassis)
        ? `The file reads chassis ${chassis}, which is not the chassis on the selected truck.`
        : '',
    ],
    ' ',
  );
  let next = form;
  const filled: Partial<Record<ReadField, string>> = {};
  for (const [field, name] of READ_FIELDS) {
    const isDate = field === 'issuedDate' || field === 'expiryDate';
    const read = fieldText(fields[name]);
    const text = isDate ? readPrintedDate(read) : read;
    if (!text || textOf(form, field).trim()) continue;
    next = withText(next, field, text);
    filled[field] = text;
  }
  const note = joinFilled(
    [
      'Extracted for review. Not saved until you save the document.',
      registration ? `Registration read: ${registration}` : '',
      chassis ? `Chassis read: ${chassis}` : '',
      sticker ? `Sticker read: ${sticker}` : '',
      mismatch ? 'Mismatch: the selected truck was not changed.' : '',
    ],
    ' ',
  );
  return {
    form: { ...next, notes: joinFilled([form.notes.trim(), note], ' · ') },
    filled: { ...filled, notes: note },
    mismatch,
    banner: mismatch
      ? `${mismatch} The truck was not changed. Review the file before saving.`
      : 'Extracted values are marked for review. Nothing is saved until you save the document.',
  };
}

/** For a form that was opened with a shared document: all its values count as read from the file. */
export function valuesFromSharedDocument(form: TruckDocumentForm): ValuesFromFile {
  return { ...Object.fromEntries(READ_FIELDS.map(([field]) => [field, textOf(form, field)])), notes: form.notes };
}

/** Clears the values from the previous file, except those that the user has changed. */
export function clearValuesFromFile(form: TruckDocumentForm, filled: ValuesFromFile): TruckDocumentForm {
  const typed = filled.notes ? form.notes.split(filled.notes) : [form.notes];
  const notes = joinFilled(
    typed.map((part) => part.replace(/^ · | · $/g, '')),
    ' · ',
  );
  return READ_FIELDS.reduce(
    (next, [field]) =>
      filled[field] !== undefined && textOf(form, field) === filled[field] && !isChosen(form, field)
        ? withText(next, field, '')
        : next,
    { ...form, notes },
  );
}

function isChosen(form: TruckDocumentForm, field: ReadField): boolean {
  const value = form[field];
  return typeof value !== 'string' && value.id !== '';
}
