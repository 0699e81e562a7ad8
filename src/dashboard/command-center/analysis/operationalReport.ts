import { runInSlices } from '@/core/actions/runInSlices';
import { formatShortDateTime } from '@/core/time/businessTime';
import { parseTime } from '@/core/time/parseTime';
import { fileStore } from '@/platform/fileStore';
import type {
  DailyFleetReport,
  DeliveryFollowUpRow,
  DriverFollowUpRow,
  FleetHistoryRow,
  FuelReviewRow,
  GpsSignalRow,
} from '@/records/command-center/payload';
import { shareNativeFile } from '@/reports/sharing/nativeShareSheet';
import type { ReportSection } from '@/reports/writers/reportModel';
import { shareReportPdf } from '@/reports/writers/reportPdf';
import { type SheetCell, truncateCellText, widenColumns } from '@/reports/writers/reportSheetCells';
import { createWorkbookWriter } from '@/reports/writers/workbookWriter';

export interface OperationalExportInput {
  readonly format: 'xlsx' | 'pdf';
  /** The dates by which the history was filtered, as YYYY-MM-DD. Empty means no limit. */
  readonly from: string;
  readonly to: string;
  readonly generatedAt: string;
  /** A sentence about the age of the GPS data. */
  readonly freshness: string;
  readonly counts: DailyFleetReport;
  readonly history: readonly FleetHistoryRow[];
  readonly signals: readonly GpsSignalRow[];
  readonly delivery: readonly DeliveryFollowUpRow[];
  readonly fuel: readonly FuelReviewRow[];
  readonly followUp: readonly DriverFollowUpRow[];
}

type Row = readonly (string | number | null | undefined)[];
type Sheet = readonly [name: string, rows: readonly Row[]];
type Header = Pick<OperationalExportInput, 'from' | 'to' | 'generatedAt' | 'freshness'>;

const TITLE = 'HARBO operational report';
const DIALOG_TITLE = 'Operational report';
const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Resolves when the share window has closed. */
export async function exportCommandCenterOperations(input: OperationalExportInput): Promise<void> {
  const name = `harbo-operations-${stamp(input.generatedAt)}`;
  if (input.format === 'pdf') {
    await shareReportPdf(TITLE, printedSections(input), name, { reportTitle: DIALOG_TITLE });
    return;
  }
  const location = await fileStore.write(`${name}.xlsx`, await runInSlices(writeWorkbook(input)));
  await shareNativeFile(location, { mimeType: XLSX_TYPE, dialogTitle: DIALOG_TITLE });
}

/** The time in digits only, for the file name. */
function stamp(generatedAt: string): string {
  return generatedAt.replace(/\D/g, '').slice(0, 14) || 'report';
}

function rangeText({ from, to }: Pick<Header, 'from' | 'to'>): string {
  return `${from || 'start not set'} to ${to || 'end not set'}`;
}

export function operationalExportHeader(input: Header): readonly Row[] {
  const range = rangeText(input);
  const generated = parseTime(input.generatedAt);
  return [
    [TITLE],
    ['Generated', Number.isFinite(generated) ? formatShortDateTime(generated) : input.generatedAt],
    ['Date range', range],
    ['Filters', input.from || input.to ? range : 'No date filter'],
    ['Data freshness', input.freshness],
    ['Finance', 'Excluded. Unreconciled finance is not in this export.'],
  ];
}

function operationalSheets(input: OperationalExportInput) {
  const { counts, history, signals, delivery, fuel, followUp } = input;
  return [
    [
      'Summary',
      [
        ...operationalExportHeader(input),
        ['Moving', counts.moving],
        ['Stopped', counts.stopped],
        ['Offline', counts.offline],
        ['Delayed', counts.delayed],
      ],
    ],
    [
      'History',
      [
        ['When', 'Plate', 'Event', 'Source'],
        ...history.map(({ atLabel, plate, title, source }) => [atLabel, plate, title, source]),
      ],
    ],
    [
      'GPS signal',
      [
        ['Plate', 'Group', 'Last signal', 'Place', 'Trip', 'Customer', 'Note'],
        ...signals.map((row) => [
          row.plate,
          row.group,
          row.lastSignalLabel,
          row.placeName,
          row.tripNumber,
          row.customerName,
          row.note,
        ]),
      ],
    ],
    [
      'Delivery',
      [
        ['Plate', 'Customer', 'Trip', 'Missing'],
        ...delivery.map(({ plate, customerName, tripNumber, missing }) => [plate, customerName, tripNumber, missing]),
      ],
    ],
    [
      'Fuel',
      [
        ['Plate', 'Trip', 'Litres', 'Discrepancy', 'km per litre'],
        ...fuel.map((row) => [row.plate, row.tripNumber, row.litres, row.discrepancy, row.efficiencyKmPerLitre]),
      ],
    ],
    [
      'Follow-up',
      [
        ['Plate', 'Trip', 'Reasons', 'Driver', 'Phone'],
        ...followUp.map(({ plate, tripNumber, reasons = [], driverName, driverPhone }) => [
          plate,
          tripNumber,
          reasons.join(', '),
          driverName,
          driverPhone,
        ]),
      ],
    ],
  ] as const satisfies readonly Sheet[];
}

function* writeWorkbook(input: OperationalExportInput): Generator<void, Uint8Array<ArrayBuffer>> {
  const workbook = createWorkbookWriter();
  for (const [name, table] of operationalSheets(input)) {
    const rows = table.map((row) =>
      row.map((cell): SheetCell => (typeof cell === 'number' ? cell : truncateCellText(cell))),
    );
    const columnWidths: number[] = [];
    for (const row of rows) widenColumns(columnWidths, row, 10, 52);
    // Keeps the decimals of litres and kilometres.
    yield* workbook.add({ name, rows, columnWidths, numberStyle: () => 'plain' });
  }
  return yield* workbook.finish();
}

/** The PDF has only the summary and the history. */
function printedSections(input: OperationalExportInput): readonly ReportSection[] {
  const [summary, history] = operationalSheets(input);
  return [
    { heading: 'Summary', rows: [['Field', 'Value'], ...summary[1].slice(1)] },
    { heading: `History (${input.history.length})`, rows: history[1] },
  ];
}
