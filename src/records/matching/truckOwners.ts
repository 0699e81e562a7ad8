import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { createNameMatcher, formatNameSuggestions, isClearMatch, type NameMatch } from './nameMatcher';

const REPORT_USER_ID = fieldList('id', 'user_id', 'owner_id');
const SEARCHED = fieldList('full_name', 'first_name', 'middle_name', 'last_name', 'phone_number', 'email', 'id');

/** "Son of" and "daughter of". Some lists include these words in a name, others leave them out. */
const KINSHIP_WORDS = /\b(?:bin|ibn|bint)\b/gi;

export function truckOwnerDisplayName(row: JsonRecord): string {
  return (
    fieldText(row.full_name) ||
    joinFilled([fieldText(row.first_name), fieldText(row.middle_name), fieldText(row.last_name)], ' ')
  );
}

export function readTruckOwnerHaystack(row: JsonRecord): string {
  return fieldTexts(row, SEARCHED).join(' ').toLowerCase();
}

const matcher = createNameMatcher({
  fillers: new Set(
    (
      'truck owner owners mmiliki mfanyakazi lori report ripoti the a ya for of kwa pdf excel xlsx export download toa ' +
      'nipatie nipe all wote balance balances salio'
    ).split(' '),
  ),
  displayName: truckOwnerDisplayName,
  haystack: readTruckOwnerHaystack,
  points: { everyWord: 20, wordInName: 8, wholeName: 30 },
  shortestPhrase: 3,
});

export const scoreTruckOwnerMatch = matcher.score;

export function pickBestTruckOwner<Row extends JsonRecord>(rows: readonly Row[], query: string): Row | null {
  let best: NameMatch<Row> | null = null;
  for (const variant of nameVariants(query)) {
    const match = matcher.best(rows, variant);
    if (match && isClearMatch(match) && match.score > (best?.score ?? 0)) best = match;
  }
  return best && best.score >= (best.words >= 3 ? 24 : 32) ? best.row : null;
}

function nameVariants(query: string): readonly string[] {
  const typed = query.trim().replace(/\s+/g, ' ');
  if (typed.length < 2) return [];
  const withoutKinship = typed.replace(KINSHIP_WORDS, ' ').replace(/\s+/g, ' ').trim();
  return withoutKinship === typed || withoutKinship.length < 3 ? [typed] : [typed, withoutKinship];
}

export function truckOwnerMatchHints(rows: readonly JsonRecord[], limit = 6): string {
  return formatNameSuggestions(rows, truckOwnerDisplayName, limit);
}

/**
 * The user id in a row of the list of truck owners. Rows of reports may name the owner in other fields: for them, use
 * `truckOwnerReportUserId` in `records/owners/`.
 */
export function truckOwnerReportUserId(row: JsonRecord): string {
  return firstPresentText(row, REPORT_USER_ID);
}

export function findTruckOwnerById<Row extends JsonRecord>(rows: readonly Row[], id: string): Row | null {
  const wanted = id.trim();
  if (!wanted) return null;
  return rows.find((row) => [row.id, row.user_id, row.owner_id].some((value) => fieldText(value) === wanted)) ?? null;
}
