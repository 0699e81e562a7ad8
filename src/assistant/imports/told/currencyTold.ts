import { currenciesIn } from '@/core/money/namedCurrency';
import { costKindIn } from '@/records/expenses/costKind';

import { costPlacesIn } from '../../uploads/told/costPlaces';
import { type ExpenseImportSession, writtenCurrency } from '../importTypes';
import type { Line } from './line';
import { linesOf } from './linesTold';
import { CALLED, kindOfLine } from './partsOfLine';
import { isCalled } from './sharesWord';

/** "Chakula ni kwacha pia", "the food was in kwacha" */
const IS_IN =
  /^\W*(mstari \d+|\D*?)\s+(?:ni|ilikuwa|zilikuwa|is|was|were|are)\s+(?:(?:za|ya|kwa|in|pia|also)\s+)*(\p{L}+)(?:\s+(?:pia|too|also|as well|tu|only))*\W*$/iu;
const BEGINS_WITH_VERB = /^(?:[iz]?i?wek(?:a|e|we)|(?:i|zi)we|put|book|andika)\s/iu;

const isNamed = (name: string, { row, line }: Line) =>
  name === `mstari ${line}` ||
  isCalled(name, row.file.description) ||
  (costKindIn(name) !== null && costKindIn(name) === (kindOfLine(row) ?? costKindIn(row.file.description)));

/** In which money a line is that names none, and what else is said; null where no clause tells that of a single one. */
export function currencyTold(words: string, open: ExpenseImportSession) {
  const waiting = linesOf([], open).filter(({ row }) => writtenCurrency(row) === undefined);
  const clauses = words.split(/(?<=[,;.!])\s+/);
  for (const [at, clause] of clauses.entries()) {
    const [, name = '', money = ''] = IS_IN.exec(clause) ?? [];
    const [currency] = currenciesIn(money);
    const [line, another] = currency && currency !== 'TZS' ? waiting.filter((each) => isNamed(name, each)) : [];
    if (!line || another) continue;
    // "…, weka kwenye posho" goes on about the same line.
    const next = clauses[at + 1] ?? '';
    const kind = BEGINS_WITH_VERB.test(next) ? (costPlacesIn(next).at(-1)?.kind ?? null) : null;
    const orders = [`jumla ${line.row.file.total} ${currency}`, ...(kind ? [`aina ${CALLED[kind]}`] : [])];
    const others = clauses.filter((_, place) => place !== at && !(kind && place === at + 1));
    return {
      orders: orders.map((order) => `mstari ${line.line} ${order}`),
      rest: others.join(' ').replace(/[,;.!]$/, ''),
    };
  }
  return null;
}
