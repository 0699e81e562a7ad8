import { cellText } from '@/records/documents/sheets/sheetCells';
import type { SheetCell, SheetGrid } from '@/records/documents/sheets/workbookRows';
import { costKindIn } from '@/records/expenses/costKind';

const CODE = /^[A-Z]{1,3}\d?$/i;
/** "A = driver allowance; B = border clearance" */
const IN_LINE = /(?:^|[\s,;])([A-Z]{1,3}\d?)\s*[=:–-]\s*([a-z][a-z ]{2,}[a-z])/gi;

type Legend = readonly (readonly [code: string, meaning: string])[];

/** What a row explains, and nothing else: a code beside its meaning, or several in one text. */
function explainedIn(row: readonly SheetCell[]): Legend {
  const [first = '', second = '', another] = row.map(cellText).filter(Boolean);
  if (another) return [];
  if (CODE.test(first) && costKindIn(second) !== null) return [[first, second]];
  const found = [...first.matchAll(IN_LINE)].map(([, code = '', meaning = '']) => [code, meaning] as const);
  return second === '' && found.every(([, meaning]) => costKindIn(meaning) !== null) ? found : [];
}

/** "P" stands for parking where the sheet says so: its lines have the words, and the legend is gone. */
export function withCodesExplained(rows: SheetGrid): SheetGrid {
  const legends = rows.map(explainedIn);
  const meanings = new Map(legends.flat());
  if (meanings.size < 2) return rows;
  return rows.map((row, at) => (legends[at]?.length ? [] : row.map((cell) => meanings.get(cellText(cell)) ?? cell)));
}
