import type { JsonRecord } from '@/core/json/jsonRecord';

import { readCountWord } from '@/core/money/numberWords';
import { collapseWhitespace, phrasePattern } from '../language/phrases';
import { canChangeMeaning } from '../reading/findUnexplainedWords';
import { readMentionedAmounts } from '../reading/mentionedAmounts';
import { readNote } from '../reading/readNote';
import { isOnlyAmount } from '../reading/readReplyAmount';
import { POLITE_WORDS } from '../reading/readYesOrNo';
import { readCorrection } from './corrections';

const BEFORE =
  'karibu, kama, takriban, about, around, roughly, hapo, pia, na, kiasi, amount, iwe, ni, weka, lipa, tuma, toa, hamisha, pay, send, make it, just, only, by, kwa, na, but, ila, lakini, ' +
  'kumbe, samahani, sorry, actually, wamelipa, amelipa, wameleta, ameleta, wametoa, ametoa, wametuma, ametuma, they paid, he paid, paid, they sent';
const BEHIND = `yake, yao, hiyo, ya hiyo, ya hicho, ya kiasi, kiasi, hicho, of it, of that, of this, it, that, the amount, only, kwanza, first, is enough, inatosha, zinatosha, ${POLITE_WORDS}`;

const whole = (said: string) =>
  new RegExp(`^(?:${phrasePattern(BEFORE)}\\s+)*${said}(?:[\\s,]+${phrasePattern(BEHIND)})*[\\s.!]*$`, 'i');

/** Words that change the amount in the summary, with the factor. */
const SHARES: readonly (readonly [said: RegExp, share: number])[] = [
  [whole('(?:nusu|half)'), 1 / 2],
  [whole('(?:robo|a quarter|quarter)'), 1 / 4],
  [whole('(?:robo tatu|three quarters)'), 3 / 4],
  [whole('(?:mara mbili|double|twice|maradufu)'), 2],
  [whole('(?:mara tatu|triple|three times)'), 3],
  [
    whole(
      '(?:(?:ongeza|add)\\s+(?:a\\s+)?(?:sifuri|zero)(?:\\s+moja)?|(?:sifuri|zero)(?:\\s+moja)?\\s+(?:imepungua|imesahaulika|is missing))',
    ),
    10,
  ],
  [
    whole(
      '(?:(?:ondoa|toa|remove)\\s+(?:a\\s+)?(?:sifuri|zero)(?:\\s+moja)?|(?:sifuri|zero)(?:\\s+moja)?\\s+(?:imezidi|too many))',
    ),
    1 / 10,
  ],
];

const SUM = '#';
const LESS = [
  whole(`(?:punguz\\w+|toa|ondoa|reduce|less|minus)\\s+(?:(?:by|kwa)\\s+)?${SUM}`),
  whole(`${SUM}\\s+(?:less|pungufu|kasoro)`),
];
const MORE = [
  whole(
    `(?:ongez\\w+|increase|add|plus|zidisha)\\s+(?:tena\\s+)?(?:(?:by|kwa)\\s+)?${SUM}(?:\\s+(?:juu yake|on top))?`,
  ),
  whole(`${SUM}\\s+(?:more|zaidi|nyingine|juu)`),
];
/** "Ongeza 100000" (increase 100000) may mean by or to that amount. */
const MAY_BE_WHOLE =
  /^(?:punguz\w+|toa|ondoa|reduce|ongez\w+|increase|add)\b(?!\s+(?:by|kwa|tena)\b|.*\b(?:juu yake|on top)\b)/i;

/** "Nusu tu, 2.5m" (only half, 2.5m) gives a share and an amount. If they are about the same, the amount counts. */
const isAbout = (sum: number, share: number) => Math.abs(sum - share) <= share / 5;

/**
 * The amount that was paid, if the shown amount is split into two: "bado wanadai 500k, wamelipa 3.4m" (they still owe
 * 500k, they have paid 3.4m).
 */
function partPaid(shown: number, words: string): number | null {
  const [first, second, another] = readMentionedAmounts(words);
  if (!first?.value || !second?.value || another) return null;
  // The second amount is the new total: "aliongezewa 50,000, jumla ni 300,000" (he got 50,000 more, 300,000 in total).
  if (shown + first.value === second.value) return second.value;
  if (first.value + second.value !== shown) return null;
  const [before, between, behind] = [
    words.slice(0, first.from),
    words.slice(first.to, second.from),
    words.slice(second.to),
  ].map((text) => collapseWhitespace(text.replace(/[,.!]/g, ' ')));
  // The second amount is still owed: "weka laki tisa, laki mbili zimebaki" (make it 900,000, 200,000 are left).
  if (IS_OWED.test(behind ?? '')) return first.value;
  const isReason = [before, between].every((text = '') => text.split(' ').length <= 3) && !behind;
  if (!isReason) return null;
  return IS_OWED.test(before ?? '') ? second.value : IS_OWED.test(between ?? '') ? first.value : null;
}
const IS_OWED = /dai|\b(?:owe|less|bado|kept)\b|\p{L}*(?:kat|baki|punguz)\p{L}*/iu;

/**
 * The amounts that "nusu yake" (half of it) or "50000 less" may mean, based on the shown amount. Empty for other
 * replies.
 */
function sharesOf(shown: number, reply: string): readonly number[] {
  const words = reply.trim();
  const share = SHARES.find(([said]) => said.test(words))?.[1];
  const [sum, another] = readMentionedAmounts(words);
  const value = sum?.value ?? 0;
  const besideSum = sum && !another ? `${words.slice(0, sum.from)} ${words.slice(sum.to)}`.replace(/[\s,]+/g, ' ') : '';
  const isTwice = SHARES.some(([said, part]) => said.test(besideSum.trim()) && isAbout(value, shown * part));
  if (isTwice) return [value];
  const paid = partPaid(shown, words);
  if (paid) return [paid];
  // The purpose in "ongeza 5k ya usafiri" (add 5k for transport) is no part of the sum.
  const behind = words.slice(sum?.to).replace(/^\s+(?:[yz]a|for)\s+\p{L}[\p{L}\s]*$/iu, '');
  const pattern = sum && !another ? `${words.slice(0, sum.from)}${SUM}${behind}` : '';
  const sign = LESS.some((said) => said.test(pattern)) ? -1 : MORE.some((said) => said.test(pattern)) ? 1 : 0;
  const meant = share
    ? [shown * share]
    : sign && value
      ? [shown + sign * value, ...(MAY_BE_WHOLE.test(words) ? [value] : [])]
      : [];
  return meant.filter((amount) => amount > 0);
}

/** The amount that the user sees. For an invoice in dollars, that's `amountUsd`, not `amount`. */
function shownIn({
  amount,
  amountUsd,
  currency,
}: JsonRecord): { readonly value: number; readonly unit: string } | null {
  const inDollars = Boolean(amountUsd) || currency === 'USD';
  const value = Number(amountUsd) || amount;
  return typeof value === 'number' ? { value, unit: inDollars ? ' USD' : '' } : null;
}

/** The new amounts that a reply such as "nusu yake" (half of it) may mean. */
export function readShareAmounts(reply: string, draft: JsonRecord): readonly string[] {
  const shown = shownIn(draft);
  return shown ? sharesOf(shown.value, reply).map((each) => `kiasi ${each}${shown.unit}`) : [];
}

/** Replaces a share by its amount: "nusu nmb" (half, NMB) becomes "kiasi 250000 nmb". */
export function replaceShareByAmount(draft: JsonRecord, reply: string): string | null {
  const shown = shownIn(draft);
  if (!shown || readMentionedAmounts(reply).length > 0 || readNote(reply).note !== null) return null;
  const words = reply.trim().split(/\s+/);
  // The longest share comes first: "robo tatu" is three quarters, "robo" only one.
  for (let size = words.length; size > 0; size -= 1) {
    const ways = [
      [words.slice(0, size), words.slice(size)],
      [words.slice(-size), words.slice(0, -size)],
    ].map((way) => way.map((part) => part.join(' ')));
    for (const [share = '', rest = ''] of ways) {
      const [amount] = readShareAmounts(share, draft);
      if (amount && !canChangeMeaning(rest)) return `${amount} ${rest}`.trim();
    }
  }
  return null;
}

const PART = /\b(?:(?:robo tatu|nusu|robo|half|a quarter|quarter|three quarters)\b(?:\s+(?:ya|of)\b)?)/i;

/** Separates the share from an order such as "lipa nusu ya HL-0382 kutoka NMB" (pay half of HL-0382 from NMB). */
export function splitShareFromCommand(words: string): { readonly share: string; readonly order: string } | null {
  const found = readMentionedAmounts(words).length > 0 ? null : PART.exec(words);
  return (
    found && { share: found[0].replace(/\s+(?:ya|of)$/i, ''), order: collapseWhitespace(words.replace(found[0], ' ')) }
  );
}

/** Does the reply change the amount by a share or a sum, whatever that amount is? */
export function mentionsAmountShare(reply: string): boolean {
  return sharesOf(Number.MAX_SAFE_INTEGER / 4, reply).length > 0;
}

/** A number with at most some filler words: "fanya 275" (make it 275), "punguza iwe 1.5" (reduce it to 1.5). */
const ONLY_NUMBER =
  /^(?:(?:oh|ah|aah?|sorry|samahani|hapana|no|just|only|actually|kumbe|hmm+|ilikuwa|ilikua|it was|make that|iwe|ni|fanya|ifanye|weka|make it|let'?s say|tuseme|lipa|punguza|hadi|to|sasa|basi|wape|mpe|(?:wa|mw?)ongez(?:e|ee|ea)|give (?:them|him|her))[\s,]+)*(\d{1,3}(?:\.\d{1,2})?)(?:\s+(?:tu|only|yote|zote|please|tafadhali|(?:i|zi)(?:na|ta)?tosha|is enough|will do|will be enough)(?:\s+(?:kwa sasa|for now))?)?[\s.]*$/i;

const TAKES_ONLY = /^(?:basi\s+|sawa\s+|ok\s+)*(?:toa|take|withdraw)\s+(.+?)\s+(?:tu|only|pekee)\W*$/i;

/** "Toa 400k tu" (withdraw only 400k) gives the new amount, and doesn't subtract 400k. */
export function readExactAmount(words: string): string | null {
  const amount = TAKES_ONLY.exec(words.trim())?.[1] ?? '';
  return isOnlyAmount(amount) ? `kiasi ${amount}` : null;
}

/** A number in words: "weka mbili na nusu" (make it two and a half). */
const NUMBER_IN_WORDS =
  /^(?:(?:no|hapana|just|only|actually|kumbe|iwe|ni|fanya|ifanye|weka|make it|lipa|punguza|hadi|to)[\s,]+)*(\p{L}+)(\s+(?:na|and a)\s+(?:nusu|half))?(?:\s+(?:is enough|inatosha|zinatosha|tu|only))?(?:,\s+(?:they|he|she|we|wana|wame|ana|ame|maana)[^\d]*)?[\s.]*$/iu;

function inWords(reply: string): string {
  const [, word = '', half] = NUMBER_IN_WORDS.exec(reply) ?? [];
  const count = readCountWord(word);
  if (!count) return '';
  return half || count < 10 ? `${count}.${half ? 5 : 0}` : String(count);
}

/** "Sio 3900000 ni 3700000" (not 3900000 but 3700000) corrects the amount, even while we ask for something else. */
export function readCorrectedAmount({ amount }: JsonRecord, words: string): string | null {
  const { denied, meant } = readCorrection(words.trim());
  const unit = [1, 1000].find((each) => Number(denied) * each === amount);
  const [, figure] = /^(?:kiasi\s+)?(?:ni\s+)?(\d+)$/i.exec(meant) ?? [];
  return unit && figure ? `kiasi ${Number(figure) * unit}` : null;
}
const isNear = (shown: number, thousands: number) => thousands * 1000 <= 3 * shown && 3 * thousands * 1000 >= shown;

/**
 * Short numbers depend on the amount in the draft. After 500,000, "450" means 450,000. After two million, "1.5" means
 * 1.5 million.
 */
export function completeShortAmount(shown: JsonRecord, reply: string): string | null {
  const typed = ONLY_NUMBER.exec(reply.trim())?.[1] ?? inWords(reply.trim());
  const inShillings = !shown.amountUsd && shown.currency !== 'USD' && typeof shown.amount === 'number';
  if (!typed || !inShillings) return null;
  const [amount, number] = [Number(shown.amount), Number(typed)];
  // After three million, "no, let's say 2" means two million.
  const isSaidAnew =
    typed !== reply.trim() && ((amount >= 1e6 && amount < 1e7 && number < 10) || (amount >= 1e7 && number < 100));
  if (typed.includes('.') || isSaidAnew)
    return amount >= 1e6 && number < 100 ? `kiasi ${Math.round(number * 1e6)}` : null;
  // After 85,000, "themanini" (eighty) means 80,000.
  return number >= 10 && (amount >= MANY || (amount >= MANY / 10 && isNear(amount, number)))
    ? String(number * 1000)
    : null;
}

const [MANY, FEW] = [100_000, 1000];
const IS_LABELLED = /\b(?:kiasi|amount|tzs|tsh|shilingi|usd|dola|dollars?)\b|\$/i;

/** After 500,000, "450" may mean 450,000 or 450. Returns all amounts that are possible. */
export function findPossibleAmounts(shown: unknown, amount: unknown, reply: string): readonly number[] {
  const isShort = typeof shown === 'number' && typeof amount === 'number' && shown >= MANY && amount < FEW;
  if (!isShort || IS_LABELLED.test(reply)) return [];
  // After 300,000, "make that 350" can only mean 350,000.
  return isNear(shown, amount) ? [amount * 1000] : [amount * 1000, amount];
}
