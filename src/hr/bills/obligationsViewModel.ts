import { LOADING, type Loaded } from '@/core/actions/loaded';
import { fieldText } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { autoLoadField } from '@/core/view-models/autoLoadField';
import { createViewModel, type ViewModel } from '@/core/view-models/viewModel';
import type { ShowHrMessage } from '@/hr/shell/hrShell';
import { fetchObligations, OBLIGATIONS_PATH, type PayrollObligation } from '@/records/payroll/obligations';
import { truckPlateLabel } from '@/records/trucks/plates';
import { loadTruckList } from '@/records/trucks/truckList';
import { readTruckOwnerDisplay, readTruckOwnerId } from '@/records/trucks/truckOwner';

import {
  type BillPaymentActions,
  type BillPaymentDraft,
  createBillPaymentActions,
  createBillPaymentDraft,
  requireLoadedList,
} from './billPaymentActions';
import {
  filterObligations,
  findObligationsToPay,
  type ObligationFilter,
  type OwnerAndTruckNames,
  removeOutdatedTypedAmounts,
  removeTypedAmounts,
  type TypedObligationAmounts,
} from './obligations';

interface ObligationsState extends BillPaymentDraft, ObligationFilter {
  readonly rows: Loaded<readonly PayrollObligation[]>;
  readonly typed: TypedObligationAmounts;
  readonly names: Loaded<OwnerAndTruckNames>;
}

export interface ObligationsViewModel extends ViewModel<ObligationsState> {
  readonly form: BillPaymentActions;
  filter(part: Partial<ObligationFilter>): void;
  typeAmount(id: string, text: string): void;
  selectAll(): void;
}

export function createObligationsViewModel(
  token: string,
  personalOnly: boolean,
  onMessage: ShowHrMessage,
): ObligationsViewModel {
  const first: ObligationsState = {
    ...createBillPaymentDraft(),
    rows: LOADING,
    typed: {},
    names: LOADING,
    status: 'unpaid',
    search: '',
  };
  const viewModel = createViewModel(first, (text, isError) => onMessage(text, isError ? 'err' : 'ok'));
  const { getState, setState, subscribe } = viewModel.store;
  const read = autoLoadField<ObligationsState, 'rows'>(viewModel, 'rows', {
    dependsOn: [OBLIGATIONS_PATH],
    load: async () => (await fetchObligations(token)).filter(({ kind }) => !personalOnly || kind !== 'rent'),
    failure: 'Personal expenses and rent could not be loaded.',
  });
  autoLoadField<ObligationsState, 'names'>(viewModel, 'names', {
    dependsOn: ['/trucks'],
    load: () => fetchNames(token),
  });
  subscribe(({ rows, typed }, before) => {
    if (rows.value === before.rows.value) return;
    const meant = removeOutdatedTypedAmounts(typed, before.rows.value ?? [], rows.value ?? []);
    if (meant !== typed) setState({ typed: meant });
  });
  const form = createBillPaymentActions({ ...viewModel, refuse: (sentence) => onMessage(sentence, 'err') }, token, {
    keyPrefix: 'pr',
    month: () => '',
    toPay: () => buildObligationsView(getState()).toPay,
    freshen: () => requireLoadedList(getState().rows, read),
    noAccount: 'Choose a bank account or a supplier account.',
    nothingToPay: 'Select an expense, enter the amount, date, and reference.',
    reviewed: 'Review the payment. Nothing has been recorded.',
    recordedWords: (total) =>
      `Payment recorded. ${formatMoneyWhole(total)}. The funding account was updated once. No money was sent.`,
    onFound: (ids) => setState(({ typed }) => ({ typed: removeTypedAmounts(typed, ids) })),
  });
  return {
    ...viewModel,
    form,
    filter: (part) => setState({ ...part, review: null }),
    typeAmount: (id, text) => setState(({ typed }) => ({ typed: { ...typed, [id]: text }, review: null })),
    selectAll() {
      const eligible = buildObligationsView(getState()).inView.filter(({ outstanding }) => outstanding > 0);
      form.change({ selected: new Set(eligible.map(({ id }) => id)) });
    },
  };
}

export function buildObligationsView({ rows, status, search, names, selected, typed }: ObligationsState) {
  const known = names.value ?? NO_NAMES;
  const inView = filterObligations(rows.value ?? [], { status, search }, known);
  return { inView, names: known, toPay: findObligationsToPay(inView, selected, typed) };
}

const NO_NAMES: OwnerAndTruckNames = new Map();

async function fetchNames(token: string): Promise<OwnerAndTruckNames> {
  const trucks = await loadTruckList(token);
  const names = trucks.flatMap((truck) => [
    [fieldText(truck.id), truckPlateLabel(truck)] as const,
    [readTruckOwnerId(truck), readTruckOwnerDisplay(truck)] as const,
  ]);
  return new Map(names.filter(([id, name]) => id && name));
}
