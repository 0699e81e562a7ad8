import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole, formatWhole } from '@/core/money/moneyText';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';

/** The server sends one record with all figures. Each figure becomes a row with a name. */
const source: ListSource = {
  prepare: (rows) => rows.flatMap((row) => ('figure' in row ? row : figuresOf(row))),
};

const NOTHING = {};

function figuresOf(summary: Row): readonly Row[] {
  return Object.entries(summary)
    .filter(([field, figure]) => field !== 'id' && (typeof figure === 'number' || typeof figure === 'string'))
    .map(([field, figure]) => ({ id: field, name: nameOf(field), figure }));
}

/** Turns "totalTrucksValue" and "total_trucks_value" into "Total trucks value". */
function nameOf(field: string): string {
  const words = field
    .replace(/([a-z])([A-Z])/g, '$1 $2')
    .replaceAll('_', ' ')
    .toLowerCase()
    .replace(/\busd\b/, 'USD');
  return words.charAt(0).toUpperCase() + words.slice(1);
}

function figureText({ id, figure }: Row): string {
  const isMoney = /value|amount|profit/i.test(String(id));
  if (!isMoney) return formatWhole(amountOrZero(figure));
  return formatMoneyWhole(amountOrZero(figure), /usd$/i.test(String(id)) ? 'USD' : 'TZS');
}

/** The list of the company's key figures, such as the value of its trucks. */
export const figureKind: RecordKind = {
  source: () => source,
  rows: { getInputs: () => NOTHING, order: (rows) => rows },
  summary: null,
  card: { header: (row) => ({ secondary: figureText(row) }) },
};
