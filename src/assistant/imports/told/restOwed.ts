import { clausesOf } from '@/assistant/money/talk/clauses/clausesOf';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { wrapped } from '@/core/text/wrapped';
import { hasQuestionWord } from '../../language/questionTests';
import { paymentPlacesIn } from '../../uploads/told/paymentSaid';
import type { ExpenseImportSession } from '../importTypes';

const REST =
  /(?<!\p{L})(?:(?:the\s+)?(?:rest|remain\p{L}*|balance)|salio|\p{L}*baki\p{L}*|(?:ny|z|m[ew]|l|k)?ingine)(?!\p{L})/iu;
/** Not paid yet, whenever it shall be */
const STILL_OPEN = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:tu|ni|wa|a|i|zi|u)ta\p{L}{3,}|bado|ha(?:tu|i|zi|wa)?ja\p{L}+|(?:ma)?deni|mkopo|(?:wa|a)na(?:tu)?dai\p{L}*|
      tunadai\p{L}*|kesho\p{L}*|baada\p{L}*|ijayo|lijalo|will|owed?|unpaid|pending|later|tomorrow|next|(?:we|i)['’]ll
    )(?!\p{L})
  `,
  'iu',
);
const PAYS = /(?<!\p{L})(?:\p{L}*lip\p{L}+|pay)(?!\p{L})/iu;
/** "Tutalipa wiki ijayo", "we will pay in January" */
export const paysLater = (words: string) => STILL_OPEN.test(words) && PAYS.test(words) && !/\d/.test(words);

const THOUSAND = 1000;

/** "220" and "220k" of 220,000 */
function figuresOf(clause: string): readonly number[] {
  const amounts = readNamedAmounts(clause).flatMap(({ value }) => value ?? []);
  const digits = clause.match(/(?<![\p{L}\d])\d{1,3}(?![\p{L}\d])/gu) ?? [];
  const figures = amounts.length > 0 ? amounts : digits.map(Number);
  return figures.map((figure) => (figure < THOUSAND ? figure * THOUSAND : figure));
}

/**
 * "Iliyobaki tutalipa kesho", "220 tutawapa wiki ijayo", below a cost of which a part was paid: its summary says so already,
 * and the part stays paid.
 */
export function withoutRestOwed(words: string, { rows: [row, another] }: Pick<ExpenseImportSession, 'rows'>): string {
  const part = row?.paidBy?.part;
  if (!row || another || !part) return words;
  const left = row.file.total - part;
  const isOfRest = (clause: string) => {
    const figures = figuresOf(clause);
    const isMeant = figures.length > 0 ? figures.every((figure) => figure === left) : REST.test(clause);
    return isMeant && STILL_OPEN.test(clause) && !hasQuestionWord(clause);
  };
  const clauses = clausesOf(words);
  const others = clauses.filter((clause) => !isOfRest(clause));
  // "Paid 500k from petty cash, balance next week" tells of another part.
  const tellsPart = others.some((clause) => readNamedAmounts(clause).length + paymentPlacesIn(clause).length > 0);
  return tellsPart || others.length === clauses.length ? words : others.join(', ');
}
