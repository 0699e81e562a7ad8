import { createStore, type StoreApi } from 'zustand/vanilla';

import { LOADING } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatDeviceNumber } from '@/core/money/moneyText';
import type { ManagedListData } from '@/navigation/screens/resourceListProps';
import { showAlert } from '@/platform/dialogs';
import { registrationKey } from '@/records/expenses/registrationExport';
import { addPeriodRules, assignmentsToSuggestedRules } from '@/records/registrations/periodRules';

import { buildFinancialExpenseExportUrl, type FinancialExpenseExportQuery } from './exportQuery';
import { type ExportViewModelState, isReversedRange, REVERSED_DATES_MESSAGE } from './exportState';
import { costLoadFailureMessage, type ExportSelection, type LoadProgress, loadExportCosts } from './loadExportCosts';
import { loadExportPickerOptions } from './loadExportPickerOptions';
import { createRegistrationHistoryLoader } from './registrationHistoryLoader';

export interface ExportViewModel {
  readonly store: StoreApi<ExportViewModelState>;
  readonly token: string | null;
  /** Loads the options of all pickers. */
  loadReferences(): void;
  choose(change: Partial<ExportSelection>): void;
  addName(name: string): void;
  loadData(): Promise<void>;
  suggestRules(): Promise<void>;
}

const COSTS_TIMEOUT_MS = 120_000;

export function createExportViewModel(token: string | null): ExportViewModel {
  const store = createStore<ExportViewModelState>(() => ({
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
  const history = createRegistrationHistoryLoader(token ?? '');
  let sequence = 0;

  async function readCosts(query: FinancialExpenseExportQuery): Promise<readonly JsonRecord[]> {
    const reply = await fetchAuthedResource(buildFinancialExpenseExportUrl(query), token ?? '', {
      timeoutMs: COSTS_TIMEOUT_MS,
    });
    return normalizeApiListResponse(reply);
  }

  function choose(change: Partial<ExportSelection>): void {
    setState(({ choice }) => ({ choice: { ...choice, ...change } }));
  }

  async function loadData(): Promise<void> {
    const { choice, isLoading, managed } = getState();
    if (isLoading) return;
    if (!token) return showAlert('Load data', 'Sign in again and retry.');
    if (choice.names.length === 0) return showAlert('Load data', 'Add at least one registration name first.');
    if (isReversedRange(choice)) return showAlert('Load data', REVERSED_DATES_MESSAGE);

    sequence += 1;
    const show = (load: Omit<ManagedListData, 'onReload'>) => setState({ managed: { ...managed, ...load } });
    setState({ isLoading: true, loaded: null });
    show({ rows: [], loading: true, error: null, progressLabel: 'Starting…' });
    const { periods, isRenewed } = await history.renew();
    const result = await loadExportCosts({
      choice,
      assignments: periods,
      sequence,
      ask: readCosts,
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
    setState({ isLoading: false, loaded: { ...result, choice, isHistoryMissing: !isRenewed } });
    show({
      rows,
      loading: false,
      error: costLoadFailureMessage(result, choice.names.length),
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
      const periods = await history.read();
      const idOf = (name: string) =>
        registrations.value?.find(({ label }) => registrationKey(label) === registrationKey(name))?.id;
      const suggested = choice.names.flatMap((name) =>
        assignmentsToSuggestedRules(periods, name, fieldText(idOf(name))),
      );
      const { rules } = getState().choice;
      const added = addPeriodRules(rules, suggested);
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
    loadReferences() {
      if (!token) return;
      loadExportPickerOptions(token, store);
      void history.prepare();
    },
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
