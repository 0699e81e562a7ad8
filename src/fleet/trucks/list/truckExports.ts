import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { compareTexts } from '@/core/text/compareTexts';
import { truckFinanceSnapshotFromListRow } from '@/records/trucks/truckFinance';
import { readTrailerNumber, readTruckNumber } from '@/records/trucks/truckNumber';
import { readTruckOwnerDisplay } from '@/records/trucks/truckOwner';
import { readTruckRegistrationName } from '@/records/trucks/truckRows';
import { amountCell, type ReportRow } from '@/reports/writers/reportModel';
import type { ExportContent, ListExport } from '@/resource-list/contract/listExport';
import type { OpenList } from '@/resource-list/contract/openList';
import {
  buildExportInfoTable,
  createCsvExport,
  createReportExports,
  listTitleForFileName,
} from '@/resource-list/exports/exportParts';
import { generalPictureExport } from '@/resource-list/exports/generalExports';

import { PROFIT_TIERS, TRUCK_SORT_MODES, truckSlice } from './truckSlice';

const MODEL = fieldList('truck_model', 'model', 'brand_name');

const COLUMNS = [
  'Registration number',
  'Registration name (Usajili)',
  'Truck owner',
  'Trailer',
  'Model',
  'Status',
  'Direct expenses (TZS)',
  'Indirect expenses (TZS)',
  'Total expenses (TZS)',
  'Total revenue (TZS)',
  'Net profit (TZS)',
];

/** If a truck's figures aren't known, its cells are empty instead of 0. */
export function buildTruckListSheet(trucks: readonly JsonRecord[]): readonly ReportRow[] {
  const rows = trucks.map((truck) => {
    const finance = truckFinanceSnapshotFromListRow(truck);
    const money = finance
      ? [
          finance.directExpenses,
          finance.indirectExpenses,
          finance.totalExpenses,
          finance.totalRevenue,
          finance.truckNet,
        ].map((amount) => amountCell(String(amount), amount))
      : ['', '', '', '', ''];
    return [
      readTruckNumber(truck),
      readTruckRegistrationName(truck),
      readTruckOwnerDisplay(truck),
      readTrailerNumber(truck),
      firstFilledText(truck, MODEL),
      fieldText(truck.status),
      ...money,
    ];
  });
  return [COLUMNS, ...rows];
}

interface RegistrationNameGroup {
  readonly registrationName: string;
  readonly entries: { readonly plate: string; readonly owner: string; readonly status: string }[];
}

/** Groups the trucks by registration name. Upper and lower case make no difference. */
export function groupTrucksByRegistrationName(trucks: readonly JsonRecord[]): readonly RegistrationNameGroup[] {
  const groups = new Map<string, RegistrationNameGroup>();
  for (const truck of trucks) {
    const registrationName = readTruckRegistrationName(truck) || '—';
    const key = registrationName.toLowerCase();
    const group = groups.get(key) ?? { registrationName, entries: [] };
    groups.set(key, group);
    group.entries.push({
      plate: readTruckNumber(truck) || '—',
      owner: readTruckOwnerDisplay(truck),
      status: fieldText(truck.status),
    });
  }
  for (const { entries } of groups.values()) entries.sort((a, b) => compareTexts(a.plate, b.plate));
  return [...groups.values()].sort((a, b) => compareTexts(a.registrationName, b.registrationName));
}

function truckContent(list: OpenList): ExportContent {
  const trucks = list.rows('visible');
  const { truckProfitTierFilter, truckSortMode } = list.read(truckSlice);
  const head = buildExportInfoTable(
    list,
    ['Profit tier filter', PROFIT_TIERS.find(({ value }) => value === truckProfitTierFilter)?.label],
    ['Sort', TRUCK_SORT_MODES.find(({ value }) => value === truckSortMode)?.label],
    ['Rows', trucks.length],
  );
  return {
    title: `Trucks — ${list.getSetup().props.title} (${trucks.length})`,
    fileBase: `trucks-${listTitleForFileName(list)}`,
    tables: [
      { ...head, sheet: null },
      { heading: 'Trucks', sheet: 'Trucks', rows: buildTruckListSheet(trucks) },
    ],
  };
}

function registrationNameContent(list: OpenList): ExportContent {
  const trucks = list.rows('visible');
  const groups = groupTrucksByRegistrationName(trucks);
  return {
    title: `Trucks by registration name — ${list.getSetup().props.title} (${trucks.length})`,
    fileBase: `trucks-by-registration-name-${listTitleForFileName(list)}`,
    tables: [
      buildExportInfoTable(list, ['Registration names', groups.length], ['Trucks (visible)', trucks.length]),
      {
        heading: 'Count by registration name',
        sheet: 'By registration name',
        rows: [
          ['Registration name', 'Quantity', 'Truck numbers'],
          ...groups.map(({ registrationName, entries }) => [
            registrationName,
            entries.length,
            entries.map(({ plate }) => plate).join(', '),
          ]),
          ['TOTAL', trucks.length, ''],
        ],
      },
      {
        heading: 'Truck list (detail)',
        sheet: 'Truck list',
        rows: [
          ['Registration name', 'Truck number', 'Truck owner', 'Status'],
          ...groups.flatMap(({ registrationName, entries }) =>
            entries.map(({ plate, owner, status }) => [registrationName, plate, owner, status]),
          ),
        ],
      },
    ],
  };
}

export const truckExports: readonly ListExport[] = [
  createCsvExport(
    'Export CSV',
    (list) => `trucks-${listTitleForFileName(list)}`,
    (list) => buildTruckListSheet(list.rows('visible')),
  ),
  ...createReportExports({ pdf: 'Export PDF', xlsx: 'Export Excel' }, truckContent),
  { format: 'xlsx', label: 'Reg name count', buildContent: registrationNameContent },
  { format: 'pdf', label: 'Reg name PDF', buildContent: registrationNameContent },
  generalPictureExport,
];
