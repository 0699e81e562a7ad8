import type { MoneyKind } from '@/assistant/money/moneyKind';
import { fundsOf } from '@/assistant/money/talk/doubts';
import { leftOver } from '@/assistant/reading/words-left/wordAccount';
import { readOpening } from '@/assistant/reading/yes-no/readAnswer';
import type { Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';

const WILL_BE_LEFT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:i|zi|ya|li|ki|tu|wa|a)ta(?:baki|salia)\p{L}*|
      (?:will|would|['’]ll)\s+(?:\p{L}+\s+){0,2}?(?:be left|remain|have left|still owe)|
      (?:left|remains?)\s+(?:after|then)
    )(?!\p{L})
  `,
  'iu',
);
export const asksWhatWillBeLeft = (words: string) => WILL_BE_LEFT.test(words);
const ASKED =
  'afterwards, afterward, baadaye, at, in, with, kwa, kwao, pale, kwenye, our, letu, now, sasa, from, the, ' +
  'itabaki, itabakiwa, zitabaki, yatabaki, litabaki, kitabaki, tutabaki, tutabakiwa, itasalia, baada, hii, hiyo, hapo, humo, hapa, hapohapo, ' +
  'ngapi, kiasi, gani, shilingi, sh, tsh, je, deni, lake, salio, balance, invoice, akaunti, account, bado, then, there, here, ' +
  'will, would, be, left, remain, have, we, they, he, it, that, this, after, how, much, what, s, ll, still, owe, owed, open, on, one';

/** "Hiyo ni ya lini?", "invoice hiyo ni ya nani?", "si tulishalipa hii?", but no "malipo ni ya lini?" */
const ASKS_WHOSE = new RegExp(
  wrapped`
    ^(?!.*(?:malipo|payment)).*(?<!\p{L})(?:
      lini|when|nani|who|whose|(?:tarehe|siku|mwezi|mteja|supplier)\s+(?:gani|ipi|ngapi)|
      (?:what|which)\s+(?:date|day|month|customer|supplier)|how old
    )(?!\p{L})
  `,
  'iu',
);
const ASKS_IF_OWED = new RegExp(
  wrapped`
    ^(?=.*(?:\?|(?<!\p{L})(?:uhakika|sure|kama|if|whether)(?!\p{L}))).*(?<!\p{L})(?:
      ha(?:i|li)ja(?:sha)?lipwa|(?:i|li)(?:me|li)(?:sha)?lipwa|(?:i|li)nadaiwa|tu(?:me|li)(?:sha)?(?:i|li)?lipa|
      (?:un)?paid|owed|open
    )(?!\p{L})
  `,
  'iu',
);
/** "How much was the whole invoice?", but not "invoice ngapi?", which counts them */
const ASKS_WHOLE = new RegExp(
  wrapped`
    ^(?!.*(?:invoice|ankara|bill|bili)\s+ngapi)
    (?=.*(?<!\p{L})(?:how much|ngapi|kiasi gani|what\s.*(?:total|amount|value))(?!\p{L})).*(?<!\p{L})
    (?:invoice|ankara|bill|bili|[a-z]{1,6}-\d{3,})(?!\p{L})
  `,
  'iu',
);
export const asksOfPaid = (words: string) =>
  [ASKS_WHOSE, ASKS_IF_OWED].some((asks) => asks.test(words)) || (ASKS_WHOLE.test(words) && !asksWhatWillBeLeft(words));
const ASKED_WHOSE =
  'na, je, lini, when, nani, who, whose, tarehe, siku, mwezi, mteja, supplier, gani, ipi, ngapi, what, which, date, dated, day, month, customer, how, old, hiyo, hii, hilo, ilikuwa, ilitoka, ilitolewa, invoice, ankara, gharama, deni, bili, cost, bill, expense, one, from, s, ' +
  'sina, hatuna, uhakika, sure, not, i, m, am, kama, if, whether, it, has, been, still, already, yet, kweli, really, bado, tayari, ' +
  'the, of, that, much, dola, dollars, usd, shilingi, tzs, was, is, ni, whole, full, entire, total, amount, value, altogether, jumla, kiasi, nzima, yote, yake, yenyewe, ' +
  'haijalipwa, haijashalipwa, halijalipwa, imelipwa, imeshalipwa, ililipwa, ilishalipwa, limelipwa, limeshalipwa, inadaiwa, linadaiwa, unpaid, paid, owed, open, ' +
  'si, tulilipa, tulishalipa, tulishailipa, tumelipa, tumeshalipa, tumeshailipa, have, did, we, pay, this';
/** "Sina uhakika kama haijalipwa", but no "hold on, who owns T 476 DMU?" */
export const asksOnlyOfPaid = (words: string) =>
  asksOfPaid(words) && leftOver(readOpening(words).rest, { result: {}, vocabulary: ASKED_WHOSE }).length === 0;

/** "HARBO operations" is what the draft calls the account by its id. */
const labelOf = (draft: JsonRecord, id: string | undefined) => {
  const [field = ''] = Object.entries(draft).find(([, value]) => id && value === id) ?? [];
  return fieldText(draft[field.replace(/Id$/, 'Label')]);
};

/**
 * Of what is paid, the summary has only the payment: whose it is, and of which day, is told above it. "Itabaki ngapi?" asks
 * what the payment leaves owed, and what its money leaves where it comes from.
 */
export async function tellOfPaid<Draft extends JsonRecord>(
  kind: MoneyKind<Draft>,
  draft: Draft,
  turn: Turn,
): Promise<string> {
  if (asksOfPaid(turn.words)) {
    const paid = await kind.owed?.(draft, turn);
    const isOfIt =
      paid && leftOver(readOpening(turn.words).rest, { result: paid.name, vocabulary: ASKED_WHOSE }).length === 0;
    const owed = paid ? `bado ${formatMoneyWithCents(paid.amount, paid.currency)}` : '';
    return isOfIt ? [paid.name, ...paid.facts, owed].filter(Boolean).join(' · ') : '';
  }
  if (!asksWhatWillBeLeft(turn.words)) return '';
  const source = kind.paidFrom?.(draft) ?? {};
  const [owed, funds] = await Promise.all([kind.owed?.(draft, turn), fundsOf(source, turn.options.token ?? '')]);
  const giver = labelOf(draft, source.accountId ?? source.supplierId);
  // "Mizani itabaki na ngapi?" is about whoever gets it.
  if (leftOver(turn.words, { result: { name: owed?.name, giver }, vocabulary: ASKED }).length > 0) return '';
  const paid = (currency: string) => Number(currency === 'USD' ? (draft.amountUsd ?? draft.amount) : draft.amount);
  const rests = [owed && { of: `Deni la ${owed.name}`, ...owed }, funds && { of: `Salio la ${giver}`, ...funds }];
  return rests
    .flatMap((rest) => (rest && paid(rest.currency) <= rest.amount ? rest : []))
    .map(({ of, amount, currency }) => `${of} litabaki ${formatMoneyWithCents(amount - paid(currency), currency)}.`)
    .join('\n');
}

/** What a question asks for, and how the summaries call it. */
const FIELDS: readonly (readonly [asked: RegExp, label: RegExp])[] = [
  [WILL_BE_LEFT, / baada ya /],
  [/(?<!\p{L})(?:lini|when|tarehe|siku|date|day)(?!\p{L})/iu, /^Tarehe/],
  [
    /(?<!\p{L})(?:akaunti|account|benk\p{L}*|bank|inatoka|itatoka|kutoka|from)(?!\p{L})/iu,
    /^(?:Benk|Kutoka|Yanakatwa)/,
  ],
  [/(?<!\p{L})(?:supplier|inaenda|itaenda|kwenda|nani|who|whom)(?!\p{L})/iu, /^(?:Kwenda|Supplier|Mmiliki|Owner)/],
  [/(?<!\p{L})(?:ngapi|kiasi|jumla|how much|total)(?!\p{L})/iu, /^(?:Kiasi|Malipo|Jumla)/],
];

/** "Ni ya tarehe ngapi?": of a summary, the lines that answer it. */
export function linesAsked(question: string, summary: string): string {
  const [, label] = FIELDS.find(([asked]) => asked.test(question)) ?? [];
  const lines = summary.split('\n').map((line) => line.replace(/^[\s•]+/, ''));
  return label ? lines.filter((line) => label.test(line) && line.includes(': ')).join('\n') : '';
}
