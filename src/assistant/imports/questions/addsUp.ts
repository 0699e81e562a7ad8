/*
 * Answers whether the lines of an open file come to the total it states, in up to two lines of
 * Swahili. The wording is tested first, and null leaves the message to others. Then the stated
 * totals are compared with what was read, and the credits, if any money was received, are set
 * against what was spent.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { receiptsIn } from '@/assistant/imports/suppliers/supplierReceipts';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { SAYS_RETURNED } from '@/records/documents/expenseFileRow';

/** "Does her total add up?", "hesabu yake iko sawa?", "amejumlisha vizuri?" */
const ADDS_UP = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:adds?|added) (?:it |them )?(?:up|right|correctly)|\p{L}*jumlish\p{L}+ (?:vizuri|sawa|sahihi)|
      (?:totals?|sums?|figures|maths?|arithmetic|jumla|hesabu)(?!\p{L})[^,;.\d]*
      (?<!\p{L})(?:right|correct|ok(?:ay)?|tall(?:y|ies)|sawa|sahihi|(?:i|zi)na(?:lingana|fikia)|(?:i|zi)ko sawa)|
      (?:right|correct|sahihi) (?:totals?|sums?|jumla)
    )(?!\p{L})
  `,
  'iu',
);
/**
 * Words that turn the question to the books or a balance, which the file's own sums can't answer.
 */
const OF_BOOKS = /(?<!\p{L})(?:books?|system|ours?|vitabu\p{L}*|mfumo|[yzwv]y?etu|kwetu|balance|salio|deni)(?!\p{L})/iu;
/**
 * A question mark anywhere, or an opening word that asks; "jumla iko sawa, post zote" has neither
 * and is no question.
 */
const ASKS = /\?|^\W*(?:je|do|does|did|is|are|has|have)(?!\p{L})/iu;

const sumOf = (amounts: readonly number[]) => amounts.reduce((sum, amount) => sum + amount, 0);

/** What somebody was given, spent and brought back. */
function tellFloat(credits: readonly string[], spent: number): string {
  const receipts = receiptsIn(credits);
  // The order of [true, false] gives what came back first, then what was received; each receipt
  // counts in just one of the two.
  const [back, got] = [true, false].map((isBack) =>
    sumOf(receipts.flatMap(({ text, amount }) => (SAYS_RETURNED.test(text) === isBack ? amount : []))),
  ) as [number, number];
  if (got === 0) return '';
  // With 900,000 received, 840,000 spent and 50,000 returned, 10,000 is left. Below zero, more was
  // spent and returned than received, and the sign is turned for the text.
  const left = got - spent - back;
  const rest =
    left === 0
      ? 'hesabu inafunga'
      : left > 0
        ? `⚠ ${formatMoneyWhole(left)} bado haijarudi`
        : `⚠ imezidi kwa ${formatMoneyWhole(-left)}`;
  const returned = back > 0 ? `, iliyorudishwa ${formatMoneyWhole(back)}` : '';
  return `Iliyopokelewa ${formatMoneyWhole(got)}, iliyotumika ${formatMoneyWhole(spent)}${returned}: ${rest}.`;
}

/** Do the lines of a list come to its own total, and what was spent to what had been given for it? Null where nobody asks. */
export function tellWhetherAddsUp(words: string, { rows, credits = [], totals = [] }: ExpenseImportSession) {
  const isAsked = ADDS_UP.test(words) && (ASKS.test(words) || hasQuestionWord(words)) && !OF_BOOKS.test(words);
  // A message with any digit in it is left alone, whatever else it asks.
  if (!isAsked || /\d/.test(words)) return null;
  // Differences below 1 pass as rounding.
  const wrong = totals.find(({ stated, read }) => Math.abs(stated - read) >= 1);
  const areShillings = rows.every(({ file }) => !file.currency);
  // Without a stated total the lines are summed here as shillings, so one line in another currency
  // rules out an answer.
  if (totals.length === 0 && !areShillings) return null;
  const read = totals[0]?.read ?? sumOf(rows.map(({ file }) => file.total));
  const lines = `mistari ${rows.length}, ${formatMoneyWhole(read)}`;
  const answer = wrong
    ? `Hapana: faili inasema jumla ${formatMoneyWhole(wrong.stated)}, mistari yake ni ${formatMoneyWhole(wrong.read)}.`
    : totals.length > 0
      ? `Ndiyo, jumla yake ni sahihi: ${lines}.`
      : `Faili haina jumla yake: ${lines}.`;
  // The second line is empty where nothing was received, and is then left out.
  return [answer, tellFloat(credits, read)].filter(Boolean).join('\n');
}
