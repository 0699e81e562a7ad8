import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { HrMessage } from '@/hr/shell/hrShell';
import { fetchObligations, OBLIGATIONS, type PayrollObligation } from '@/records/payroll/obligations';
import { truckPlateLabel } from '@/records/trucks/plates';
import { loadTruckList } from '@/records/trucks/truckList';
import { readTruckOwnerDisplay, readTruckOwnerId } from '@/records/trucks/truckOwner';

import { type BillForm, type BillPresses, createBillPayment, firstBillForm, requireLoadedList } from './billForm';
import {
  amountsStillMeant,
  dropTypedAmounts,
  type ObligationFilter,
  type ObligationNames,
  obligationsInView,
  obligationsToPay,
  type TypedAmounts,
} from './obligations';

interface ObligationsState extends BillForm, ObligationFilter {
  readonly rows: Loaded<readonly PayrollObligation[]>;
  readonly typed: TypedAmounts;
  readonly names: Loaded<ObligationNames>;
}

export interface ObligationsViewModel extends ViewModel<ObligationsState> {
  readonly form: BillPresses;
  filter(part: Partial<ObligationFilter>): void;
  typeAmount(id: string, text: string): void;
  selectAll(): void;
}

export function createObligationsViewModel(
  token: string,
  personalOnly: boolean,
  onMessage: HrMessage,
): ObligationsViewModel {
  const first: ObligationsState = {
    ...firstBillForm(),
    rows: LOADING,
    typed: {},
    names: LOADING,
    status: 'unpaid',
    search: '',
  };
  const viewModel = createViewModel(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState, subscribe } = viewModel.store;
  const read = autoLoadField<ObligationsState, 'rows'>(viewModel, 'rows', {
    dependsOn: [OBLIGATIONS],
    load: async () => (await fetchObligations(token)).filter(({ kind }) => !personalOnly || kind !== 'rent'),
    failure: 'Personal expenses and rent could not be loaded.',
  });
  autoLoadField<ObligationsState, 'names'>(viewModel, 'names', {
    dependsOn: ['/trucks'],
    load: () => fetchNames(token),
  });
  subscribe(({ rows, typed }, before) => {
    if (rows.value === before.rows.value) return;
    const meant = amountsStillMeant(typed, before.rows.value ?? [], rows.value ?? []);
    if (meant !== typed) setState({ typed: meant });
  });
  const form = createBillPayment({ ...viewModel, refuse: (sentence) => onMessage(sentence, 'err') }, token, {
    keyPrefix: 'pr',
    month: () => '',
    toPay: () => obligationsView(getState()).toPay,
    freshen: () => requireLoadedList(getState().rows, read),
    noAccount: 'Choose a bank account or a supplier account.',
    nothingToPay: 'Select an expense, enter the amount, date, and reference.',
    reviewed: 'Review the payment. Nothing has been recorded.',
    recordedWords: (total) =>
      `Payment recorded. ${formatMoneyWhole(total)}. The funding account was updated once. No money was sent.`,
    onFound: (ids) => setState(({ typed }) => ({ typed: dropTypedAmounts(typed, ids) })),
  });
  return {
    ...viewModel,
    form,
    filter: (part) => setState({ ...part, review: null }),
    typeAmount: (id, text) => setState(({ typed }) => ({ typed: { ...typed, [id]: text }, review: null })),
    selectAll() {
      const eligible = obligationsView(getState()).inView.filter(({ outstanding }) => outstanding > 0);
      form.change({ selected: new Set(eligible.map(({ id }) => id)) });
    },
  };
}

export function obligationsView({ rows, status, search, names, selected, typed }: ObligationsState) {
  const known = names.value ?? NO_NAMES;
  const inView = obligationsInView(rows.value ?? [], { status, search }, known);
  return { inView, names: known, toPay: obligationsToPay(inView, selected, typed) };
}

const NO_NAMES: ObligationNames = new Map();

async function fetchNames(token: string): Promise<ObligationNames> {
  const trucks = await loadTruckList(token);
  const names = trucks.flatMap((truck) => [
    [fieldText(truck.id), truckPlateLabel(truck)] as const,
    [readTruckOwnerId(truck), readTruckOwnerDisplay(truck)] as const,
  ]);
  return new Map(names.filter(([id, name]) => id && name));
}
