import { memoizeByObject } from '@/core/json/memoizeByObject';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { addUnselectedRecords, toggleSelectedRecord } from './truckSelection';

interface EmployeePickRow {
  readonly id: string;
  readonly name: string;
  readonly code: string;
}

export interface ChosenEmployee {
  readonly id: string;
  readonly label: string;
  readonly code: string;
  /** The percentage of this employee's cost that the group bears, as typed. Blank means 100%. */
  readonly sharePercent: string;
}

export function employeePickRowFromOption({ id, label, subtitle = '' }: TypeaheadOption): EmployeePickRow {
  return { id: String(id), name: label, code: subtitle.trim() };
}

const searchedText = memoizeByObject(({ name, code }: EmployeePickRow) => `${name} ${code}`.toLowerCase());

/** Finds employees whose name and code contain all typed words, in any order. */
export function matchingEmployees(rows: readonly EmployeePickRow[], search: string): readonly EmployeePickRow[] {
  const words = search.toLowerCase().split(/\s+/).filter(Boolean);
  if (words.length === 0) return rows;
  return rows.filter((row) => words.every((word) => searchedText(row).includes(word)));
}

function chosenEmployee({ id, name, code }: EmployeePickRow): ChosenEmployee {
  return { id, label: name, code, sharePercent: '' };
}

export function toggleEmployeeSelection(
  chosen: readonly ChosenEmployee[],
  row: EmployeePickRow,
): readonly ChosenEmployee[] {
  return toggleSelectedRecord(chosen, chosenEmployee(row));
}

export function mergeMatchingEmployees(
  chosen: readonly ChosenEmployee[],
  matching: readonly EmployeePickRow[],
): readonly ChosenEmployee[] {
  return addUnselectedRecords(chosen, matching.map(chosenEmployee));
}
