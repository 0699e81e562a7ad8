import type { Fact, Place } from '../../uploads/told/fact';
import { type ExpenseImportRow, writtenFigures } from '../importTypes';
import { isAmountOf, isOfLine } from './partsOfLine';

type Figure = Extract<Fact, { is: 'figure' }>;

const ORDERS = { litres: 'lita', price: 'bei', total: 'jumla' } as const;

const digitsOf = (value: number) => [...`${value}`].toSorted().join('');
/** "254,000", of a line that has 245,000: the same digits were read in another order. */
const isLike = (one: number, other: number) => one !== other && digitsOf(one) === digitsOf(other);

const THOUSAND = 1000;
/** Whoever speaks of the account in another clause tells something else. */
const OTHER_CLAUSE = 100;

const placeGap = (one: Place, other: Place, words: string) => {
  const [start, end] = one.from > other.to ? [other.to, one.from] : [one.to, other.from];
  return end - start + (/[,;.]\s/.test(words.slice(start, end)) ? OTHER_CLAUSE : 0);
};

/**
 * "We still owe them 240,000, only 300,000 was given from petty cash": of two parts, that beside the debt is owed, and else
 * that beside the account was paid.
 */
function partIn(unknown: readonly Figure[], account: Place, words: string, { file }: ExpenseImportRow, owed?: Place) {
  const ofDebt = unknown.length > 1 && owed !== undefined;
  const parts = unknown
    .toSorted((one, other) =>
      ofDebt
        ? placeGap(other, owed, words) - placeGap(one, owed, words)
        : placeGap(one, account, words) - placeGap(other, account, words),
    )
    .map(({ value }) => (value < THOUSAND ? value * THOUSAND : value));
  const [one, other, another] = parts;
  const isPart = one !== undefined && one < file.total && unknown.every(({ measure }) => measure === undefined);
  return isPart && another === undefined && (other === undefined || one + other === file.total) ? one : null;
}

/**
 * What figures change in a line: "660 → 600 litres" says the old one and the new one, "punguza lita 60, ibaki 600" also what
 * lies between. Null where one of them is nothing that anybody can tell.
 */
export function figuresTold(
  facts: readonly Fact[],
  words: string,
  row: ExpenseImportRow,
  paidFrom: Place | undefined,
): { readonly order?: string; readonly part?: number } | null {
  const { qty, unitPrice, total } = writtenFigures(row);
  const measures = { litres: qty, price: unitPrice, total };
  const days = facts.flatMap((fact) => (fact.is === 'day' ? [fact.day, row.file.expenseDate] : []));
  // "Tarehe 22 sio 28", "22 mwezi wa kumi na mbili"
  const isOfDay = (value: number) => days.some((day) => day.split('-').map(Number).includes(value));
  const figures = facts.filter((fact): fact is Figure => fact.is === 'figure' && !isOfDay(fact.value));
  const fieldOf = ({ value }: Figure) =>
    value === qty && qty > 1
      ? 'litres'
      : value === unitPrice && qty > 1
        ? 'price'
        : isAmountOf(value, row)
          ? 'total'
          : undefined;
  const old = figures.flatMap((figure) => fieldOf(figure) ?? []);
  const unknown = figures.filter((figure) => fieldOf(figure) === undefined && !isOfLine(figure, row, -1));
  if (unknown.length === 0) return {};
  if (paidFrom) {
    const owed = facts.find(({ is }) => is === 'owed');
    const part = partIn(unknown, paidFrom, words, row, owed);
    return part ? { part } : null;
  }
  const isMisread = unknown.some(({ value }) => isLike(value, total));
  const measure =
    unknown.find((figure) => figure.measure)?.measure ?? (old.length === 1 ? old[0] : isMisread ? 'total' : undefined);
  if (!measure || measure === 'rate') return null;
  const isBetween = ({ value }: Figure, at: number) =>
    unknown.some((other, place) => place > at && Math.abs(measures[measure] - other.value) === value);
  const [only, another] = unknown.length > 1 ? unknown.filter((figure, at) => !isBetween(figure, at)) : unknown;
  // A bare figure beside an amount that stays says something else.
  const isChanged = isMisread || unknown.some((figure) => figure.measure) || figures.some(({ isDenied }) => isDenied);
  return only && !another && !only.isDenied && isChanged ? { order: `${ORDERS[measure]} ${only.value}` } : null;
}
