/*
 * Works out from a bank text who paid a deposit and what to write as its notes. The payer's label
 * is cut out by patterns, or else the narration itself is searched, and a matched customer is
 * accepted only if the text names it by more than a town. createCustomerIdFinder applies the same
 * rule to many texts, but wants exactly one customer to fit and remembers its answers.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentText } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { pickBestCustomer } from '@/records/matching/customers';

import { collapseWhitespace } from '../language/phrases';
import type { CustomerIdFinder } from './pairEntries';

/** How bank texts name the payer. */
const PAYERS = [
  /\b(?:IB\s+)?FT\s+FROM\s+(.+?)\s+TO\s+HARBO\b/i,
  /\bFROM\s+(.+?)\s+TO\s+HARBO\b/i,
  /\bCREDIT\s+FROM\s+(.+?)(?:\s+TO|$)/i,
  /\bRECEIPT\s+FROM\s+(.+?)(?:\s+TO|$)/i,
];
const REFERENCE = /\bREF:?[0-9a-f]+\b/gi;
const LONGEST_LABEL = 80;
const LONGEST_NOTES = 60;

const NAME = fieldList('customer_name', 'name', 'full_name');
const ID = fieldList('id', 'customer_id');

export function extractCustomerLabelFromCreditNarration(narration: string): string | undefined {
  const text = collapseWhitespace(narration);
  // The patterns are tried in their order, and the first label with at least 3 characters wins.
  // "IB FT FROM KOPEL TO HARBO" gives "KOPEL".
  return PAYERS.map((payer) => {
    const [, name = ''] = payer.exec(text) ?? [];
    const label = name.replace(/\bT\d{10,}\b/g, '').replace(REFERENCE, '');
    return collapseWhitespace(label).slice(0, LONGEST_LABEL);
  }).find((label) => label.length >= 3);
}

export function genericCreditDepositNotes(narration: string, amount: number, currency = 'TZS'): string {
  const label = extractCustomerLabelFromCreditNarration(narration);
  const notes = collapseWhitespace(narration.replace(REFERENCE, '')).slice(0, LONGEST_NOTES);
  // A narration with fewer than 8 characters left tells too little, so the notes state the amount
  // instead.
  return label ?? (notes.length >= 8 ? notes : `Mapokezi benk ${formatMoneyWhole(amount, currency)}`);
}

export interface DepositCustomer {
  readonly depositNotes: string;
  readonly extractedLabel: string;
  /**
   * Absent when only a text for the notes was found.
   */
  readonly customerId?: string;
}

const LOCATION = fieldList('location');
const wordsOf = (text: string) => normalizeAssistantText(text).match(/[\p{L}\d]+/gu) ?? [];

/** The text needs the first word of the customer's name, and more than a town: a town names nobody. */
function isNamedIn(text: string, customer: JsonRecord, customers: readonly JsonRecord[]): boolean {
  const said = new Set(wordsOf(text));
  const [first = '', ...others] = wordsOf(firstFilledText(customer, NAME));
  // Location words of all customers count as towns, not just this one's. "CASH DEPOSIT ARUSHA" has
  // the first word of "Arusha Coffee Traders" but no other word of it, so that customer isn't
  // named.
  const towns = new Set(customers.flatMap((each) => wordsOf(firstFilledText(each, LOCATION))));
  return said.has(first) && [first, ...others].some((word) => said.has(word) && !towns.has(word));
}

/** Finds the customer who made a deposit, or at least the payer's name. With `generic`, any other text will do. */
export function resolveDepositCustomerName(
  narration: string,
  customers: readonly JsonRecord[],
  generic?: { readonly amount: number; readonly currency?: string },
): DepositCustomer | null {
  const label = extractCustomerLabelFromCreditNarration(narration);
  const search = label ?? collapseWhitespace(narration).slice(0, LONGEST_LABEL);
  const found = search.length >= 3 ? pickBestCustomer(customers, search) : null;
  // A match that rests on a later word alone is dropped: "DEPOSIT BY JOHN CEMENT" lacks the
  // "Jengo" of "Jengo Cement Works".
  const customer = found && isNamedIn(search, found, customers) ? found : null;
  const name = firstFilledText(customer, NAME);
  if (name.length >= 2) {
    const customerId = firstPresentText(customer, ID) || undefined;
    return { depositNotes: name, extractedLabel: label ?? name, customerId };
  }
  // Without a customer the label serves as notes. Without a label and without `generic` the result
  // is null.
  const notes = label ?? (generic && genericCreditDepositNotes(narration, generic.amount, generic.currency));
  return notes ? { depositNotes: notes, extractedLabel: notes } : null;
}

export function customerNamesAlignForRecon(bankNarration: string, systemNarration: string): boolean {
  const label = normalizeAssistantText(extractCustomerLabelFromCreditNarration(bankNarration) ?? '');
  // A bank text that names no payer counts as no agreement.
  if (!label) return false;
  const booked = normalizeAssistantText(systemNarration);
  // Short words such as "ltd" don't count. A longer one may stand anywhere in the booked text,
  // even inside another word.
  return booked.includes(label) || label.split(' ').some((word) => word.length > 3 && booked.includes(word));
}

/** Returns a function that finds the customer named in a text, if there is only one. */
export function createCustomerIdFinder(customers: readonly JsonRecord[]): CustomerIdFinder {
  const towns = new Set(customers.flatMap((each) => wordsOf(firstFilledText(each, LOCATION))));
  const names = customers.flatMap((customer) => {
    const [first, ...others] = wordsOf(firstFilledText(customer, NAME));
    const telling = [first, ...others].filter((word) => word !== undefined && !towns.has(word));
    // A customer without a name is left out, as no text could name it.
    return first ? [{ id: firstPresentText(customer, ID), first, telling }] : [];
  });
  const known = new Map<string, string>();
  const find = (text: string) => {
    const said = new Set(wordsOf(text));
    const [only, another] = names.filter(
      ({ first, telling }) => said.has(first) && telling.some((word) => word !== undefined && said.has(word)),
    );
    // If two customers fit, the text is ambiguous and gets the same empty id as one that names
    // nobody.
    return only && !another ? only.id : '';
  };
  return (text) => {
    // Empty ids are remembered too, since ?? searches only when the text is new.
    const payer = known.get(text) ?? find(text);
    known.set(text, payer);
    return payer;
  };
}
