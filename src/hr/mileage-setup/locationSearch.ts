import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

/** A saved location. Templates store its id. The label is only for display. */
export interface MileageLocation {
  readonly id: string;
  readonly label: string;
}

/** A route in one direction. The way back is a separate pair. */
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
  return readRecords(isJsonRecord(reply) ? (reply.locations ?? reply.rows ?? reply.data) : reply);
}

/** Makes names comparable by ignoring letter case and extra spaces. */
export function normalizeLocationName(text: string): string {
  return text.trim().toLowerCase().replace(/\s+/g, ' ');
}

function compactName(text: string): string {
  return normalizeLocationName(text).replaceAll(' ', '');
}

function isSamePlace(label: string, text: string): boolean {
  return normalizeLocationName(label) === normalizeLocationName(text) || compactName(label) === compactName(text);
}

/** The location that matches, or the labels of several from which the user has to choose. Null if none matches. */
type Match = { readonly found: MileageLocation } | { readonly several: readonly string[] } | null;

function matchStoredLocationFromSearch(
  text: string,
  options: readonly MileageLocation[],
  excludedIds: readonly string[] = [],
): Match {
  const wanted = normalizeLocationName(text);
  if (wanted.length < 2) return null;
  const compact = compactName(text);
  const offered = options.filter(({ id }) => id && !excludedIds.includes(id));
  const exact = offered.filter(({ label }) => isSamePlace(label, text));
  const fitting =
    exact.length > 0
      ? exact
      : offered.filter(
          ({ label }) => normalizeLocationName(label).includes(wanted) || compactName(label).startsWith(compact),
        );
  const [found, another] = fitting;
  if (!found) return null;
  return another ? { several: fitting.map(({ label }) => label) } : { found };
}

interface CommittedSearch {
  readonly ids: readonly string[];
  /** The text that stays in the search field. */
  readonly leftoverQuery: string;
  /** Why the text doesn't match one location. Empty if it does. */
  readonly error: string;
}

/** Adds the location that the user has typed to the chosen ones, if exactly one matches. */
export function commitSearchIntoIds(
  text: string,
  options: readonly MileageLocation[],
  ids: readonly string[],
): CommittedSearch {
  const query = text.trim();
  // The name of a chosen location means that location, not another one that begins with the same word.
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

export function formatMileagePair({ originName, destinationName }: MileagePair): string {
  return `${originName} → ${destinationName}`;
}

export function findLocationsByIds(
  options: readonly MileageLocation[],
  ids: readonly string[],
): readonly MileageLocation[] {
  const byId = new Map(options.map((option) => [option.id, option]));
  return ids.flatMap((id) => byId.get(id) ?? []);
}
