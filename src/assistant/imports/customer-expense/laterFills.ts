import type { ExpenseDocumentHints } from '@/records/documents/fuelFormHints';
import { hasQuestionWord } from '../../language/questionTests';
import { withoutDays } from '../../reading/readReplyDate';
import { platesIn } from '../../reading/readReplyPlate';
import { commandForLine, type SpokenLine } from '../../uploads/spokenLine';
import { orderIn } from '../lineOrder';
import type { CustomerExpenseDraft } from './expenseDraft';

interface Changed {
  readonly next: readonly ExpenseDocumentHints[];
  readonly message: string;
}

function withLitres(fill: ExpenseDocumentHints, quantity: number): ExpenseDocumentHints {
  const { unit_price: price, total_amount: total } = fill;
  return { ...fill, quantity, total_amount: price ? Math.round(price * quantity * 100) / 100 : total };
}

const ORDINAL =
  /\b(?:ya|the)\s+(?:kwanza|pili|tatu|nne|tano|sita|mwisho|first|second|third|fourth|fifth|sixth|last)\b/i;

/** "Ya T 742 DZG iache", "ya tarehe 17 ni lita 110": said of a fill whose turn has yet to come; null for anything else. */
export function changeLaterFill(words: string, draft: CustomerExpenseDraft): Changed | null {
  const { next = [], place: own = 1, truckPlate = '', expenseDate, totalAmount = 0 } = draft;
  const isNamed = platesIn(words).length > 0 || withoutDays(words) !== words || ORDINAL.test(words);
  if (next.length === 0 || !isNamed || hasQuestionWord(words)) return null;
  const lines: readonly SpokenLine[] = [
    { line: own, words: '', amount: totalAmount, truck: truckPlate, day: expenseDate },
    ...next.map(({ truck_plate: truck = '', expense_date: day = '', total_amount: amount = 0 }, at) => {
      return { line: own + at + 1, words: '', amount, truck, day };
    }),
  ];
  const command = commandForLine(words, lines, (rest) => orderIn(rest));
  const [, line, order = ''] = /^mstari (\d+) (.+)$/.exec(command ?? '') ?? [];
  const place = Number(line) - own - 1;
  const fill = next[place];
  if (!fill) return null;
  const name = [fill.truck_plate, fill.expense_date].filter(Boolean).join(' · ');
  if (order === 'ruka') return { next: next.toSpliced(place, 1), message: `✓ ${name} imetolewa kwenye orodha.` };
  const litres = Number(/^(?:lita|idadi) ([\d.]+)$/.exec(order)?.[1]);
  if (!litres) return null;
  return { next: next.with(place, withLitres(fill, litres)), message: `✓ ${name}: lita ${litres}.` };
}
