import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import {
  pickBestTruckOwner,
  scoreTruckOwnerMatch,
  truckOwnerDisplayName,
  truckOwnerMatchHints,
} from '@/records/matching/truckOwners';
import { normalizeUserPhoneForForm } from '@/records/users/phoneNumbers';

import { isAnyBalanceReportRequest } from '../../language/balanceReportRequest';
import { anywhere, tidy } from '../../language/phrases';
import { cleanSupplierFragment, hasNameParticle, namesKnownSupplier } from '../../language/supplierLabels';
import { EXPENSE_WORDS } from '../../reading/ordinaryWords';
import { createNameFinder, type NamedRecord } from '../namesakes';

type Rows = readonly JsonRecord[];

const MOST_WORDS = 4;

/** "asha juma tyre": whose money it is, and what for. */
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

/** The longest run of words for an expense at the end tells what for. */
export function splitOwnerLabelAndDescription(label: string): OwnerAndPurpose {
  const words = tidy(label).split(' ');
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

/** Nothing where another owner is as like the name. */
export function findOwner(owners: Rows, name: string): NamedRecord | null {
  return finder.find(owners, name);
}

/** The question for a name that several have. */
export function whichOwner(owners: Rows, name: string): string | null {
  return finder.whichOne(owners, name);
}

export function ownerNotFound(owners: Rows, name: string): string {
  return whichOwner(owners, name) ?? `Sikupata truck owner "${name}". ${truckOwnerMatchHints(owners)}`;
}

/** Names that can be tapped for an answer: of those that are like what was typed, else of all. */
export function ownerNames(owners: Rows, typed?: string): readonly string[] {
  return finder.names(owners, typed);
}

const KINSHIP = new Set(['bin', 'ibn', 'bint']);

/** Does each of the words stand in the name of one owner? */
function isOwnersName(label: string, owners: Rows): boolean {
  const words = normalizeAssistantText(label)
    .split(' ')
    .filter((word) => !KINSHIP.has(word));
  const bearsAll = (name: string) => words.every((word) => normalizeAssistantText(name).split(' ').includes(word));
  return (
    words.length > 0 &&
    (owners.some((owner) => bearsAll(truckOwnerDisplayName(owner))) || ownerNames(owners, label).some(bearsAll))
  );
}

/** The same against the known owners: what follows a name tells what for. */
export function splitOwnerLabelUsingOwners(label: string, owners: Rows): OwnerAndPurpose {
  const words = tidy(label).split(' ');
  if (isOwnersName(label, owners)) return { owner: words.join(' '), description: '' };
  for (let count = 1; count <= Math.min(MOST_WORDS, words.length - 1); count += 1) {
    const split = splitAt(words, count);
    if (split.owner.length >= 2 && isOwnersName(split.owner, owners)) return split;
  }
  return splitOwnerLabelAndDescription(label);
}

/** Does a text say nothing but the name of an owner, and at most what for? One word may be chance. */
export function namesTruckOwner(label: string, owners: Rows): boolean {
  const { owner } = splitOwnerLabelAndDescription(label);
  return owner.includes(' ') && isOwnersName(owner, owners);
}

const NO_NAMES = anywhere(
  'report, ripoti, statement, export, pdf, excel, personal, expense, revenue, transfer, balance, hamisha, supplier, ' +
    'wasambazaji, invoice, ankara, ndio, ghairi, cancel, total, jumla, kiasi, amount, leo, today, mapato, kutoka, kwenda',
);
const LONGEST_SHORT_WORD = 14;

/**
 * Plain words that may be an owner's name, with the amount and what follows it cut off. Two short ones are rather a
 * supplier's.
 */
export function parseBareTruckOwnerLabel(text: string): string | null {
  const name = normalizeAssistantText(cleanSupplierFragment(text)).replace(/[.!?]+$/, '');
  const words = name.split(' ');
  const isLong = words.length > 2 || hasNameParticle(name) || words.some((word) => word.length > LONGEST_SHORT_WORD);
  const isPlain = words.length >= 2 && words.length <= 8 && words.every((word) => /^[a-z'.-]+$/.test(word));
  if (!isLong || !isPlain || NO_NAMES.test(name) || namesKnownSupplier(name)) return null;
  return isAnyBalanceReportRequest(text) ? null : name;
}
