import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import {
  pickBestTruckOwner,
  scoreTruckOwnerMatch,
  truckOwnerDisplayName,
  truckOwnerMatchHints,
} from '@/records/matching/truckOwners';
import { normalizeUserPhoneForForm } from '@/records/users/readPhoneNumbers';

import { isAnyBalanceReportRequest } from '../../language/balanceReportRequest';
import { collapseWhitespace, createPhraseRegex } from '../../language/phrases';
import { cleanSupplierFragment, hasNameParticle, mentionsKnownSupplier } from '../../language/supplierLabels';
import { EXPENSE_WORDS } from '../../reading/ordinaryWords';
import { createNameFinder, type LabeledRecord } from '../nameFinder';

type Rows = readonly JsonRecord[];

const MOST_WORDS = 4;

/** The parts of "asha juma tyre": the owner, and what the money is for. */
export interface OwnerAndPurpose {
  readonly owner: string;
  readonly description: string;
}

export function isExpenseDescriptionWord(word: string): boolean {
  return EXPENSE_WORDS.has(word.toLowerCase().replace(/[^a-z\d]/g, ''));
}

function splitAt(words: readonly string[], count: number): OwnerAndPurpose {
  return { owner: words.slice(0, -count).join(' '), description: words.slice(-count).join(' ') };
}

/** Words at the end that are typical for expenses are the purpose. The rest is the name. */
export function splitOwnerLabelAndDescription(label: string): OwnerAndPurpose {
  const words = collapseWhitespace(label).split(' ');
  const named = words.findLastIndex((word) => !isExpenseDescriptionWord(word));
  const count = Math.min(words.length - 1 - Math.max(named, 0), MOST_WORDS);
  return count > 0 ? splitAt(words, count) : { owner: words.join(' '), description: '' };
}

const finder = createNameFinder({
  kind: 'truck owner',
  nameOf: truckOwnerDisplayName,
  factsOf: ({ phone_number, email }) => [normalizeUserPhoneForForm(phone_number), fieldText(email)],
  scoreOf: scoreTruckOwnerMatch,
  pick: pickBestTruckOwner,
});

/** Null if several owners fit equally well. */
export function findOwner(owners: Rows, name: string): LabeledRecord | null {
  return finder.find(owners, name);
}

/** Asks which owner is meant. Null unless several fit. */
export function ownerClarificationMessage(owners: Rows, name: string): string | null {
  return finder.whichOne(owners, name);
}

export function ownerNotFoundMessage(owners: Rows, name: string): string {
  return ownerClarificationMessage(owners, name) ?? `Sikupata truck owner "${name}". ${truckOwnerMatchHints(owners)}`;
}

/** Names for the answer buttons: similar ones if something was typed, otherwise all. */
export function ownerNameSuggestions(owners: Rows, typed?: string): readonly string[] {
  return finder.names(owners, typed);
}

const KINSHIP = new Set(['bin', 'ibn', 'bint']);

/** Whether all words are part of one owner's name. */
function isOwnersName(label: string, owners: Rows): boolean {
  const words = normalizeAssistantText(label)
    .split(' ')
    .filter((word) => !KINSHIP.has(word));
  const bearsAll = (name: string) => words.every((word) => normalizeAssistantText(name).split(' ').includes(word));
  return (
    words.length > 0 &&
    (owners.some((owner) => bearsAll(truckOwnerDisplayName(owner))) ||
      ownerNameSuggestions(owners, label).some(bearsAll))
  );
}

/** Splits a text after a known owner's name. The rest is the purpose. */
export function splitOwnerLabelUsingOwners(label: string, owners: Rows): OwnerAndPurpose {
  const words = collapseWhitespace(label).split(' ');
  if (isOwnersName(label, owners)) return { owner: words.join(' '), description: '' };
  for (let count = 1; count <= Math.min(MOST_WORDS, words.length - 1); count += 1) {
    const split = splitAt(words, count);
    if (split.owner.length >= 2 && isOwnersName(split.owner, owners)) return split;
  }
  return splitOwnerLabelAndDescription(label);
}

/**
 * Whether a text is an owner's name, perhaps with a purpose. A single word isn't enough, because it may match by
 * chance.
 */
export function mentionsTruckOwner(label: string, owners: Rows): boolean {
  const { owner } = splitOwnerLabelAndDescription(label);
  return owner.includes(' ') && isOwnersName(owner, owners);
}

const NO_NAMES = createPhraseRegex(
  'report, ripoti, statement, export, pdf, excel, personal, expense, revenue, transfer, balance, hamisha, supplier, ' +
    'wasambazaji, invoice, ankara, ndio, ghairi, cancel, total, jumla, kiasi, amount, leo, today, mapato, kutoka, kwenda',
);
const LONGEST_SHORT_WORD = 14;

/**
 * Words that may be an owner's name, without the amount and what follows it. Null for two short words, which are more
 * likely a supplier.
 */
export function parseBareTruckOwnerLabel(text: string): string | null {
  const name = normalizeAssistantText(cleanSupplierFragment(text)).replace(/[.!?]+$/, '');
  const words = name.split(' ');
  const isLong = words.length > 2 || hasNameParticle(name) || words.some((word) => word.length > LONGEST_SHORT_WORD);
  const isPlain = words.length >= 2 && words.length <= 8 && words.every((word) => /^[a-z'.-]+$/.test(word));
  if (!isLong || !isPlain || NO_NAMES.test(name) || mentionsKnownSupplier(name)) return null;
  return isAnyBalanceReportRequest(text) ? null : name;
}
