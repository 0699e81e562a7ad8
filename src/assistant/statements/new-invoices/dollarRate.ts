import { isToday } from '@/assistant/answers/reading/days';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { isDollarRate, lastRate } from '@/assistant/lists/lastRate';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import type { Meaning } from '@/assistant/requests/meanings';
import { type ReadRequest, readRequest } from '@/assistant/requests/readRequest';
import { saysOnly } from '@/assistant/requests/settled/settling';
import { type CustomerStatementDraft, numbersThatAre } from '@/assistant/statements/statementDraft';
import { isAnythingOpen } from '@/assistant/turn/draftSlots';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { formatMoneyWhole, formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { problemsOfMissing } from './missingInvoices';

const RATE =
  /^\W*(?:(?:kurs|kursi|rate|exchange(?: rate)?|kiwango|tumia|dola(?: moja)?|usd|1 usd|ni|ya|kwa|at|ilikuwa|was|shilingi|sh|tzs?)\W+)*([\d,]+(?:\.\d+)?)(?:\s*(?:tzs|tsh|shilingi|\/=))?\W*$/i;
/** "Kurs 2,650", "dola moja ni 2600": what a dollar is worth. */
export function readRate(words: string): number | null {
  const rate = Number(RATE.exec(words.trim())?.[1]?.replaceAll(',', ''));
  return isDollarRate(rate) ? rate : null;
}

const NAMED_RATE = /\b(?:rate|kursi?|kiwango)\b\W*(?:(?:ya|ni|iwe|ilikuwa|is|was|of)\W+)?(?:tzs?\W+)?\d[\d,.]*/i;
/** "Za dola weka kwa rate ya 2,600": the rate by its name, and what is said besides. */
export function namedRate(words: string): { readonly rate: number; readonly besides: string } | null {
  const [named = ''] = NAMED_RATE.exec(words) ?? [];
  const rate = readRate(named);
  return rate ? { rate, besides: words.replace(named, ' ') } : null;
}

const ASKS_RATE = new RegExp(
  wrapped`
    ^(?:(?:leo|sasa|na|je|and|so)\W+)*(?:(?:what'?s|what is)\s+(?:the\s+)?)?
    (?:(?:kiwango|bei|rate|kursi?|exchange rate)\s+(?:cha|ya|of|for)\s+(?:the\s+|a\s+)?)?(?:1\s+)?
    (?:dola|dollar|usd)(?:\s+(?:moja|1|rate|exchange rate))?(?:\s+(?:leo|sasa|today|now))?(?:\s+(?:ni|is|iko))?
    (?:\s+(?:shilingi|tzs|tsh|sh))?(?:\s+(?:ngapi|kiasi gani|bei gani|how much))?
    (?:\s+(?:leo|sasa|today|now|(?:kwa\s+|at\s+(?:the\s+)?)?(?:benki?|bank)))*\W*$
  `,
  'i',
);

/** "What's 6800 usd?", "dola 6,800 ni shilingi ngapi?" */
const ASKS_WORTH = new RegExp(
  wrapped`
    (?:^|[,.;]\s*)\W*(?:(?:na|je|and|so|ok)\W+)*(?:
      (?:what(?:['’]?s|\s+is)|how much is)\s+(?:usd\s+|\$\s*)?([\d,]+)\s*(?:usd|dollars?)?(?:\s+in\s+(?:tzs|shillings?))?|
      (?:dola|usd|\$)\s*([\d,]+)\s+ni\s+(?:(?:sawa na\s+)?(?:shilingi|sh|tzs)\s+)?\w*ngapi
    )\W*$
  `,
  'i',
);
const NAMES_DOLLARS = /\b(?:usd|dola|dollars?)\b|\$/i;

/** "Dola leo inauzwa sh ngapi benki?", "dollar bei gani kwa BOT": what it costs elsewhere today, no record has. */
const ASKS_PRICE =
  /\b(?:dola|dollars?|usd)\b(?:\s+\w+){0,2}\s+(?:bei|\w*na(?:uzwa|nunuliwa)|price|selling|trading)\b|\b(?:bei|price) (?:ya|of) (?:the )?(?:dola|dollars?|usd)\b/i;
const OF_RATE: readonly Meaning[] = [
  ...(['exchanged', 'invoices', 'expenses', 'banks', 'which', 'count', 'amount', 'that'] as const),
];
/** But "tulibadilisha leo kwa rate gani?" is about what was exchanged. */
const NAMES_RATE = /^(?!.*(?<!\p{L})tu(?:li|me)).*(?<!\p{L})(?:rate|kursi?|kiwango)(?!\p{L})/isu;

/** "Kwenye invoices zetu tunatumia rate gani?", "exchange rate ya leo?" */
function asksRate({ words, says, names, plates, numbers, periods }: ReadRequest): boolean {
  const isOfAll = names.length + plates.length + numbers.length === 0 && periods.every(isToday);
  const isOfNow = says.has('invoices') || periods.length > 0 || says.has('banks');
  return isOfAll && isOfNow && says.has('exchanged') && NAMES_RATE.test(words) && saysOnly(says, OF_RATE);
}

const ONLY_DOLLARS = /^\W*(?:(?:na|je|and|so)\W+)*(?:dola|dollars?|usd)(?:\s+\w*ngapi)?\W*$/i;

/** "Leo dola ni shilingi ngapi?": as the books had it last. */
export async function tellRate({ words, session, options }: Turn): Promise<AssistantTurnResult | null> {
  // "Dola?" below what a customer owes asks for that part of it.
  const isOfAnswer = ONLY_DOLLARS.test(words) && session.conversationMemory.lastAsked !== undefined;
  const read = readRequest(words);
  const isOfRate = ASKS_RATE.test(words) || ASKS_PRICE.test(words) || asksRate(read);
  // "Usd rate today" names none.
  const isWanted = hasQuestionWord(words) || (NAMES_RATE.test(words) && !/\d/.test(words) && !isAnythingOpen(session));
  const isAsked = isOfRate && isWanted && !isOfAnswer;
  const [, english, swahili] = (NAMES_DOLLARS.test(words) && ASKS_WORTH.exec(words)) || [];
  const dollars = Number((english ?? swahili)?.replaceAll(',', '') ?? 0);
  const rate = isAsked || dollars > 0 ? await lastRate(options.token ?? '') : 0;
  if (dollars > 0 && rate > 0) {
    const worth = `${formatMoneyWhole(dollars, 'USD')} ni kama ${formatMoneyWhole(dollars * rate)}`;
    return { message: `${worth}: dola moja ni ${formatMoneyWhole(rate)} kwa invoice ya mwisho.`, session };
  }
  const ofToday = ASKS_PRICE.test(words) || read.says.has('banks') ? 'Bei ya leo ya benki haiko kwenye mfumo. ' : '';
  const message = `${ofToday}Dola moja ni TZS ${formatWithCents(rate)}, kwa invoice ya mwisho ya dola kwenye mfumo.`;
  return rate > 0 ? { message, session } : null;
}

/** What a dollar is worth, as the reply to the question for it says. */
export function rateIn(words: string, { askedRate }: CustomerStatementDraft): number | null {
  if (askedRate === undefined) return null;
  if (askedRate > 0 && (readAnswer(words) === 'yes' || saysPutIn(words))) return askedRate;
  return readRate(words);
}

async function unrated(token: string, draft: CustomerStatementDraft): Promise<readonly number[]> {
  const problems = await problemsOfMissing(token, draft);
  const missing = numbersThatAre(draft, 'not_posted').filter((number) => !problems.has(number));
  return draft.lines.flatMap(({ invoiceNumber, amount, amountUsd, parts }) =>
    amountUsd && !amount && !parts && missing.includes(invoiceNumber) ? amountUsd : [],
  );
}

/** The books hold an invoice in dollars in shillings, too: one question for the rate, for all that the list has. */
export async function askForRate(token: string, draft: CustomerStatementDraft) {
  const amounts = await unrated(token, draft);
  if (amounts.length === 0) return null;
  const askedRate = await lastRate(token);
  const sum = formatMoneyWhole(
    amounts.reduce((all, amount) => all + amount, 0),
    'USD',
  );
  const last =
    askedRate > 0
      ? ` Ya mwisho kwenye mfumo ni ${formatWithCents(askedRate)}: jibu **ndio** kuitumia, au andika nyingine.`
      : '';
  const message = `Invoice ${amounts.length} ni za dola (${sum}), na mfumo unahitaji pia shilingi. Dola moja ni shilingi ngapi?${last}`;
  return { message, draft: { ...draft, askedRate } };
}

export function withRate({ askedRate: _, ...draft }: CustomerStatementDraft, rate: number): CustomerStatementDraft {
  const lines = draft.lines.map((line) =>
    line.amountUsd && !line.amount ? { ...line, amount: Math.round(line.amountUsd * rate) } : line,
  );
  return { ...draft, lines };
}
