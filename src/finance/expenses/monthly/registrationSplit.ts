import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, isJsonRecord } from '@/core/json/jsonRecord';
import {
  type RegistrationSplit,
  type RegSplitTruckRow,
  readRegistrationTrucks,
  TRUCK_STATUS_HISTORY_NOTE,
} from '@/records/expenses/monthly/registrationTrucks';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { MonthlyExpenseDraft } from './monthlyExpenseDraft';

export interface LoadedRegistrationSplit extends RegistrationSplit {
  /** The query with which the trucks were loaded. */
  readonly question: string;
  readonly status: 'idle' | 'loading' | 'ready' | 'failed';
  readonly note: string;
  readonly error: string | null;
}

const NONE: LoadedRegistrationSplit = {
  question: '',
  status: 'idle',
  trucks: [],
  included: [],
  reasons: {},
  note: '',
  error: null,
};
const COMING: LoadedRegistrationSplit = { ...NONE, status: 'loading' };

const splitSlice: ListSlice<LoadedRegistrationSplit> = {
  id: 'registrationSplit',
  createInitialState: () => NONE,
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : NONE),
};

/** Empty if no registration name is chosen. */
export function buildRegistrationSplitQuery(draft: MonthlyExpenseDraft): string {
  const { target, registration_name_id, registration_name_query, expense_date } = draft;
  if (target !== 'registration_name' || !registration_name_id) return '';
  const asked = Object.entries({
    registration_name: registration_name_query.trim(),
    registration_name_id,
    as_of_date: expense_date.trim(),
  });
  return new URLSearchParams(asked.filter(([, text]) => text !== '')).toString();
}

/** Never returns trucks that were loaded for another name or date. */
export function getRegistrationSplit(list: OpenList, draft: MonthlyExpenseDraft): LoadedRegistrationSplit {
  const question = buildRegistrationSplitQuery(draft);
  const split = list.read(splitSlice);
  if (split.question === question) return split;
  return question ? COMING : NONE;
}

/** Does nothing if the trucks are already loaded. */
export async function loadRegistrationSplitTrucks(list: OpenList, question: string): Promise<void> {
  const { token } = list.getSetup().session;
  const before = list.read(splitSlice);
  if (!token || !question || (before.question === question && before.status !== 'failed')) return;
  const pass: LoadedRegistrationSplit = { ...COMING, question };
  list.write(splitSlice, pass);
  const put = (split: Partial<LoadedRegistrationSplit>) => {
    const { question: asked, status } = list.read(splitSlice);
    if (asked === question && status === 'loading') list.write(splitSlice, split);
  };
  try {
    const path = `/monthly-expenses/registration-name-trucks?${question}`;
    const reply = await fetchAuthedResource(path, token, { priority: true });
    const trucks = readRegistrationTrucks(reply);
    put({
      status: 'ready',
      trucks,
      included: trucks.filter(({ isSelectedByDefault }) => isSelectedByDefault).map(({ key }) => key),
      note: (isJsonRecord(reply) && fieldText(reply.status_note)) || TRUCK_STATUS_HISTORY_NOTE,
    });
  } catch (error) {
    put({ status: 'failed', error: parseApiError(error, 'Could not load trucks for this registration name.') });
  }
}

/** Leaving out a truck deletes the reason for including it. */
export function toggleSplitTruck(list: OpenList, { key }: RegSplitTruckRow): void {
  list.write(splitSlice, ({ included, reasons }) =>
    included.includes(key)
      ? { included: included.filter((other) => other !== key), reasons: { ...reasons, [key]: '' } }
      : { included: [...included, key] },
  );
}

export function changeSplitTruckReason(list: OpenList, { key }: RegSplitTruckRow, reason: string): void {
  list.write(splitSlice, ({ reasons }) => ({ reasons: { ...reasons, [key]: reason } }));
}

export function clearRegistrationSplit(list: OpenList): void {
  list.write(splitSlice, NONE);
}
