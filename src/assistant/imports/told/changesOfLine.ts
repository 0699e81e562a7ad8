import { UNITS } from '@/core/money/numberWords';

import type { Fact } from '../../uploads/told/fact';
import type { ExpenseImportRow } from '../importTypes';
import { figuresTold, isCount } from './figuresOfLine';
import type { Line } from './line';
import { CALLED, dayKnown, isAmountOf, isOfLine, kindIn, newOf, recordIn, roleOf, truckIn } from './partsOfLine';
import { partTold } from './partTold';
import { paymentTold, paysFromFunds } from './paymentOfLine';

/** "Hizi ni za jana", but not "tumelipa leo": only a date in figures says of itself that it is that of the cost, unless it has none. */
const IS_ITS_DAY = /(?<!\p{L})(?:ya|za|ni|iwe|tarehe|siku|date|on|of|(?:i|zi|ya)likuwa|was|were)\s+$/iu;
/** "Tumeshazichukua jana", "alijaza juzi": the day on which something was got is that of its cost, whenever it is paid. */
const GOT_THAT_DAY =
  /(?<!\p{L})(?:\p{L}*(?:chuku|nunu|jaz|tengenez|fung)\p{L}*|bought|picked(?: \p{L}+)? up|filled(?: up)?|collected|took|fitted|repaired)(?:\s+(?:it|them|hizo|hiyo))?\s+$/iu;

/** "Every 30th", "by the 5th": when bills are paid, and not when this one was written */
const PAID_ON = /(?<!\p{L})(?:every|each|kila|by|until|till|ifikapo)\s+(?:the\s+)?$/iu;

/** "Ile laki ya juzi", "the 100,000 of yesterday", "advance ya jana": the day of a payment */
const DAY_OF_SUM = new RegExp(
  String.raw`(?<![\p{L}\d.,])(\d{1,3}(?:,\d{3})+|\d{4,}|\d+k|${UNITS.join('|')}|advance|kianzio|deposit)\s+(?:[yz]a|of|from)\s+$`,
  'iu',
);

function dayIn(facts: readonly Fact[], words: string, row: ExpenseImportRow): string | undefined | null {
  // "Tutalipa tarehe 5"
  const isOfDebt = ({ from }: Fact) =>
    facts.some((fact) => fact.is === 'owed' && fact.to <= from && !/[,;.]\s/.test(words.slice(fact.to, from)));
  const isOfSum = ({ from }: Fact) => {
    const [, sum = ''] = DAY_OF_SUM.exec(words.slice(0, from)) ?? [];
    const value = Number(sum.replaceAll(',', ''));
    return sum !== '' && !(value > 0 && isAmountOf(value, row));
  };
  const days = facts.flatMap((fact) => {
    if (fact.is !== 'day') return [];
    const isOfPayment = PAID_ON.test(words.slice(0, fact.from)) || isOfDebt(fact) || isOfSum(fact);
    if (isOfPayment) return [];
    const isInFigures = /\d/.test(words.slice(fact.from, fact.to));
    const before = words.slice(0, fact.from);
    const isUnknown = dayKnown(row) === '' || row.file.isUndated === true;
    const isItsDay = isInFigures || isUnknown || [IS_ITS_DAY, GOT_THAT_DAY].some((test) => test.test(before));
    return isItsDay ? [{ day: fact.day, isInFigures }] : [];
  });
  const inFigures = days.filter(({ isInFigures }) => isInFigures);
  const meant = inFigures.length > 0 ? inFigures : days;
  // "Ilikuwa 28/12, imelipwa 29/12"
  if (meant.some(({ day }) => day === dayKnown(row))) return undefined;
  return newOf(
    meant.map(({ day }) => day),
    () => false,
  );
}

const NAMES_LINE: readonly Fact['is'][] = ['line', 'truck', 'cost', 'figure'];

/** "Ondoa parking, dereva alilipa": whatever the reason. Null where the sentence speaks of another line, too. */
const leftOut = (said: readonly Fact[], row: ExpenseImportRow, line: number) =>
  said.some((fact) => NAMES_LINE.includes(fact.is) && !isOfLine(fact, row, line)) ? null : ['ruka'];

/** What facts change in a line, as commands for it; null where they can't all be true of one line. */
export function changesOfLine(
  facts: readonly Fact[],
  words: string,
  { row, line, isOnly }: Line,
): readonly string[] | null {
  const said = facts.filter(({ isDenied }) => !isDenied);
  // "Repair imelipwa, zingine ni deni": of a list, these are two lines.
  if (!isOnly && (['paid', 'owed'] as const).every((side) => said.some(({ is }) => is === side))) return null;
  const account = said.some((fact) => fact.is === 'party' && roleOf(fact, row) === 'account');
  const out = said.find((fact) => fact.is === 'out');
  // "Take it off our balance" leaves nothing out.
  const isOfFunds = out !== undefined && !account && paysFromFunds(said, words, row);
  if (out && !account && !isOfFunds) return leftOut(said, row, line);
  if (out && account && !out.mayPay) return null;
  // Of a list, a figure may as well count its lines.
  const part = isOnly ? partTold(facts, words, row) : undefined;
  const others = facts.filter((fact) => !part?.figures.includes(fact) && !(isOnly && isCount(fact, row)));
  const figures = figuresTold(others, words, row);
  const kind = kindIn(said, words, row);
  // "Iwe road toll, Mizani": who sells that is named with it.
  const ofKind = kind ? { ...row, expenseTypeLabel: CALLED[kind] } : row;
  const [truck, supplier, day] = [
    truckIn(said, words, row),
    recordIn(said, ofKind, 'supplier'),
    dayIn(said, words, row),
  ];
  const payment = paymentTold(facts, words, row, part?.paid);
  if (part === null || !figures || !payment || [truck, supplier, kind, day].includes(null)) return null;
  const isNewSupplier = supplier && supplier.row.id !== row.supplierId;
  return [
    ...(truck ? [`lori ${truck}`] : []),
    ...(kind ? [`aina ${CALLED[kind]}`] : []),
    ...(day ? [`tarehe ${day}`] : []),
    ...(figures.order ? [figures.order] : []),
    ...(isNewSupplier ? [`supplier ${supplier.label}`] : []),
    ...(payment.order ? [payment.order] : []),
    ...(row.isSkipped && said.some(({ is }) => is === 'back') ? ['rudisha'] : []),
  ];
}
