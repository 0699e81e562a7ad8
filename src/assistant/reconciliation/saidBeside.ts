import { readNamedAmounts } from '../reading/namedAmounts';
import { readNote } from '../reading/readNote';
import { readReplyDate, withoutDays } from '../reading/readReplyDate';

/** "Si 15", "not the 15th": what it was. */
const DENIED = /\b(?:si|sio|siyo|not)\s+(?:(?:tarehe|date|the)\s+)*\d[\d./-]*(?:th|st|nd|rd)?\b/gi;
const SETS =
  /^(?:(?:ni|ilikuwa|iliingia|ilitoka|iwe|weka|badilisha|inatakiwa|kuwa|is|was|it|made|change|put|should|must|be|to|ya)\s+)*/i;
const OF_DAY = /^(?:(?:tarehe|date[ds]?|siku|day)\b)/i;

/** "Ilikuwa tarehe 14 si 15", "tarehe yake weka 21 sept": the day, where nothing but it is told of a line. */
export function dayOfLine(detail: string): string | null {
  const told = detail.replace(DENIED, ' ').replace(SETS, '').trim();
  const isOnlyDay = OF_DAY.test(told) || withoutDays(told) === '';
  return isOnlyDay ? readReplyDate(told) : null;
}

const CONFIRMS = /\b(?:ni|is|was|ilikuwa|tu|only|sawa|ok|kweli|sahihi|correct|hiyo|jumla|kiasi)\b|[^\p{L}\d]+/giu;

/** "Ni 35,000 sawa": nothing but an amount is told of a line. */
export function amountOfLine(detail: string): number | null {
  const [amount, another] = readNamedAmounts(detail);
  const rest = amount && `${detail.slice(0, amount.from)} ${detail.slice(amount.to)}`;
  return amount && !another && rest?.replace(CONFIRMS, '') === '' ? amount.value : null;
}

const WRITES = /^(?:(?:ya|i|u)?(?:andik\w+|wek\w+)|should be|to|as)\s+/i;

/** "Maelezo yaandike 'kodi ya mlinzi'": the words that shall stand in the books. */
export function noteOfLine(detail: string): string | null {
  const note = readNote(detail).note ?? /^(?:ya|i|u)?andik\w+\s+(?:kuwa\s+|ni\s+)?(.+)$/i.exec(detail)?.[1];
  return note?.replace(WRITES, '').replace(/^["'“”]+|["'“”]+$/g, '') || null;
}
