const QUOTED = /"(?:[^"]|"")*"/g;
const OTHER_BORDER = /[;\t|]/;
/** Stands for a comma between quotes. */
const KEPT = '\uE000';
const FIGURE = /^\W*(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d+)?\W*$/;
/** "7 X 1,500", "Diesel, 300 litres": behind such a comma, the same cell may go on. */
const GOES_ON = /^(?:\s|\d{3}(?!\d))/;
const MOST_COMMAS = 8;

type Cells = readonly string[];

/** What the lines of a table have in a column: a place may always be empty. */
interface Column {
  readonly hasWords: boolean;
  readonly hasOnlyWords: boolean;
}

const cellsOf = (line: string): Cells => line.replace(QUOTED, (cell) => cell.replaceAll(',', KEPT)).split(',');
const inQuotes = (cell: string) => (cell.includes(',') ? `"${cell}"` : cell).replaceAll(KEPT, ',');

const isEmpty = (cell: string) => cell.trim() === '';
const isFigure = (cell: string) => FIGURE.test(cell.replaceAll(KEPT, ','));
const isWords = (cell: string) => !isEmpty(cell) && !isFigure(cell);

function columnsOf(lines: readonly Cells[], width: number): readonly Column[] {
  const whole = lines.filter(({ length }) => length === width);
  return Array.from({ length: width }, (_, at) => {
    const cells = whole.map((line) => line[at] ?? '').filter((cell) => !isEmpty(cell));
    return { hasWords: cells.some(isWords), hasOnlyWords: cells.length > 0 && cells.every(isWords) };
  });
}

const standsIn = (cell: string, { hasWords, hasOnlyWords }: Column) =>
  isEmpty(cell) || (isFigure(cell) ? !hasOnlyWords : hasWords);

/** The line with as many cells as there are columns, where only one way to join some of them lets each stand below its like. */
function joined(cells: Cells, columns: readonly Column[]): Cells | null {
  if (cells.filter((cell) => GOES_ON.test(cell)).length > MOST_COMMAS) return null;
  let ways: readonly Cells[] = [[]];
  for (const cell of cells) {
    ways = ways.flatMap((way) => {
      const last = way.at(-1) ?? '';
      const goesOn = way.length > 0 && GOES_ON.test(cell) && !isEmpty(last) && !last.includes('"');
      return goesOn ? [[...way, cell], way.with(-1, `${last},${cell}`)] : [[...way, cell]];
    });
  }
  const fits = (way: Cells) =>
    way.length === columns.length && columns.every((column, at) => standsIn(way[at] ?? '', column));
  const [only, another] = ways.filter(fits);
  return only && !another ? only : null;
}

/** The longest row of words */
function headingsIn(rows: readonly Cells[]): number {
  const widths = rows.map((cells) => (cells.every(isWords) ? cells.length : 0));
  return widths.indexOf(widths.reduce((most, width) => Math.max(most, width), 0));
}

/** A CSV file in which "BULK FEE 7 X 1,500", written without quotes, is a single cell. */
export function withCommasQuoted(text: string): string {
  const lines = text.split(/\r\n?|\n/);
  const rows = lines.map(cellsOf);
  const start = headingsIn(rows) + 1;
  const width = rows[start - 1]?.length ?? 0;
  const isParted = width > 1 && !OTHER_BORDER.test(lines[start - 1] ?? '');
  if (!isParted || !rows.some((cells, at) => at >= start && cells.length > width)) return text;
  const columns = columnsOf(rows.slice(start), width);
  return rows
    .map((cells, at) => {
      const whole = at >= start && cells.length > width ? joined(cells, columns) : null;
      return whole?.map(inQuotes).join(',') ?? lines[at];
    })
    .join('\n');
}
