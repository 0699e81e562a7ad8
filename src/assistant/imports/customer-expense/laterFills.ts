import type { ExpenseDocumentHints } from '@/records/documents/fuelFormHints';
import { hasQuestionWord } from '../../language/questionTests';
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

/** "Ya T 742 DZG iache", "parking si 20,000 ni 15,000": said of a fill whose turn has yet to come; null for anything else. */
export function changeLaterFill(words: string, draft: CustomerExpenseDraft): Changed | null {
  const { next = [], place: own = 1, truckPlate = '', expenseDate, totalAmount = 0 } = draft;
  if (next.length === 0 || hasQuestionWord(words)) return null;
  const lines: readonly SpokenLine[] = [
    {
      line: own,
      words: `${draft.description ?? ''} ${draft.expenseTypeLabel}`,
      amount: totalAmount,
      truck: truckPlate,
      day: expenseDate,
    },
    ...next.map((fill, at) => {
      const { truck_plate: truck = '', expense_date: day = '', total_amount: amount = 0 } = fill;
      return {
        line: own + at + 1,
        words: `${fill.description ?? ''} ${fill.expense_type_hint ?? ''}`,
        amount,
        truck,
        day,
      };
    }),
  ];
  const command = commandForLine(words, lines, (rest) => orderIn(rest));
  const [, line, order = ''] = /^mstari (\d+) (.+)$/.exec(command ?? '') ?? [];
  const place = Number(line) - own - 1;
  const fill = next[place];
  if (!fill) return null;
  const name = [fill.truck_plate, fill.expense_date].filter(Boolean).join(' · ');
  if (order === 'ruka') return { next: next.toSpliced(place, 1), message: `✓ ${name} imetolewa kwenye orodha.` };
  const total = Number(/^jumla ([\d,.]+)$/.exec(order)?.[1]?.replaceAll(',', ''));
  if (total) {
    const { quantity = 1 } = fill;
    const changed = { ...fill, total_amount: total, unit_price: Math.round((total / quantity) * 100) / 100 };
    return {
      next: next.with(place, changed),
      message: `✓ ${fill.description ?? name}: ${total.toLocaleString('en-US')}.`,
    };
  }
  const litres = Number(/^(?:lita|idadi) ([\d.]+)$/.exec(order)?.[1]);
  if (!litres) return null;
  return { next: next.with(place, withLitres(fill, litres)), message: `✓ ${name}: lita ${litres}.` };
}
