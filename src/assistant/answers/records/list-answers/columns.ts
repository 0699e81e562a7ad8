import { normPlate } from '@/assistant/answers/reading/plates';
import { EACH, type HeededParts, type RecordList, type Subject } from '@/assistant/answers/records/recordList';
import { trucks } from '@/assistant/answers/records/trucks-trips/trucks';
import type { AskedRecords } from '@/assistant/requests/assistantAction';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { isTechnicalPreviewColumn } from '@/records/previewColumns';

/** Something that each row tells besides: "ongeza namba za madereva". */
export interface Column<Row> {
  readonly called: string;
  readonly of: (row: Row) => string;
}

const PHONE = 'contact';
/** Whose phone numbers the trucks tell. */
const OF_TRUCK: readonly string[] = ['drivers', 'owners'];

const subjectOf = (said: string): Subject | undefined => EACH.find(([word]) => word === said)?.[1];
const calledOne = (said: string) => (said === 'when' ? 'tarehe' : (EACH.find(([word]) => word === said)?.[3] ?? ''));

function tellsOf({ fields = {}, ofShown = {}, of = {}, dayOf }: HeededParts, said: string): boolean {
  const subject = subjectOf(said);
  return (
    said in fields ||
    said in ofShown ||
    (subject !== undefined && subject in of) ||
    (said === 'when' && dayOf !== undefined)
  );
}

/** Can each row tell all of this? What the list doesn't say of its rows, their trucks may. */
export function tellsColumns(list: HeededParts, columns: readonly string[]): boolean {
  const isOfTrucks = 'truck' in (list.of ?? {});
  const whose = columns.find((said) => subjectOf(said) !== undefined);
  return columns.every((said) =>
    said === PHONE && whose
      ? isOfTrucks && OF_TRUCK.includes(whose)
      : tellsOf(list, said) || (isOfTrucks && tellsOf(trucks, said)),
  );
}

/** What a list tells of a row: a field of it, or to whom it belongs. */
function valueIn<Row>(list: RecordList<Row>, row: Row, said: string, asked: AskedRecords): string {
  const { of = {}, dayOf } = list;
  const fields = { ...list.fields, ...list.ofShown };
  const subject = subjectOf(said);
  const day = said === 'when' ? dayOf?.(row, asked.says) : undefined;
  return (fields[said]?.of(row, asked.says, asked) || (subject && of[subject]?.(row, asked.says)[0]) || day) ?? '';
}

/** The columns that were asked for. */
export async function columnsAsked<Row>(
  list: RecordList<Row>,
  token: string,
  asked: AskedRecords,
): Promise<readonly Column<Row>[]> {
  const { says } = asked;
  // "Excel, plate, dereva na simu": a file has no line that tells the number along.
  const isFileWithPhones = says.includes('file') && says.includes(PHONE) && tellsColumns(list, [PHONE]);
  const others = (asked.columns ?? []).filter((said) => said !== PHONE);
  const hasPhones = isFileWithPhones || asked.columns?.includes(PHONE);
  const columns = [...new Set([...others, ...(hasPhones ? [PHONE] : [])])];
  const whose = [...(asked.columns ?? []), ...says].find((said) => OF_TRUCK.includes(said));
  const isOfTruck = (said: string) => (said === PHONE ? whose !== undefined : !tellsOf(list, said));
  const fleet = columns.some(isOfTruck) ? await trucks.read(token, { says: [], names: [] }) : [];
  const byPlate = new Map(fleet.map((truck) => [normPlate(trucks.of?.truck?.(truck, [])[0] ?? ''), truck]));
  return columns.map((said) => {
    const called =
      said === PHONE
        ? joinFilled(['simu', whose && `ya ${calledOne(whose)}`], ' ')
        : calledOne(said) || { ...list.fields, ...list.ofShown }[said]?.called;
    const question = { ...asked, says: whose ? [whose] : [] };
    return {
      called: called || said,
      of(row) {
        if (!isOfTruck(said)) return valueIn(list, row, said, question);
        const truck = byPlate.get(normPlate(list.of?.truck?.(row, [])[0] ?? ''));
        return truck ? valueIn(trucks, truck, said, question) : '';
      },
    };
  });
}

/** A line that tells it anyway says it once, and that of several rows only what holds of them all. */
export function withColumnsTold<Row>(line: string, rows: readonly Row[], columns: readonly Column<Row>[]): string {
  const more = columns.flatMap(({ called, of }) => {
    const [value, another] = new Set(rows.map(of));
    return another !== undefined || (value && line.includes(value)) ? [] : `${called} ${value || 'haijaandikwa'}`;
  });
  return [line, ...more].join(' · ');
}

/** Those that the cells of the rows hold anyway, wherever they do. */
export function columnsTold<Row>(
  columns: readonly Column<Row>[],
  rows: readonly Row[],
  cellsOf: (row: Row) => JsonRecord,
): readonly Column<Row>[] {
  const cells = rows.map((row) => ({ row, known: Object.values(cellsOf(row)) }));
  const isKnown = (value: string, known: readonly unknown[]) => !value || known.includes(value);
  return columns.filter(
    ({ of }) => cells.some(({ row }) => of(row)) && cells.every(({ row, known }) => isKnown(of(row), known)),
  );
}

/** Whoever names columns wants those that people read. Of several rows, each of their values stands there once. */
export function withColumns<Row>(
  all: JsonRecord,
  rows: readonly Row[],
  columns: readonly Column<Row>[],
  told: readonly Column<Row>[] = [],
): JsonRecord {
  const isRead = ([name, value]: [string, unknown]) => !isTechnicalPreviewColumn(name) && typeof value !== 'object';
  const cells = columns.length > 0 ? Object.fromEntries(Object.entries(all).filter(isRead)) : all;
  const more = columns.flatMap((column) => {
    const values = new Set(rows.map(column.of).filter(Boolean));
    return told.includes(column) ? [] : [[column.called.replace(/\s/g, '_'), [...values].join(', ')] as const];
  });
  return { ...cells, ...Object.fromEntries(more) };
}
