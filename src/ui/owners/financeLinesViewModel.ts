import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import {
  buildFinanceLinesQuery,
  type FinanceLinesSelection,
  financeKindLabel,
  type OwnerFinanceLinesResult,
  readOwnerFinanceLines,
} from '@/records/owners/financeLines';
import { buildFinanceLinesTable } from '@/reports/owners/buildFinanceLinesTable';
import { reportWriters } from '@/ui/lazy/reportWriters';

const FINANCE_LINES = '/truck-owner/finance-lines';

/**
 * The loaded lines and their filters. The title and the files use these, even if the user has changed the filters
 * since.
 */
export interface LoadedFinanceLines extends OwnerFinanceLinesResult {
  readonly choice: FinanceLinesSelection;
  readonly query: string;
}

export interface FinanceLinesState {
  readonly choice: FinanceLinesSelection;
  readonly shown: Loaded<LoadedFinanceLines>;
  /** Other lines are loading. Until then, the old ones stay. */
  readonly isReading: boolean;
}

export type FinanceFileFormat = 'excel' | 'pdf';

export interface FinanceLinesViewModel extends ViewModel<FinanceLinesState> {
  choose(change: Partial<FinanceLinesSelection>): Promise<void>;
  retry(): Promise<void>;
  export(format: FinanceFileFormat): Promise<void>;
}

/** `ownerId` is empty for truck owners, who only see their own lines. An empty `truckId` means all trucks. */
export function createFinanceLinesViewModel(token: string, ownerId: string, truckId: string): FinanceLinesViewModel {
  const viewModel = createViewModel<FinanceLinesState>({
    choice: { kind: 'personal_expense', month: '', from: '', to: '', truckId },
    shown: LOADING,
    isReading: false,
  });
  const { getState, setState } = viewModel.store;
  const read = autoLoadField(viewModel, 'shown', {
    dependsOn: [FINANCE_LINES],
    async load() {
      const { choice } = getState();
      const query = buildFinanceLinesQuery(choice, ownerId);
      const answer = await fetchAuthedResource(`${FINANCE_LINES}?${query}`, token);
      return { ...readOwnerFinanceLines(answer), choice, query };
    },
    failure: 'Could not load these lines.',
  });

  async function readOthers(): Promise<void> {
    setState({ isReading: true });
    const { status, value, message } = await read();
    const isOfOthers = value?.query !== buildFinanceLinesQuery(getState().choice, ownerId);
    setState({ isReading: false, ...(status === 'failed' && isOfOthers && { shown: { status, message } }) });
  }

  return {
    ...viewModel,
    async choose(change) {
      const { choice } = getState();
      const next = { ...choice, ...change };
      setState({ choice: next });
      // A half-typed month doesn't change the query yet.
      if (buildFinanceLinesQuery(next, ownerId) !== buildFinanceLinesQuery(choice, ownerId)) await readOthers();
    },
    retry: readOthers,
    async export(format) {
      const lines = getState().shown.value;
      if (!lines) return;
      const { kind } = lines.choice;
      const title = financeKindLabel(kind);
      await viewModel.runAction(
        'export',
        async () => {
          const write = await reportWriters.load();
          const rows = buildFinanceLinesTable(kind, lines);
          const fileBase = `Owner_${kind}`;
          if (format === 'excel') {
            await write.shareReportXlsx([{ name: title, rows }], fileBase, { reportTitle: title });
          } else {
            await write.shareReportPdf(title, [{ heading: lines.note || title, rows }], fileBase, { landscape: true });
          }
          return undefined;
        },
        ['Export failed', 'Could not export.'],
        format,
      );
    },
  };
}
