import { fieldText, isJsonRecord, type JsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

/** A stored place: a template keeps its id, the label is only what people read. */
export interface MileageLocation {
  readonly id: string;
  readonly label: string;
}

/** One way between two places; the way back is another. */
export interface MileagePair {
  readonly key: string;
  readonly originName: string;
  readonly destinationName: string;
  readonly excluded: boolean;
}

const NAME = fieldList('name', 'label', 'locationName');

export function unpackMileageLocations(reply: unknown): readonly MileageLocation[] {
  return listIn(reply).flatMap((row) => {
    const location = { id: fieldText(row.id), label: firstFilledText(row, NAME) };
    return location.id && location.label ? [location] : [];
  });
}

function listIn(reply: unknown): readonly JsonRecord[] {
  return recordsIn(isJsonRecord(reply) ? (reply.locations ?? reply.rows ?? reply.data) : reply);
}

/** Blanks and letter case tell no place from another. */
export function normalName(text: string): string {
  return text.trim().toLowerCase().replace(/\s+/g, ' ');
}

function compactName(text: string): string {
  return normalName(text).replaceAll(' ', '');
}

function isSamePlace(label: string, text: string): boolean {
  return normalName(label) === normalName(text) || compactName(label) === compactName(text);
}

/** One place, or the labels of several between which the user has to choose. */
type Match = { readonly found: MileageLocation } | { readonly several: readonly string[] } | null;

function matchStoredLocationFromSearch(
  text: string,
  options: readonly MileageLocation[],
  excludedIds: readonly string[] = [],
): Match {
  const wanted = normalName(text);
  if (wanted.length < 2) return null;
  const compact = compactName(text);
  const offered = options.filter(({ id }) => id && !excludedIds.includes(id));
  const exact = offered.filter(({ label }) => isSamePlace(label, text));
  const fitting =
    exact.length > 0
      ? exact
      : offered.filter(({ label }) => normalName(label).includes(wanted) || compactName(label).startsWith(compact));
  const [found, another] = fitting;
  if (!found) return null;
  return another ? { several: fitting.map(({ label }) => label) } : { found };
}

interface CommittedSearch {
  readonly ids: readonly string[];
  /** What stays in the search field. */
  readonly leftoverQuery: string;
  /** Why the text names no place; empty when it does. */
  readonly error: string;
}

/** Turns a typed search into a chosen place, where it means just one. */
export function commitSearchIntoIds(
  text: string,
  options: readonly MileageLocation[],
  ids: readonly string[],
): CommittedSearch {
  const query = text.trim();
  // A name that is chosen already means that one, and not another that begins like it.
  const isChosen = options.some(({ id, label }) => ids.includes(id) && isSamePlace(label, query));
  if (!query || isChosen) return { ids, leftoverQuery: '', error: '' };
  const match = matchStoredLocationFromSearch(query, options, ids);
  if (match && 'found' in match) return { ids: [...ids, match.found.id], leftoverQuery: '', error: '' };
  const error = match
    ? `"${query}" matches more than one location (${match.several.join(', ')}). Pick one result.`
    : `"${query}" is typed search, not a selected location. Pick a stored result or use Add location.`;
  return { ids, leftoverQuery: query, error };
}

export function localMileagePairs(
  origins: readonly MileageLocation[],
  destinations: readonly MileageLocation[],
  excludedKeys: readonly string[] = [],
): readonly MileagePair[] {
  return origins.flatMap((origin) =>
    destinations
      .filter(({ id }) => origin.id && id && id !== origin.id)
      .map((destination) => {
        const key = `${origin.id}>${destination.id}`;
        return {
          key,
          originName: origin.label,
          destinationName: destination.label,
          excluded: excludedKeys.includes(key),
        };
      }),
  );
}

export function pairWords({ originName, destinationName }: MileagePair): string {
  return `${originName} → ${destinationName}`;
}

export function chosenLocations(
  options: readonly MileageLocation[],
  ids: readonly string[],
): readonly MileageLocation[] {
  const byId = new Map(options.map((option) => [option.id, option]));
  return ids.flatMap((id) => byId.get(id) ?? []);
}
