import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { autoLoadField, withReadableError } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import { getDefaultPayrollMonth } from '@/records/payroll/defaultPayrollMonth';
import { isCompleteMonth } from '@/records/payroll/payrollMonth';
import { NOTHING_TOLD, type ShownMessage } from '@/ui/pages/Notice';

/** The server's answer, with its month, because the user may have chosen another one since. */
interface MonthReply {
  readonly month: string;
  readonly reply: unknown;
}

export interface MonthFiguresState {
  /** May be incomplete while the user types. */
  readonly typed: string;
  readonly read: Loaded<MonthReply>;
  readonly reading: number;
  readonly message: ShownMessage;
}

export interface MonthFiguresViewModel extends ViewModel<MonthFiguresState> {
  /** Loads the month as soon as it is completely typed. */
  typeMonth(text: string): void;
  /** Reloads the typed month, or shows what is wrong with it. */
  readTyped(): Promise<void>;
  /** Returns the latest answer. Throws if loading fails. */
  reload(): Promise<MonthReply>;
}

/** Where a card's figures come from. */
export interface MonthFiguresSource {
  /** Paths of the requests. After a change to one of them, the figures are reloaded. */
  readonly of: readonly string[];
  ask(token: string, month: string): Promise<unknown>;
  readonly failure: string;
}

export const PAYROLL_MONTH_FORMAT_MESSAGE = 'Use YYYY-MM for the payroll month.';

/** A source with a single request. `name` is the query parameter for the month. */
export function createMonthFiguresSource(path: string, name: string, failure: string): MonthFiguresSource {
  return {
    of: [path],
    ask: (token, month) => fetchAuthedResource(`${path}?${new URLSearchParams({ [name]: month })}`, token),
    failure,
  };
}

export function createMonthFiguresViewModel(
  token: string,
  month: string,
  { of, ask, failure }: MonthFiguresSource,
): MonthFiguresViewModel {
  let wanted = isCompleteMonth(month) ? month : getDefaultPayrollMonth().start.slice(0, 7);
  const first: MonthFiguresState = { typed: wanted, read: LOADING, reading: 0, message: NOTHING_TOLD };
  const viewModel = createViewModel(first, (text, isError) => setState({ message: { text, isError } }));
  const { getState, setState } = viewModel.store;
  const count = (by: number) => setState(({ reading }) => ({ reading: reading + by }));
  const read = autoLoadField<MonthFiguresState, 'read'>(viewModel, 'read', {
    dependsOn: of,
    async load() {
      const asked = wanted;
      count(1);
      try {
        return { month: asked, reply: await withReadableError(ask(token, asked), failure) };
      } finally {
        count(-1);
      }
    },
  });
  return {
    ...viewModel,
    // Clears the old message first, so that screen readers also announce an identical new one.
    runAction(...press) {
      setState({ message: NOTHING_TOLD });
      return viewModel.runAction(...press);
    },
    typeMonth(typed) {
      setState({ typed });
      if (!isCompleteMonth(typed) || typed === wanted) return;
      wanted = typed;
      setState({ message: NOTHING_TOLD });
      void read();
    },
    async readTyped() {
      const { typed } = getState();
      if (!isCompleteMonth(typed)) return setState({ message: { text: PAYROLL_MONTH_FORMAT_MESSAGE, isError: true } });
      wanted = typed;
      setState({ message: NOTHING_TOLD });
      await read();
    },
    async reload() {
      const now = await read();
      if (now.status !== 'ready') throw new Error(now.message);
      return now.value;
    },
  };
}

/** True if the figures on screen are up to date and belong to the typed month. */
export function isTypedMonthLoaded({ typed, read, reading }: MonthFiguresState): boolean {
  return read.status === 'ready' && read.value.month === typed && reading === 0;
}
