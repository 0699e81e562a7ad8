import { wrapped } from '@/core/text/wrapped';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

const MARKED = wrapped`
  (?<!\p{L})(?:
    \p{L}*zungushi\p{L}*|\p{L}*(?:wek|pig|chor)\p{L}*\s+(?:alama|tiki|duara|mstari)|
    circled|ringed|ticked|highlighted|underlined
  )(?!\p{L})
`;
/** "Hiyo niliyozungushia tu", "niliyoweka tiki", "only the circled one" */
const IS_MARKED = new RegExp(MARKED, 'iu');
/** With what stands around it: "the one I circled in red is" */
const MARKED_ONE = new RegExp(
  wrapped`
    (?:(?:hiyo|hii|ile|that|the|only|one|i|we|iliyo)\s+)*${MARKED}
    (?:\s+(?:kwa|rangi|ya|nyekundu|in|with|red|a|pen|peni|kalamu|one|tu|only|pekee)(?!\p{L}))*
    \W*(?:(?:ni|is|was)\s+)?
  `,
  'giu',
);
/** What else is said of it */
export const withoutMark = (words: string) => words.replace(MARKED_ONE, '').trim();

/** They stand beside any payment. */
const SAY_NOTHING =
  /^(?:truck|lori|gari|cash|petty|money|pesa|hela|from|kutoka|with|payment|malipo|lipa|transfer|services?|company|limited|gharama)$/;
export const tellingWords = (text: string) =>
  (text.toLowerCase().match(/\p{L}{4,}/gu) ?? []).filter((word) => !SAY_NOTHING.test(word));

/** Of several, the only one for which most speaks */
export function clearestOf<Line>(lines: readonly Line[], signsOf: (line: Line) => number): Line | undefined {
  const most = Math.max(...lines.map(signsOf));
  const [clearest, another] = most > 0 ? lines.filter((line) => signsOf(line) === most) : [];
  return another ? undefined : clearest;
}

/** "Escort ya T 810 DVD", beside a list with one payment to an escort */
function paymentNamed(rows: readonly ExpenseFileRow[], words: string): ExpenseFileRow | undefined {
  const said = tellingWords(words);
  const listed = rows.every(({ doubt }) => doubt === 'one of several') ? rows : [];
  return clearestOf(
    listed,
    ({ description }) => tellingWords(description).filter((word) => said.includes(word)).length,
  );
}

/** What was crossed out may be left out as well. */
const LEAVES_OUT =
  /(?<!\p{L})(?:usi\p{L}+|acha|ruka|isipokuwa|kasoro|bila|si|not|except|skip|leave|without)(?!\p{L})/iu;

/** "…, nyingine achana nazo", "… and leave the others" */
const LEAVES_OTHERS = new RegExp(
  wrapped`
    (?:^|[,.;]\s+|\s+(?:na|and|but|ila|lakini)\s+)(?:
      (?:hizo\s+|the\s+)?(?:(?:z|ny)ingine(?:zo)?|zilizobaki|others?|rest)(?!\p{L})[^,.;]*?
      (?<!\p{L})(?:achana|acha|ruka|usi\p{L}+|leave|skip|ignore|forget)|
      (?:achana\s+na|acha|ruka|leave|skip|ignore|forget)\s+(?:hizo\s+|the\s+)?(?:(?:z|ny)ingine|others?|rest)
    )(?!\p{L})[^,.;]*
  `,
  'iu',
);
/** Where one of several was meant, the others are gone already. */
export const withoutOthersLeft = (words: string) => words.replace(LEAVES_OTHERS, '').trim();

const MARK_UNSEEN =
  '⚠️ Kwenye picha kuna malipo zaidi ya moja, na alama ya kalamu siioni. Andika kiasi cha uliyoweka alama.';

/**
 * No reader sees what a pen has circled: of several payments on a picture, its user tells whom that one went to, or what it
 * came to. A circle makes its amount unreadable, so where that is one alone, it is the one.
 */
export function onlyMarked(rows: readonly ExpenseFileRow[], words: string): readonly ExpenseFileRow[] {
  if (rows.length < 2 || LEAVES_OUT.test(withoutOthersLeft(words))) return rows;
  const named = paymentNamed(rows, words);
  if (named) return [{ ...named, doubt: undefined }];
  if (!IS_MARKED.test(words)) return rows;
  const [unread, another] = rows.filter(({ total }) => total === 0);
  if (unread && !another) return [unread];
  const [expenseDate = '', otherDay] = new Set(rows.map((row) => row.expenseDate));
  return [
    {
      ...{ rowIndex: 0, expenseDate, description: 'Receipt', expenseTypeName: 'Expense' },
      ...{ qty: 1, unitPrice: 0, total: 0, doubt: 'amount', amounts: [] },
      ...{ routeHint: '', truckHint: '', supplierName: '' },
      ...(otherDay && { isUndated: true as const }),
    },
  ];
}

export function tellMarked(read: readonly ExpenseFileRow[], [only, another]: readonly ExpenseFileRow[]): string {
  return read.length > 1 && !another && only?.doubt === 'amount' ? MARK_UNSEEN : '';
}
