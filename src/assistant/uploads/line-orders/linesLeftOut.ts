import { beginsWithCommand } from '@/assistant/language/commandWords';
import { amountsInDigits } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn, withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import { choicePlacesIn } from '@/assistant/uploads/told/choiceSaid';
import { asksOfLines, onlyWonders } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { isRoughly, linesNamedIn, type SpokenLine } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import { PUTS_IN } from './bookingOrders';

/** What a message leaves out of the list that lies open, whatever list that is. */
export interface LeftOut {
  readonly lines: readonly number[];
  /** The words that say so. */
  readonly order: string;
  /** What it asks besides. */
  readonly question: string;
}

const CLAUSES = /(?<=\?)\s+|(?<=\p{L}{2}|\d)[.;!]\s+|,\s+(?!\d)|\s+(?=(?:kwa sababu|kwani|maana|because)\s)/u;
/** "Zote isipokuwa …", "zingine" choose among all lines, and "kama ilivyo" leaves one as it is. */
const CHOOSES =
  /(?<!\p{L})(?:zote|yote|all|everything|(?:ny|z|m)ingine|others?|rest|remaining|zili(?:zo)?baki|isipokuwa|kasoro|ila|except|only|tu|kama|(?:i|zi|ya)livyo|hivyo|as)(?!\p{L})/iu;
/** "Ya Rashid bado", "that one must wait": said of nothing else. */
const WAITS =
  /(?<!\p{L})(?:bado|not yet|(?:i|zi|ya|li|a|wa)?(?:subiri|ngoj[ae])|(?:must |should |can )?wait|(?:on )?hold)(?:\s+(?:kwanza|kidogo|please|for now))*\W*$/iu;
/** "Subiri, pancha ni 25,000" puts it right. */
const TELLS_WHAT = /(?<!\p{L})(?:ni|iwe|ilikuwa|is|are|was|were|should be)(?!\p{L})/iu;
/** Several that are pointed at */
export const SEVERAL = /(?<!\p{L})(?:hizo|hizi|zile|those|these|them|both|ones|(?:zi|usizi|msizi)\p{L}{3,})(?!\p{L})/iu;

/** "Betri zote mbili" are both of what was named. */
const COUNTED = /(?<=\p{L}\s)(?:zote|vyote|all)(?:\s+(?:mbili|viwili|tatu|nne|two|three|four))(?!\p{L})/giu;

const figuresIn = (text: string): readonly number[] =>
  (amountsInDigits(text).match(/(?<![\p{L}\d.,])\d[\d,]*(?:\.\d+)?(?![\p{L}\d])/gu) ?? []).map((figure) =>
    Number(figure.replaceAll(',', '')),
  );

/** "Muache", "leave him out", "usiweke": the one that was spoken of. */
const REFERS_BACK = new RegExp(
  wrapped`
    ^\W*(?:(?:then|so|basi|ok|sawa|kwa hiyo|na|and)\W+)*(?:
      (?:i|li|zi|ya|mu?|mw|wa)(?:ache|achwe|toe|ondoe|ruke|futwe|subiri|subirie|ngoje)|achana na(?:[yzl]o|ye|o)|
      (?:hizo|hiyo|hii|ile|zile|huyo)\s+(?:acha|toa|ondoa|ruka|puuza|futa|usi\p{L}{3,}|(?:i|zi)(?:ache|toe|ondoe))|
      usi(?!ku(?!\p{L}))\p{L}{3,}|(?:skip|leave|drop|exclude|remove|hold|take)\s+(?:him|her|it|them|that|this)
    )(?!\p{L})
  `,
  'iu',
);

/** "Toa 15,000 petty cash" takes money, and "toa ile ya 15,000" a line. */
const TAKES_SUM = /^\s*(?:tzs|tshs?|sh|usd|dola|\$|shilingi|laki|milioni)?\s*(?:\d|(?<=laki|milioni)\s)/iu;

/** A clause without the words that leave something out; null where it leaves out nothing. */
function nameLeft(clause: string): string | null {
  const out = choicePlacesIn(clause).filter(
    (place) => place.is === 'out' && !(place.mayPay && TAKES_SUM.test(clause.slice(place.to))),
  );
  if (out.length > 0)
    return out.reduceRight((left, { from, to }) => `${left.slice(0, from)} ${left.slice(to)}`, clause);
  const name = clause.replace(WAITS, ' ');
  if (name !== clause) return name;
  // "Hold back the wheel bearing for now", "tusubiri risiti ya pancha"
  const { says, rest } = readOpening(clause);
  return says === 'wait' && !TELLS_WHAT.test(rest) ? rest : null;
}

/** All figures that stand in a line. */
function figuresOf({ words, amount, dollars = amount, litres = 0, number = '', truck }: SpokenLine): readonly number[] {
  const written = `${words} ${number} ${truck}`.match(/\d[\d,]*/g) ?? [];
  return [Math.abs(amount), Math.abs(dollars), litres, ...written.map((figure) => Number(figure.replaceAll(',', '')))];
}

/** The lines that have every fact by which a text names them: truck, day, number, amount, and the words that any line has. */
function linesOf(name: string, open: readonly SpokenLine[]): readonly number[] {
  const readings = linesNamedIn(name, open).filter(({ lines }) => lines.length < open.length || open.length === 1);
  const [pointed, called] = [true, false].map((is) => readings.filter(({ isPointed }) => isPointed === is));
  const figures = figuresIn(withoutDays(platesIn(name).reduce((left, plate) => left.replace(plate, ' '), name)));
  const days = dayPlacesIn(name);
  const fitting = open.filter(
    (line) =>
      pointed?.every(({ lines }) => lines.includes(line.line)) &&
      days.every(({ day }) => day === line.day) &&
      figures.every((figure) => figuresOf(line).includes(figure) || isRoughly(`${figure / 1_000_000}m`, line.amount)),
  );
  const facts = (pointed?.length ?? 0) + days.length + figures.length;
  if (facts + (called?.length ?? 0) === 0) return [];
  // Another line may have the same word: what is counted is surer.
  const named = (called ?? []).reduce((left, { lines }) => left.filter(({ line }) => lines.includes(line)), fitting);
  return (named.length > 0 || facts === 0 ? named : fitting).map(({ line }) => line);
}

/** The only one that is named so, several that are spoken of as such, or one for each name: "50,000 na 36,000 iache". */
function linesMeant(name: string, order: string, open: readonly SpokenLine[]): readonly number[] {
  const each = name.split(/\s+(?:na|and)\s+/i).map((part) => linesOf(part, open));
  if (each.length > 1 && each.every(({ length }) => length === 1)) return [...new Set(each.flat())];
  const those = linesOf(name, open);
  const areMeant = those.length === 1 || (those.length < open.length && SEVERAL.test(order));
  return areMeant ? those : [];
}

const isSome = (lines: readonly number[]) => lines.length > 0;

/** "Airtime 5,000 na Salma 60,000 ni za binafsi, hizo acha", "the patch came from our store, drop it": of what a clause tells something. */
function subjectOf(clause: string, order: string, open: readonly SpokenLine[]): readonly number[] {
  const [subject = ''] = clause.split(/\s(?:ni|ilikuwa|zilikuwa|is|are|was|were)\s/i);
  const meant = linesMeant(subject, order, open);
  const readings = linesNamedIn(clause, open).filter(({ lines }) => lines.length < open.length || open.length === 1);
  return meant.length > 0 ? meant : ((readings.find(({ isPointed }) => isPointed) ?? readings[0])?.lines ?? []);
}

/** May a clause say anything of other lines than these? */
function isOfOthers(clause: string, left: readonly number[], open: readonly SpokenLine[]): boolean {
  const own = open.filter(({ line }) => left.includes(line)).flatMap(figuresOf);
  // When something happened names no line.
  const said = withoutDays(clause);
  const name = withoutDays(nameLeft(clause) ?? '');
  return (
    figuresIn(said).some((figure) => !own.includes(figure)) ||
    linesNamedIn(said, open).some(({ lines, isPointed }) => isPointed && !lines.some((line) => left.includes(line))) ||
    linesNamedIn(name, open).length > 0 ||
    clause.search(PUTS_IN) >= 0 ||
    CHOOSES.test(clause) ||
    beginsWithCommand(clause)
  );
}

/**
 * "Tairi 4 za store ziache, mzigo haujafika", "Deogratias hana safari mbona? Muache nje": which lines a message leaves out, by
 * what stands in them. Why it does so changes nothing, and whatever says more than that is for the list itself.
 */
export function leftOutIn(words: string, open: readonly SpokenLine[]): LeftOut | null {
  const clauses = words
    .replace(COUNTED, '')
    .split(CLAUSES)
    .filter((clause) => /\p{L}/u.test(clause));
  const asks = (clause: string) => clause.includes('?') || (asksOfLines(clause) && !onlyWonders(clause));
  const found = clauses.flatMap((order, at) => {
    const name = asks(order) ? null : nameLeft(order);
    if (name === null) return [];
    const spokenOf = clauses.slice(0, at).map((clause) => subjectOf(clause, order, open));
    const refersBack = linesOf(name, open).length === 0 && REFERS_BACK.test(order);
    const lines = refersBack ? (spokenOf.findLast(isSome) ?? []) : linesMeant(name, order, open);
    const isClear = lines.length === 1 || !refersBack || SEVERAL.test(order);
    return isClear && lines.length > 0 ? { order, lines } : [];
  });
  const [{ order, lines } = { order: '', lines: [] }, another] = found;
  if (!order || another || namesLineNumber(words) || CHOOSES.test(order) || order.search(PUTS_IN) >= 0) return null;
  const others = clauses.filter((clause) => clause !== order);
  const told = others.filter((clause) => !asks(clause));
  if (told.some((clause) => isOfOthers(clause, lines, open))) return null;
  return { lines, order, question: others.filter(asks).join(', ') };
}
