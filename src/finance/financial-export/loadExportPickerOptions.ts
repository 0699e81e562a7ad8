/*
 * Fills the pickers of the export screen by starting several independent requests at once. The
 * function returns before any of them finishes, and each answer updates only its own field of the
 * shared state, so the order of arrival doesn't matter. A failed registration, truck or expense
 * type list is recorded as failed in its field, whereas failed contact lists merely shorten the
 * suggestions.
 */
import type { StoreApi } from 'zustand/vanilla';

import { failed, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { compareIgnoringCase } from '@/core/text/compareTexts';
import { registrationKey } from '@/records/expenses/registrationExport';
import { buildTruckOptions } from '@/ui/registrations/buildTruckOptions';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { buildEmailContactOptions, type EmailContact } from './emailContacts';
import type { ExportViewModelState } from './exportState';
import { readExpenseTypes } from './ledgerSettings';

/** Loads the options of all pickers. */
export function loadExportPickerOptions(token: string, { getState, setState }: StoreApi<ExportViewModelState>): void {
  async function read<T>(
    path: string,
    before: Loaded<T>,
    optionsOf: (rows: readonly JsonRecord[]) => T,
  ): Promise<Loaded<T>> {
    try {
      // The conversion runs inside the `try` too, so rows that can't be turned into options end as
      // a failed list and not as an unhandled rejection.
      return ready(optionsOf(await readList(token, path)));
    } catch (error) {
      return failed(before, parseApiError(error));
    }
  }
  // These are the values from before the requests. `read` hands them to `failed` along with the
  // error message.
  const { registrations, trucks, expenseTypes } = getState();
  void read('/registration-names', registrations, registrationOptions).then((value) =>
    setState({ registrations: value }),
  );
  void read('/trucks', trucks, buildTruckOptions).then((value) => setState({ trucks: value }));
  void read('/expense-types', expenseTypes, readExpenseTypes).then((value) => setState({ expenseTypes: value }));
  void readContacts(token).then((contacts) => setState({ contacts }));
}

/** A list that fails is left out, because the user can also type an address. */
async function readContacts(token: string): Promise<readonly EmailContact[]> {
  // Each request catches its own error. Otherwise one failing list would reject `Promise.all` and
  // lose the contacts of the other two.
  const [users = [], customers = [], suppliers = []] = await Promise.all(
    ['/users', '/customers', '/suppliers'].map((path) => readList(token, path).catch(() => [])),
  );
  return buildEmailContactOptions({ users, customers, suppliers });
}

async function readList(token: string, path: string): Promise<readonly JsonRecord[]> {
  return normalizeApiListResponse(await fetchAuthedResource(path, token));
}

function registrationOptions(rows: readonly JsonRecord[]): readonly TypeaheadOption[] {
  const options = new Map<string, TypeaheadOption>();
  for (const row of rows) {
    const label = fieldText(row.name);
    const key = registrationKey(label);
    // The first row with a key wins: if ids 4 and 9 share a key, only the option with id 4 is
    // kept. Rows without a name are skipped, and a row without an id uses its name as the id.
    if (label && !options.has(key)) options.set(key, { id: fieldText(row.id) || label, label, subtitle: '' });
  }
  return [...options.values()].sort((a, b) => compareIgnoringCase(a.label, b.label));
}
