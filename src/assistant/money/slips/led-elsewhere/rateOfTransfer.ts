import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isDollarRate } from '@/assistant/lists/lastRate';
import { tellNoPayments } from '@/assistant/money/slips/on-papers/noPayment';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { paragraphs } from '@/assistant/money/talk/moneyTexts';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { figurePlacesIn } from '@/assistant/uploads/told/figurePlaces';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';

/** "Rate ni …", "tulichenji kwa …", "per usd", "tumepokea …" */
const OF_CHANGE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      dola|dollars?|usd|rates?|kursi?|kiwango|exchanged?|convert\p{L}*|changed?|\p{L}*chenj\p{L}*|
      \p{L}*badili\p{L}*|\p{L}*(?:me|li)(?:pata|pokea|ingia)|got|received|came
    )(?!\p{L})|\$
  `,
  'iu',
);
/** "Kwa 2580" */
const ONLY_FIGURE = /^\W*(?:(?:kwa|at|ni|ilikuwa|it was)\s+)?[\d.,]+\W*$/i;

/** What a dollar was worth: said as such, or by what all of them came to. */
function rateIn(words: string, dollars: number): number | null {
  if (!OF_CHANGE.test(words) && !ONLY_FIGURE.test(words)) return null;
  const figures = figurePlacesIn(withoutDenied(words)).flatMap(({ value }) =>
    value === 1 || value === dollars ? [] : [value],
  );
  const [rate, another] = new Set(figures.map((figure) => (isDollarRate(figure) ? figure : figure / dollars)));
  return rate && isDollarRate(rate) && another === undefined ? rate : null;
}

/** "Kwa TZS 2,600 kwa dola, USD 5,000 ni TZS 13,000,000", where the words beside dollars say at how much they were changed */
export function changedAt([slip, another]: readonly SlipBatchItem[], words: string): string {
  const { amount = 0, currency } = slip?.hints ?? {};
  const isChanged = !another && currency === 'USD' && amount > 0 && !hasQuestionWord(words);
  const rate = isChanged ? rateIn(words, amount) : null;
  if (!rate) return '';
  const sums = [formatMoneyWithCents(amount, 'USD'), formatMoneyWithCents(Math.round(amount * rate), 'TZS')];
  return `Kwa ${formatMoneyWithCents(rate, 'TZS')} kwa dola, ${sums.join(' ni ')}.`;
}

/**
 * "Rate ni 2,580", below dollars that were changed between the company's own accounts: the transfer has a module of its own, and
 * its user hears what came in, to write it down there.
 */
export function tellChangedAt({ items }: SlipBatchDraft, turn: Turn): AssistantTurnResult | null {
  const isBetweenOwn = items.every(({ from, into }) => from && into);
  const changed = isBetweenOwn ? changedAt(items, turn.words) : '';
  if (!changed) return null;
  const { message, suggestions } = tellNoPayments(items, turn);
  return { message: paragraphs(message, changed), suggestions, session: turn.session };
}
