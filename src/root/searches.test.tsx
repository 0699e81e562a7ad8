import { read, utils } from '@e965/xlsx';
import { screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import { businessDay } from '@/core/time/businessTime';
import { RequestsApprovalsPanel } from '@/finance/approvals/RequestsApprovalsPanel';
import { LongDueOrdersScreen } from '@/finance/long-due-orders/LongDueOrdersScreen';
import { FleetDailyKmPanel } from '@/fleet/tracking/daily-km/FleetDailyKmPanel';
import { TruckDocumentsModule } from '@/fleet/truck-documents/TruckDocumentsModule';
import { ExpenseSearchScreen } from '@/fleet/trucks/expense-search/ExpenseSearchScreen';
import { PayrollSummaryPanel } from '@/hr/payroll/summary/PayrollSummaryPanel';

import { TruckOwnerTrucksScreen } from '@/owners/portal/TruckOwnerTrucksScreen';
import type { Records } from '../../review-service/records/records';
import { createSide } from '../../review-service/side';
import { openScreen, press, type, WithToken } from '../../test/openScreen';
import { storedFiles } from '../../test/platform/fileStore';
import { setShareSheet, sharedFiles } from '../../test/platform/shareSheet';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setShareSheet());

interface Search {
  readonly what: string;
  show(records: Records): ReactElement;
  /** Button that loads the rows. */
  readonly load?: string;
  readonly field: RegExp;
  readonly file: string;
  /** What the search finds rows by, such as number plates. */
  readonly names: RegExp;
  /** Finds the total above the rows. */
  readonly total: RegExp;
}

/** All texts in the last exported file, with amounts as plain digits. */
function fileText(): string {
  const book = read(storedFiles.get(sharedFiles.at(-1)?.location ?? ''), { type: 'array' });
  const rows = Object.values(book.Sheets).flatMap((sheet) => utils.sheet_to_json(sheet, { header: 1 }));
  return JSON.stringify(rows);
}

const PLATES = /\bT \d{3} [A-Z]{3}\b/g;

it.each<Search>([
  {
    what: 'the kilometres of a day',
    show: () => <WithToken draw={(token) => <FleetDailyKmPanel token={token} />} />,
    field: /^Search truck/,
    file: 'Export Excel',
    names: PLATES,
    total: /· (\d+) truck\(s\)/,
  },
  {
    what: 'orders that are long due',
    show: () => <LongDueOrdersScreen />,
    field: /^Registration name/,
    file: 'Export Excel',
    names: /\b(QIM|HARBO) [A-Z]+\b/g,
    total: /registration name\(s\)\s·\sTZS\s(.*)/,
  },
  {
    what: 'the expenses of a truck',
    show: ({ trucks }) => (
      <ExpenseSearchScreen
        initialTruckId={trucks[0]?.id ?? ''}
        embedInModuleChrome
        onEmbeddedModuleActions={() => {}}
      />
    ),
    load: 'Load expenses',
    field: /^Search type/,
    file: 'Export all Excel',
    names: /\b(Diesel|Tyres|Border|Parking|Toll|Loading)\b/g,
    total: /^Route expenses: .* · (.*) TZS/,
  },
])('$what: a search narrows the total and the file', async ({ show, load, field, file, names, total }) => {
  const live = createSide('live');
  await openScreen(show(live.records), 'Admin', live);
  if (load) await press(load);
  const look = async () => {
    await press(file);
    const text = fileText();
    const figure = total.exec(String(screen.getByText(total).props.children))?.[1] ?? '';
    expect(text).toContain(figure.replaceAll(',', ''));
    return { found: [...new Set(text.match(names))], figure };
  };
  const all = await look();
  const [wanted = ''] = all.found;
  await type(field, wanted);
  const narrowed = await look();
  expect(narrowed.found).toEqual([wanted]);
  expect(narrowed.figure).not.toBe(all.figure);
});

interface Selection {
  readonly what: string;
  readonly screen: ReactElement;
  /** Button that opens the list. */
  readonly open?: RegExp;
  readonly search: readonly [field: RegExp, text: string];
  readonly selectAll: RegExp;
  /** Text with the number of selected rows. */
  readonly count: RegExp;
}

const NOWHERE = { onOpenModule() {}, focusId: '', initialCategory: '', initialWork: '', opening: '' };

function Payroll({ token }: { readonly token: string }) {
  const month = { month: businessDay().slice(0, 7), onMonth() {}, onSecondInstallment() {} };
  const rest = { token, onMessage() {}, wanted: null, onWantedOpened() {}, PaymentPanel: () => null };
  return <PayrollSummaryPanel {...month} {...rest} />;
}

it.each<Selection>([
  {
    what: 'salaries',
    screen: <WithToken draw={(token) => <Payroll token={token} />} />,
    search: [/^Search name/, 'Juma'],
    selectAll: /^Select All Eligible/,
    count: /^\d+ eligible employees/,
  },
  {
    what: 'papers that run out',
    screen: <TruckDocumentsModule />,
    open: /^Expired/,
    search: [/^Search truck/, 'T 1'],
    selectAll: /^Select all in this list/,
    count: /^Review renewals/,
  },
  {
    what: 'requests',
    screen: <WithToken draw={(token) => <RequestsApprovalsPanel {...NOWHERE} token={token} />} />,
    open: /^Mileage/,
    search: [/^Filter by requester/, 'Juma'],
    selectAll: /^Select all awaiting/,
    count: /^Selected /,
  },
])('$what: all that are selected are those that the search found', async (selection) => {
  const { open, search, selectAll, count } = selection;
  await openScreen(selection.screen, 'Admin', createSide('live'));
  if (open) await press(open);
  await type(...search);
  await press(selectAll);
  await type(search[0], '');
  const selected = () => String(screen.getByText(count).props.children);
  const found = selected();
  await press(selectAll);
  expect(found).toMatch(/[1-9]/);
  expect(selected()).not.toBe(found);
});

it('a truck owner sees the trucks that the filter and the search find, and no others', async () => {
  await openScreen(<TruckOwnerTrucksScreen />, 'Truck Owner', createSide('live'));
  const trucks = () => screen.queryAllByText(/^T \d{3} [A-Z]{3}$/).map(({ props }) => String(props.children));
  const all = trucks();
  await press('On trip');
  const onTrip = trucks();
  await type(/^Search plate/, onTrip[0] ?? '');
  expect(trucks()).toEqual(onTrip.slice(0, 1));
  await press('All');
  await type(/^Search plate/, '');
  expect(trucks()).toEqual(all);
  expect(onTrip.length).toBeLessThan(all.length);
});
