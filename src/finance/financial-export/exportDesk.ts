import { createStore, type StoreApi } from 'zustand/vanilla';

import { failed, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatDeviceNumber } from '@/core/money/moneyText';
import { compareLetters } from '@/core/text/compareTexts';
import type { ManagedLoad } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';
import { registrationKey } from '@/records/expenses/registrationExport';
import { assignmentsToSuggestedRules, withPeriodRules } from '@/records/registrations/periodRules';
import {
  readRegistrationAssignments,
  type TruckRegistrationAssignment,
} from '@/records/registrations/registrationHistory';
import { truckOptions } from '@/ui/registrations/truckOptions';
import type { TypeaheadOption } from '@/ui/typeahead/types';

import { buildEmailContactOptions, type EmailContact } from './emailContacts';
import { buildFinancialExpenseExportUrl } from './exportQuery';
import { type ExpenseType, readExpenseTypes } from './ledgerNaming';
import { type ExportChoice, failureText, type LoadProgress, loadCosts } from './loadRun';

export interface LoadedCosts extends LoadProgress {
  readonly choice: ExportChoice;
  /** The truck history couldn't be read anew: a truck that has moved since may stand under its old name. */
  readonly isHistoryMissing: boolean;
}

export interface ExportDeskState {
  readonly choice: ExportChoice;
  readonly registrations: Loaded<readonly TypeaheadOption[]>;
  readonly trucks: Loaded<readonly TypeaheadOption[]>;
  readonly expenseTypes: Loaded<readonly ExpenseType[]>;
  readonly contacts: readonly EmailContact[];
  /** Whom the ZIP is sent to. */
  readonly recipients: readonly string[];
  readonly isLoading: boolean;
  /** The last load that came to its end; null while another one runs. */
  readonly loaded: LoadedCosts | null;
  /** The same for the list. */
  readonly managed: ManagedLoad;
  readonly isSuggesting: boolean;
  /** A ZIP is being made. */
  readonly isExporting: boolean;
}

export interface ExportDesk {
  readonly store: StoreApi<ExportDeskState>;
  readonly token: string | null;
  /** What the pickers offer. */
  loadReferences(): void;
  choose(change: Partial<ExportChoice>): void;
  addName(name: string): void;
  loadData(): Promise<void>;
  suggestRules(): Promise<void>;
}

const COSTS_TIMEOUT_MS = 120_000;

/** True while what was loaded is what is chosen: only that may be exported. */
export function isComplete({ choice, loaded, isLoading }: ExportDeskState): boolean {
  return !isLoading && loaded?.choice === choice && choice.names.length > 0;
}

export const REVERSED_RANGE = 'The From date is after the To date.';

export function isReversedRange({ from, to }: ExportChoice): boolean {
  return from.trim() !== '' && to.trim() !== '' && from.trim() > to.trim();
}

export function createExportDesk(token: string | null): ExportDesk {
  const store = createStore<ExportDeskState>(() => ({
    choice: { names: [], from: '', to: '', rules: [] },
    registrations: LOADING,
    trucks: LOADING,
    expenseTypes: LOADING,
    contacts: [],
    recipients: [],
    isLoading: false,
    loaded: null,
    managed: { rows: [], loading: false, error: null, onReload: () => void loadData() },
    isSuggesting: false,
    isExporting: false,
  }));
  const { getState, setState } = store;
  let history: readonly TruckRegistrationAssignment[] = [];
  let sequence = 0;

  const readList = async (path: string, timeoutMs?: number): Promise<readonly JsonRecord[]> =>
    normalizeApiListResponse(await fetchAuthedResource(path, token ?? '', { timeoutMs }));
  const readHistory = async () => readRegistrationAssignments(await readList('/trucks/registration-assignments'));

  function loadReferences(): void {
    if (!token) return;
    const { registrations, trucks, expenseTypes } = getState();
    void read('/registration-names', registrations, registrationOptions).then((value) =>
      setState({ registrations: value }),
    );
    void read('/trucks', trucks, truckOptions).then((value) => setState({ trucks: value }));
    void read('/expense-types', expenseTypes, readExpenseTypes).then((value) => setState({ expenseTypes: value }));
    void loadContacts();
    // For a load that can't read it again.
    void readHistory().then(
      (periods) => {
        if (history.length === 0) history = periods;
      },
      () => {},
    );
  }

  async function read<T>(
    path: string,
    before: Loaded<T>,
    optionsOf: (rows: readonly JsonRecord[]) => T,
  ): Promise<Loaded<T>> {
    try {
      return ready(optionsOf(await readList(path)));
    } catch (error) {
      return failed(before, parseApiError(error));
    }
  }

  /** Any address can be typed as well, so a list that is missing is no more than that. */
  async function loadContacts(): Promise<void> {
    const [users, customers, suppliers] = await Promise.all(
      ['/users', '/customers', '/suppliers'].map((path) => readList(path).catch(() => [])),
    );
    setState({
      contacts: buildEmailContactOptions({
        users: users ?? [],
        customers: customers ?? [],
        suppliers: suppliers ?? [],
      }),
    });
  }

  function choose(change: Partial<ExportChoice>): void {
    setState(({ choice }) => ({ choice: { ...choice, ...change } }));
  }

  async function loadData(): Promise<void> {
    const { choice, isLoading, managed } = getState();
    if (isLoading) return;
    if (!token) return showAlert('Load data', 'Sign in again and retry.');
    if (choice.names.length === 0) return showAlert('Load data', 'Add at least one registration name first.');
    if (isReversedRange(choice)) return showAlert('Load data', REVERSED_RANGE);

    sequence += 1;
    const show = (load: Omit<ManagedLoad, 'onReload'>) => setState({ managed: { ...managed, ...load } });
    setState({ isLoading: true, loaded: null });
    show({ rows: [], loading: true, error: null, progressLabel: 'Starting…' });
    const current = await readHistory().catch(() => null);
    history = current ?? history;
    const result = await loadCosts({
      choice,
      assignments: history,
      sequence,
      ask: (query) => readList(buildFinancialExpenseExportUrl(query), COSTS_TIMEOUT_MS),
      onProgress: ({ rows, done, errors }) =>
        show({
          rows,
          loading: true,
          error: errors.join('\n') || null,
          progressLabel: `Loaded ${done}/${choice.names.length} registrations · ${rows.length} expense lines…`,
        }),
    }).catch(
      (error: unknown): LoadProgress => ({
        rows: [],
        done: 0,
        errors: [parseApiError(error, 'Load failed')],
        incomplete: choice.names,
      }),
    );
    const { rows } = result;
    setState({ isLoading: false, loaded: { ...result, choice, isHistoryMissing: current === null } });
    show({
      rows,
      loading: false,
      error: failureText(result, choice.names.length),
      progressLabel:
        rows.length > 0
          ? `Complete loading — ${formatDeviceNumber(rows.length)} expense lines`
          : 'Complete loading — no expenses in this range',
    });
  }

  async function suggestRules(): Promise<void> {
    const { choice, isSuggesting, registrations } = getState();
    if (!token || choice.names.length === 0 || isSuggesting) return;
    setState({ isSuggesting: true });
    try {
      const periods = await readHistory();
      const idOf = (name: string) =>
        registrations.value?.find(({ label }) => registrationKey(label) === registrationKey(name))?.id;
      const suggested = choice.names.flatMap((name) =>
        assignmentsToSuggestedRules(periods, name, fieldText(idOf(name))),
      );
      const { rules } = getState().choice;
      const added = withPeriodRules(rules, suggested);
      if (added !== rules) return choose({ rules: added });
      const none = 'No closed registration periods found for the selected names. Add trucks manually.';
      void showAlert('Truck history', none);
    } catch (error) {
      void showAlert('Truck history', parseApiError(error, 'Could not load assignment history.'));
    } finally {
      setState({ isSuggesting: false });
    }
  }

  return {
    store,
    token,
    loadReferences,
    choose,
    addName(name) {
      const { names } = getState().choice;
      const added = name.trim();
      const isTaken = names.some((other) => registrationKey(other) === registrationKey(added));
      if (added && !isTaken) choose({ names: [...names, added] });
    },
    loadData,
    suggestRules,
  };
}

function registrationOptions(rows: readonly JsonRecord[]): readonly TypeaheadOption[] {
  const options = new Map<string, TypeaheadOption>();
  for (const row of rows) {
    const label = fieldText(row.name);
    const key = registrationKey(label);
    if (label && !options.has(key)) options.set(key, { id: fieldText(row.id) || label, label, subtitle: '' });
  }
  return [...options.values()].sort((a, b) => compareLetters(a.label, b.label));
}
