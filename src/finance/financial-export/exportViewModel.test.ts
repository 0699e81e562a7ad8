import { currentDialog } from '@/platform/dialogs';

import { setBuildConfig } from '../../../test/platform/buildConfig';
import { type Answer, answerRequests, sentRequests } from '../../../test/platform/httpTransport';
import { isExportSelectionLoaded } from './exportState';
import { createExportViewModel } from './exportViewModel';
import { DEFAULT_LEDGER_SETTINGS } from './ledgerSettings';
import { buildFinancialExportZipFiles, exportNotReadyMessage } from './zipExport';

beforeEach(() => setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } }));

const REFUSED: Answer = { status: 422, data: { message: 'Too long a range.' } };
const HEADS = { settings: DEFAULT_LEDGER_SETTINGS, resolve: () => 'Fuel', moduleTitle: 'Financial Export' };

/** Truck t moved from Alpha to Beta on 1 April, but the server lists all its costs under Beta. */
const PERIODS = [
  { truck_id: 't', registration_name: 'Alpha', effective_from: '2026-01-01', effective_to: '2026-03-31' },
  { truck_id: 't', registration_name: 'Beta', effective_from: '2026-04-01' },
  ...Array.from({ length: 150 }, (_, index) => ({
    truck_id: `a${index}`,
    registration_name: 'Alpha',
    effective_from: '2025-01-01',
  })),
];
const COSTS = [
  { id: 1, truck_id: 't', expense_date: '2026-03-31', registration_name: 'Beta', total_amount: 10 },
  { id: 2, truck_id: 't', expense_date: '2026-04-01', registration_name: 'Beta', total_amount: 20 },
  { id: 3, truck_id: 'a1', expense_date: '2026-04-02', registration_name: 'Alpha', total_amount: 30 },
];

function answerCosts(answers: Readonly<Record<string, Answer>> = {}): void {
  answerRequests(({ url }) => {
    const { pathname, searchParams } = new URL(url, 'http://api.test');
    const name = searchParams.get('registrations') ?? '';
    const special = answers[name || (searchParams.has('truck_ids') ? 'trucks' : pathname)];
    if (special) return special;
    if (pathname.endsWith('/registration-assignments')) return { data: { data: PERIODS } };
    const trucks = searchParams.get('truck_ids')?.split(',') ?? [];
    return {
      data: {
        data: COSTS.filter(
          ({ truck_id, registration_name }) => registration_name === name || trucks.includes(truck_id),
        ),
      },
    };
  });
}

async function loaded(names: readonly string[]) {
  const viewModel = createExportViewModel('token');
  viewModel.choose({ names, from: '2026-01-01', to: '2026-06-30' });
  await viewModel.loadData();
  return viewModel;
}

/** The name of each workbook, with the number and the total of its costs. */
async function workbooks(viewModel: Awaited<ReturnType<typeof loaded>>) {
  const costs = viewModel.store.getState().loaded;
  if (!costs) throw new Error('Nothing was loaded.');
  const { files, notes } = await buildFinancialExportZipFiles(costs, HEADS);
  const totals = files.map(({ name, sheets: [summary] }) => [name, summary?.rows[6]?.[1], summary?.rows[7]?.[1]]);
  return { totals, notes };
}

it('puts each cost of a truck that moved into the workbook of its day', async () => {
  answerCosts();
  const viewModel = await loaded(['Alpha', 'Beta', 'Nobody']);
  expect(await workbooks(viewModel)).toEqual({
    totals: [
      ['Alpha', 2, 40],
      ['Beta', 1, 20],
      ['Nobody', 0, 0],
    ],
    notes: [],
  });
  const byTruck = sentRequests
    .map(({ url }) => new URL(url, 'http://api.test').searchParams)
    .filter((query) => query.has('truck_ids'));
  expect(byTruck.map((query) => [query.get('to'), query.get('truck_ids')?.split(',').length])).toEqual([
    ['2026-06-30', 100],
    ['2026-06-30', 51],
    ['2026-06-30', 1],
  ]);
});

it('makes no workbook of a name whose costs are not all here, and says so', async () => {
  answerCosts({ Beta: REFUSED, '/trucks/registration-assignments': REFUSED });
  const viewModel = await loaded(['Alpha', 'Beta']);
  expect(viewModel.store.getState().managed.error).toBe('Some registrations failed (1/2):\nBeta: Too long a range.');
  const { totals, notes } = await workbooks(viewModel);
  expect(totals).toEqual([['Alpha', 1, 30]]);
  expect(notes).toEqual([expect.stringContaining('Beta'), expect.stringContaining('truck history')]);
});

it('exports only what was loaded for the present choice', async () => {
  answerCosts();
  const viewModel = await loaded(['Alpha']);
  const state = () => viewModel.store.getState();
  expect([isExportSelectionLoaded(state()), exportNotReadyMessage(state())]).toEqual([true, null]);
  viewModel.choose({ rules: [] });
  expect(exportNotReadyMessage(state())).toContain('Tap Load data');
  // Reloading the list runs the same load as the "Load data" button.
  state().managed.onReload?.();
  expect(exportNotReadyMessage(state())).toContain('still in progress');
  while (state().isLoading) await new Promise((resolve) => setTimeout(resolve));
  expect(isExportSelectionLoaded(state())).toBe(true);
  viewModel.choose({ from: '2026-07-01' });
  void viewModel.loadData();
  expect(currentDialog()?.message).toBe('The From date is after the To date.');
});
