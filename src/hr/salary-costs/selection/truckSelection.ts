import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { TypeaheadOption } from '@/ui/typeahead/types';

interface TruckPickRow {
  readonly id: string;
  readonly plate: string;
  readonly registrationName: string;
  readonly ownerName: string;
}

export interface ChosenTruck {
  readonly id: string;
  readonly label: string;
  readonly registrationName: string;
  readonly ownerName: string;
  /** Percentage, weight or amount, depending on the method. As typed. */
  readonly share: string;
}

const PICK_PAGE_SIZE = 25;

interface PickPage<Row> {
  readonly rows: readonly Row[];
  readonly page: number;
  readonly pageCount: number;
}

/** Page numbers start at 1. If the list has become shorter, this returns the last page. */
export function pageOf<Row>(rows: readonly Row[], wanted: number, pageSize = PICK_PAGE_SIZE): PickPage<Row> {
  const pageCount = Math.max(1, Math.ceil(rows.length / pageSize));
  const page = Math.min(Math.max(1, wanted), pageCount);
  return { rows: rows.slice((page - 1) * pageSize, page * pageSize), page, pageCount };
}

export function truckPickRowFromOption({ id, label, subtitle = '', detail = '' }: TypeaheadOption): TruckPickRow {
  return { id: String(id), plate: label, registrationName: subtitle.trim(), ownerName: detail.trim() };
}

const searchedText = memoizeByObject(({ plate, registrationName, ownerName }: TruckPickRow) => {
  const words = `${plate} ${registrationName} ${ownerName}`.toLowerCase();
  return { words, letters: lettersOf(words) };
});

/** Finds plates with or without spaces, such as "t476dmu". Other texts must contain all typed words. */
export function matchingTrucks(rows: readonly TruckPickRow[], search: string): readonly TruckPickRow[] {
  const typed = search.trim().toLowerCase();
  if (!typed) return rows;
  const letters = lettersOf(typed);
  const words = typed.split(/\s+/);
  return rows.filter((row) => {
    const text = searchedText(row);
    return (letters !== '' && text.letters.includes(letters)) || words.every((word) => text.words.includes(word));
  });
}

function lettersOf(text: string): string {
  return text.replace(/[^a-z0-9]/g, '');
}

function chosenTruck({ id, plate, registrationName, ownerName }: TruckPickRow): ChosenTruck {
  return { id, label: plate, registrationName, ownerName, share: '' };
}

export function toggleTruckSelection(chosen: readonly ChosenTruck[], row: TruckPickRow): readonly ChosenTruck[] {
  return toggleSelectedRecord(chosen, chosenTruck(row));
}

export function mergeMatchingSelection(
  chosen: readonly ChosenTruck[],
  matching: readonly TruckPickRow[],
): readonly ChosenTruck[] {
  return addUnselectedRecords(chosen, matching.map(chosenTruck));
}

interface Named {
  readonly id: string;
}

/** Selects or deselects a record. Selecting it again adds it at the end, without its old share. */
export function toggleSelectedRecord<Chosen extends Named>(chosen: readonly Chosen[], one: Chosen): readonly Chosen[] {
  return chosen.some(({ id }) => id === one.id) ? removeSelectedRecord(chosen, one.id) : [...chosen, one];
}

/** Adds the records that aren't selected yet. The others keep their place and share. */
export function addUnselectedRecords<Chosen extends Named>(
  chosen: readonly Chosen[],
  more: readonly Chosen[],
): readonly Chosen[] {
  const known = new Set(chosen.map(({ id }) => id));
  return [...chosen, ...more.filter(({ id }) => !known.has(id))];
}

export function removeSelectedRecord<Chosen extends Named>(
  chosen: readonly Chosen[],
  removed: string,
): readonly Chosen[] {
  return chosen.filter(({ id }) => id !== removed);
}
