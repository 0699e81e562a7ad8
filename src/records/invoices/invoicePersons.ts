/*
 * Finds the company under which a route's truck runs, and scores how alike two company names are.
 * The search goes from certain to vague: the id, then an exact name, then the best partial match.
 * Names are normalized before they are compared, and an empty name matches nothing. The partial
 * search has its own scoring and doesn't use nameMatchScore.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { fieldList, firstPresentText } from '@/core/json/recordFields';

import { normalizeAssistantText } from '../matching/assistantText';
import { findBestMatch } from '../matching/bestMatch';
import { readTruckRegistrationNameKeyFromRoute, readTruckRegistrationNameLabelFromRoute } from '../routes/routeRows';

/** An "invoice person" is a company: the registration name under which a truck runs and its invoices are issued. */
const ID = fieldList('id', 'uuid');
/**
 * The id comes last, so that a company without any name still has a label.
 */
const LABEL = fieldList('name', 'company', 'registration_name', 'customer_name', 'id');
const GOOD_MATCH = 40;

export function readRegistrationPersonId(person: JsonRecord): string {
  return firstPresentText(person, ID);
}

export function registrationPersonLabel(person: JsonRecord): string {
  return firstPresentText(person, LABEL);
}

/**
 * How similar two company names are. From 40 on, they count as the same. The order matters, because only the words of
 * `a` are counted.
 */
export function nameMatchScore(a: string, b: string): number {
  const [nameA, nameB] = [normalizeAssistantText(a), normalizeAssistantText(b)];
  if (!nameA || !nameB) return 0;
  if (nameA === nameB) return 100;
  // This compares text, not whole words, so "abc" is also found inside "abcd". A longer common
  // part scores slightly higher.
  if (nameA.includes(nameB) || nameB.includes(nameA)) return 72 + Math.min(nameA.length, nameB.length) / 4;
  const [wordsA, wordsB] = [wordsOf(nameA), wordsOf(nameB)];
  const shared = [...wordsA].filter((word) => wordsB.has(word)).length;
  // Two shared words give 72, three give 84.
  if (shared >= 2) return 48 + 12 * shared;
  // 38 stays just below the limit of 40, so a single shared word isn't enough to count as the same
  // company.
  return shared === 1 && wordsA.size <= 2 ? 38 : 0;
}

function wordsOf(name: string): ReadonlySet<string> {
  // One-letter words are dropped, and a repeated word counts once.
  return new Set(name.split(' ').filter((word) => word.length >= 2));
}

export function pickBestInvoicePerson(persons: readonly JsonRecord[], label: string): JsonRecord | null {
  const wanted = normalizeAssistantText(label);
  if (!wanted) return null;
  const match = findBestMatch(persons, (person) => {
    const name = normalizeAssistantText(registrationPersonLabel(person));
    if (!name) return 0;
    if (name === wanted) return 100;
    // The longer the overlap, the better: for "abc zaidi tz", the name "abc zaidi" scores 55 + 9 =
    // 64 and "abc" only 58.
    return name.includes(wanted) || wanted.includes(name) ? 55 + Math.min(name.length, wanted.length) : 0;
  });
  return match && match.score >= GOOD_MATCH ? match.row : null;
}

/** The company that the route's truck is registered to. */
export function resolveInvoicePersonForRoute(route: JsonRecord, persons: readonly JsonRecord[]): JsonRecord | null {
  const key = readTruckRegistrationNameKeyFromRoute(route);
  // The key is compared as an id only if it looks like a UUID, and without regard to case.
  const byId = looksLikeUuid(key) ? persons.find(({ id }) => fieldText(id).toLowerCase() === key.toLowerCase()) : null;
  // Each step runs only if the one before found nothing. Last, the key itself is tried as a name.
  return (
    byId ?? findByLabel(persons, readTruckRegistrationNameLabelFromRoute(route)) ?? pickBestInvoicePerson(persons, key)
  );
}

function findByLabel(persons: readonly JsonRecord[], label: string): JsonRecord | null {
  const wanted = normalizeAssistantText(label);
  if (!wanted) return null;
  // Exact matches are looked for among all companies first, so that a partial match earlier in the
  // list can't win. The company field is checked too, since the label stops at the name.
  const named = persons.find((person) =>
    [registrationPersonLabel(person), fieldText(person.company)].some(
      (name) => normalizeAssistantText(name) === wanted,
    ),
  );
  return named ?? pickBestInvoicePerson(persons, label);
}
