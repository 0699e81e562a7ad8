import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { FINANCIAL_EXPORT_REGISTRATION_TAG } from '@/records/expenses/registrationExport';
import { type RegistrationPeriodRule, truckIdsForRegistrationPeriodFetch } from '@/records/registrations/periodRules';
import {
  type TruckRegistrationAssignment,
  truckIdsForRegistrationHistoryFetch,
} from '@/records/registrations/registrationHistory';
import { rowBelongsToRegistrationExport } from '@/records/registrations/registrationMatch';

import type { FinancialExpenseExportQuery } from './exportQuery';

/** What the user wants to export. Each change creates a new object, so that a load can tell whether it still fits. */
export interface ExportSelection {
  /** In the order in which the user chose them. */
  readonly names: readonly string[];
  readonly from: string;
  readonly to: string;
  readonly rules: readonly RegistrationPeriodRule[];
}

export interface LoadProgress {
  /** Costs without duplicates, each under the registration name its truck had on the day of the cost. */
  readonly rows: readonly JsonRecord[];
  /** How many registration names are loaded so far. */
  readonly done: number;
  readonly errors: readonly string[];
  /** Names whose costs are incomplete. They get no workbook, because it would look complete. */
  readonly incomplete: readonly string[];
}

export interface CostLoadOptions {
  readonly choice: ExportSelection;
  readonly assignments: readonly TruckRegistrationAssignment[];
  /** Number of the load, so that its requests differ from earlier ones. */
  readonly sequence: number;
  ask(query: FinancialExpenseExportQuery): Promise<readonly JsonRecord[]>;
  onProgress(progress: LoadProgress): void;
}

const NAMES_AT_ONCE = 3;
/** With more ids, the address becomes too long for the server. */
const TRUCKS_AT_ONCE = 100;

/** Loads the costs of all chosen names, a few at a time. If one name fails, the others still load. */
export async function loadExportCosts({
  choice,
  assignments,
  sequence,
  ask,
  onProgress,
}: CostLoadOptions): Promise<LoadProgress> {
  const { names, rules, from, to } = choice;
  const rows: JsonRecord[] = [];
  const seen = new Set<string>();
  const errors: string[] = [];
  const incomplete: string[] = [];

  const belongs = (row: JsonRecord, name: string) =>
    rowBelongsToRegistrationExport(row, name, rules, 'expense', assignments);
  const keep = (row: JsonRecord, name: string) => {
    // Costs without an id are compared by their whole content.
    const key = fieldText(row.id) || JSON.stringify(row);
    if (seen.has(key)) return;
    seen.add(key);
    rows.push(tagged(row, name));
  };
  const fail = (name: string, where: string, error: unknown) => {
    errors.push(`${name}${where}: ${parseApiError(error, 'Request failed')}`);
    incomplete.push(name);
  };

  /**
   * Loads the costs of trucks that had this name during the period, but which the server now lists under another one.
   */
  async function readMovedTrucks(name: string, nonce: number): Promise<void> {
    const trucks = [
      ...new Set([
        ...truckIdsForRegistrationPeriodFetch(rules, name),
        ...truckIdsForRegistrationHistoryFetch(assignments, name, from, to),
      ]),
    ];
    for (let start = 0; start < trucks.length; start += TRUCKS_AT_ONCE) {
      const truckIds = trucks.slice(start, start + TRUCKS_AT_ONCE);
      const found = await ask({ from, to, truckIds, reloadNonce: nonce + start / TRUCKS_AT_ONCE });
      // Check before `keep` tags the row, because a tagged row always belongs to its name.
      for (const row of found) if (belongs(row, name)) keep(row, name);
    }
  }

  for (let start = 0; start < names.length; start += NAMES_AT_ONCE) {
    const batch = names.slice(start, start + NAMES_AT_ONCE);
    const nonceOf = (place: number) => sequence * 1000 + start + place;
    const answers = await Promise.allSettled(
      batch.map((name, place) => ask({ from, to, registrations: [name], reloadNonce: nonceOf(place) })),
    );
    for (const [place, name] of batch.entries()) {
      const answer = answers[place];
      if (answer?.status === 'fulfilled') {
        for (const row of answer.value) if (belongs(tagged(row, name), name)) keep(row, name);
        await readMovedTrucks(name, nonceOf(place) + 500).catch((error: unknown) =>
          fail(name, ' (truck period)', error),
        );
      } else fail(name, '', answer?.reason);
      onProgress({ rows: [...rows], done: start + place + 1, errors: [...errors], incomplete: [...incomplete] });
    }
  }
  return { rows, done: names.length, errors, incomplete };
}

function tagged(row: JsonRecord, name: string): JsonRecord {
  return { ...row, [FINANCIAL_EXPORT_REGISTRATION_TAG]: name };
}

/** The error message after a load, or null if nothing failed. */
export function costLoadFailureMessage({ errors }: LoadProgress, names: number): string | null {
  if (errors.length === 0) return null;
  const lines = errors.join('\n');
  return errors.length === names ? lines : `Some registrations failed (${errors.length}/${names}):\n${lines}`;
}
