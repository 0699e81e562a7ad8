import { literally, oneOf, tidy } from '@/assistant/language/phrases';
import { movesOrPays } from '@/assistant/money/orders/orderTests';
import { type NamedAmount, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { amountCurrencyIn, isOnlyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { turnsRound } from '@/assistant/reading/words-left/wordAccount';
import { COURTESY } from '@/assistant/reading/yes-no/readAnswer';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { countWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import { comesBesides } from './additions';

const SIGHS = 'kumbe, samahani, sorry, actually';
const BEFORE =
  'karibu, kama, takriban, zidisha, multiply by, times, about, around, roughly, hapo, pia, na, kiasi, amount, iwe, ni, weka, fanya, lipa, tuma, toa, hamisha, punguza, ipunguze, reduce, reduce it, cut it, to, pay, send, make it, just, only, by, kwa, na, but, ila, lakini, ' +
  `${SIGHS}, hiyo, tumelipa, nimelipa, wamelipa, amelipa, wameleta, ameleta, wametoa, ametoa, wametuma, ametuma, they paid, he paid, paid, they sent`;
const BEHIND = `ndo, ndio, ndiyo, hapo, hapa, kabisa, so far, mpaka sasa, has arrived, arrived, has come, came, came in, has come in, is in, imeingia, zimeingia, imefika, zimefika, ilifika, yake, yao, hiyo, ya hiyo, ya hicho, ya kiasi, kiasi, hicho, of it, of that, of this, it, that, the amount, only, kwa leo, leo, for today, today, kwanza, first, is enough, inatosha, zinatosha, ${SIGHS}, ${COURTESY}`;

const whole = (said: string) =>
  new RegExp(`^(?:${oneOf(BEFORE)}\\s+)*${said}(?:[\\s,]+${oneOf(BEHIND)})*[\\s.!]*$`, 'i');

/** What makes another amount of the one that was shown. */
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
      '(?:(?:ondoa|toa|remove)\\s+(?:a\\s+)?(?:sifuri|zero)(?:\\s+moja)?|(?:sifuri|zero)(?:\\s+moja)?\\s+(?:imezidi|zaidi|too many)|(?:one|a|an extra|umeongeza)\\s+(?:sifuri|zero)(?:\\s+(?:moja|too many|too much))?)',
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
    `(?:\\w{0,3}ongez\\w+|increase|add|plus|zidisha)\\s+(?:tena\\s+)?(?:(?:by|kwa)\\s+)?${SUM}(?:\\s+(?:juu yake|juu|on top))?`,
  ),
  whole(`${SUM}\\s+(?:more|zaidi|nyingine|juu)`),
];
/** "Ongezea hapo 250,000", "add another 200k to that": they may stand anywhere, and say no more. */
const SAYS_WHERE =
  /(?<!\p{L})(?:hapo ?hapo|hapo|humo|kidogo|another|a further|na|and|there|to (?:it|that|this|them)|kwenye (?:hiyo|hicho))(?!\p{L})[\s,]*/giu;
/** "Ongeza 100000" may mean a sum or the whole amount; beside a million, no more and no less than a sum. */
const MAY_BE_WHOLE =
  /^(?:punguz\w+|toa|ondoa|reduce|ongez\w+|increase|add)\b(?!\s+(?:by|kwa|tena)\b|.*\b(?:juu yake|on top)\b)/i;

/** Nobody raises an amount to a lower one, or cuts it down to so little. "Toa 100000" may be what is taken out. */
function mayBecome(value: number, shown: number, words: string): boolean {
  if (/^(?:ongez|increase|add)/i.test(words)) return value > shown;
  return !/^(?:punguz|reduce)/i.test(words) || value > shown / 2;
}

/** "Nusu kwanza, laki moja" and "nusu tu, 2.5m" say nearly the same twice: the sum holds. */
const isAbout = (sum: number, share: number) => Math.abs(sum - share) <= share / 5;

/** What two figures make of the one that was shown: "kiasi 2.5m, walikata elfu 200", "bado wanadai 500k, wamelipa 3.4m": two parts of what was shown, of which one is paid. */
function partPaid(shown: number, words: string): number | null {
  const amounts = readNamedAmounts(words);
  const [first, second, another] = amounts;
  // "Their bank deducted 25. Record 3,875, leave 25 open": the rest proves what is recorded.
  const recorded = amounts.find(({ from }) => RECORDS.test(words.slice(0, from)))?.value ?? 0;
  const figures = (words.match(/\d[\d,]*(?:\.\d+)?/g) ?? []).map((figure) => Number(figure.replaceAll(',', '')));
  if (recorded && [...figures, ...amounts.map(({ value }) => value)].includes(shown - recorded)) return recorded;
  // "Baraka alishalipa laki tano, weka iliyobaki"
  if (first?.value && !second && first.value < shown && REST.test(words.slice(first.to))) return shown - first.value;
  if (first?.value && !second && first.value < shown && BROUGHT_BACK.test(words)) return shown - first.value;
  if (!first?.value || !second?.value || another) return null;
  // "Aliongezewa 50,000, jumla ni 300,000"
  if (shown + first.value === second.value) return second.value;
  if (first.value + second.value !== shown) return null;
  const [before, between, behind] = [
    words.slice(0, first.from),
    words.slice(first.to, second.from),
    words.slice(second.to),
  ].map((text) => tidy(text.replace(/[,.!]/g, ' ')));
  // "Weka laki tisa, laki mbili zimebaki"
  if (IS_OWED.test(behind ?? '')) return first.value;
  const isReason = [before, between].every((text = '') => text.split(' ').length <= 3) && !behind;
  if (!isReason) return null;
  return IS_OWED.test(before ?? '') ? second.value : IS_OWED.test(between ?? '') ? first.value : null;
}
const RECORDS = /(?<!\p{L})(?:i?rekodi|i?andik[ae]|i?wek[ae]|record|book|post|put)\s+(?:only\s+)?$/iu;
/** "Dereva alirudisha elfu 12 ya chenji", "20k was returned" */
const BROUGHT_BACK =
  /(?<!\p{L})(?:(?:a|wa|ni|tu|i|zi)(?:me|li)rud(?:i|ish)\p{L}*|(?:gave|brought|came) back|returned)(?!\p{L})/iu;
const REST =
  /[,.;]\s+(?:(?:na|so|basi|kwa hiyo)\s+)?(?:\p{L}+\s+)?(?:(?:ili|zili|kili)(?:yo|zo|cho)baki|the (?:rest|remainder|balance))\W*$/iu;
const IS_OWED = /dai|\b(?:owe|less|bado|kept)\b|\p{L}*(?:kat|baki|punguz)\p{L}*/iu;

/** "Punguza laki" */
const ONE_UNIT = /(?<=^(?:punguz|ongez)\p{L}+\s+(?:kwa\s+)?)(laki|milioni)(?=[\s.!]*$)/iu;

/** "Kuna dawa pia 85,000, ziingize humo humo iwe moja", "there is 20k for taxi, add it to that" */
const PUT_INTO_IT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:u|tu)?(?:i|zi|ya|li)?(?:ingiz|wek|ongez|jumlish|changany)\p{L}*\s+(?:humo|hapo|pamoja)|iwe (?:moja|pamoja)|
      make it one|(?:put|add|include) (?:it|them|that) (?:in|there|together|(?:in)?to (?:it|this|that|the same))
    )(?!\p{L})
  `,
  'iu',
);

/** "Ongeza 20 iwe 320": both figures in the unit in which the summary's amount fits them */
const BECOMES = new RegExp(
  wrapped`
    ^(\p{L}{0,4}ongez|add|increase|plus|\p{L}{0,4}(?:punguz|ondo|to)[ae]|reduce|less|minus)\p{L}*\s+
    (?:(?:na|by|kwa|hapo|tena)\s+)*(\d[\d,]*(?:\.\d+)?)\s?(k|m)?[\s,]+(?:(?:jumla|total|na|so|to|hadi|mpaka)\s+)*
    (?:iwe|ifike|zifike|iwe ni|kuwa|make it|makes?|it is|ni|is)?\s*(\d[\d,]*(?:\.\d+)?)\s?(k|m)?\W*$
  `,
  'iu',
);
function becomesOf(shown: number, words: string): readonly number[] {
  const [, verb = '', change = '', ofChange, whole = '', ofWhole] = BECOMES.exec(words) ?? [];
  const sign = /^(?:\p{L}{0,4}ongez|add|incr|plus)/iu.test(verb) ? 1 : -1;
  const inUnit = (figures: string, unit: number) => Math.round(Number(figures.replace(/,/g, '')) * unit * 100) / 100;
  const unitsOf = (unit = '') => (unit ? [UNITS[unit.toLowerCase()] ?? 1] : [1, ...Object.values(UNITS)]);
  const sums = unitsOf(ofChange).map((unit) => shown + sign * inUnit(change, unit));
  const wholes = unitsOf(ofWhole).map((unit) => inUnit(whole, unit));
  const fitting = wholes.filter((amount) => sums.includes(amount));
  if (!change || fitting.length > 0) return fitting;
  // "Ongeza 50 iwe 450" beside 300,000: one of the two is wrong.
  const isLike = (amount: number) => amount > shown / 3 && amount < shown * 3 && amount !== shown;
  return [wholes.find(isLike), sums.findLast(isLike)].flatMap((amount) => amount ?? []);
}

const IN_SHORT = new RegExp(
  wrapped`
    ^((?:\p{L}{0,5}(?:ongez|punguz)|add|increase|reduce)\p{L}*)\s+(?:(?:by|kwa|hapo|tena|na)\s+)*(\d{1,3}(?:\.\d+)?)
    (?:\s+(?:more|less|zaidi|nyingine|tu|leo|today))?\W*$
  `,
  'iu',
);
/** "Ongeza 500" beside three millions: nobody changes an amount by less than a hundredth of it. */
function changedInShort(shown: number, words: string): readonly number[] {
  const [, verb = '', change = ''] = IN_SHORT.exec(words) ?? [];
  const sign = /punguz|reduce/iu.test(verb) ? -1 : 1;
  const sums = [1, ...Object.values(UNITS)].map((unit) => Number(change) * unit);
  return sums.flatMap((sum) => (sum >= shown / 100 && sum < shown ? Math.round((shown + sign * sum) * 100) / 100 : []));
}

/** The amounts that a reply may mean by what was shown: "nusu yake", "50000 less". None where it speaks of no such thing. */
function sharesOf(shown: number, reply: string): readonly number[] {
  const words = reply.trim().replace(ONE_UNIT, '$1 moja');
  const share = SHARES.find(([said]) => said.test(words))?.[1];
  const [sum, another] = readNamedAmounts(words);
  const value = sum?.value ?? 0;
  const besideSum = sum && !another ? `${words.slice(0, sum.from)} ${words.slice(sum.to)}`.replace(/[\s,]+/g, ' ') : '';
  const isTwice = SHARES.some(([said, part]) => said.test(besideSum.trim()) && isAbout(value, shown * part));
  if (isTwice) return [value];
  if (sum && !another && value && PUT_INTO_IT.test(words)) return [shown + value];
  const become = becomesOf(shown, words);
  if (become.length > 0) return become;
  const short = changedInShort(shown, words);
  if (short.length > 0) return short;
  const paid = partPaid(shown, words);
  if (paid) return [paid];
  // "Ongeza 5k ya usafiri"
  const behind = words.slice(sum?.to).replace(/^\s+(?:[yz]a|for)\s+\p{L}[\p{L}\s]*$/iu, '');
  const pattern =
    sum && !another
      ? tidy(`${words.slice(0, sum.from)}${SUM}${behind}`.replace(SAYS_WHERE, ' ').replace(/,/g, ' '))
      : '';
  const sign = LESS.some((said) => said.test(pattern)) ? -1 : MORE.some((said) => said.test(pattern)) ? 1 : 0;
  const meant = share
    ? [shown * share]
    : sign && value
      ? [shown + sign * value, ...(MAY_BE_WHOLE.test(words) && mayBecome(value, shown, words) ? [value] : [])]
      : [];
  return meant.filter((amount) => amount > 0);
}

/** The amount that people read in a draft; an invoice in dollars has both. */
function shownIn({
  amount,
  amountUsd,
  currency,
}: JsonRecord): { readonly value: number; readonly unit: string } | null {
  const inDollars = Boolean(amountUsd) || currency === 'USD';
  const value = Number(amountUsd) || amount;
  return typeof value === 'number' ? { value, unit: inDollars ? ' USD' : '' } : null;
}

/** "Wamelipa mia saba tu" below an invoice in dollars: they are dollars, too. "Ile ya 362" may be another invoice. */
export function inItsDollars(draft: JsonRecord, words: string): string {
  const shown = Number(draft.amountUsd);
  const [said, another] = shown ? readNamedAmounts(words, 'USD') : [];
  const value = said?.value ?? 0;
  const isBare = said && !another && !said.currency && value >= FEWEST_DOLLARS && value <= 2 * shown;
  if (!isBare || amountCurrencyIn(words) || /(?:[yz]a|ile)\s+$/i.test(words.slice(0, said.from))) return words;
  return `${words.slice(0, said.to)} USD${words.slice(said.to)}`;
}
/** Less may be a day, or count something. */
const FEWEST_DOLLARS = 100;

/** "Nusu yake" as the amount that it makes of the one that was shown; several where it may mean either. */
export function amountsIn(reply: string, draft: JsonRecord): readonly string[] {
  const shown = shownIn(draft);
  return shown ? sharesOf(shown.value, reply).map((each) => `kiasi ${each}${shown.unit}`) : [];
}

/** "Punguza 50k", but not "punguza iwe 50k" */
const BY_SO_MUCH =
  /(?<!\p{L})(?:\p{L}{0,4}(?:punguz|ongez)\p{L}*|reduce|increase|add|less|more|zaidi|pungufu)(?!\p{L})(?!.*\b(?:iwe|hadi|mpaka|kuwa|to)\b)/iu;

/**
 * What one of several payments becomes by what is said of it: "HC-0346 ongeza 500k", "punguza 500k kwenye HC-0346". None
 * where nobody can tell.
 */
export function amountOfOne(payment: JsonRecord, name: string, reply: string): NamedAmount | undefined {
  const ofIt = new RegExp(`(?:\\b(?:kwenye|katika|kwa|ya|of|on|off|from)\\s+)?${literally(name)}`, 'i');
  const clauses = reply.replace(ofIt, ' ').split(/[,;.]\s+/);
  const said = tidy(clauses.find((clause) => /\d/.test(clause)) ?? clauses.join(' '));
  const [changed, either] = amountsIn(said, payment);
  const [amount, another] = readNamedAmounts(changed ?? said).filter(({ isDoubtful }) => !isDoubtful);
  return either || another || (!changed && BY_SO_MUCH.test(said)) ? undefined : amount;
}

/** "Nusu nmb" with the amount that its share makes of what was shown: "kiasi 250000 nmb". */
export function withShareAsAmount(draft: JsonRecord, reply: string): string | null {
  const shown = shownIn(draft);
  if (!shown || readNamedAmounts(reply).length > 0 || readNote(reply).note !== null) return null;
  const words = reply.trim().split(/\s+/);
  // The longest share first: "robo tatu nmb" is no quarter.
  for (let size = words.length; size > 0; size -= 1) {
    const ways = [
      [words.slice(0, size), words.slice(size)],
      [words.slice(-size), words.slice(0, -size)],
    ].map((way) => way.map((part) => part.join(' ')));
    for (const [share = '', rest = ''] of ways) {
      const [amount] = amountsIn(share, draft);
      if (amount && !turnsRound(rest)) return `${amount} ${rest}`.trim();
    }
  }
  return null;
}

const PART = /\b(?:(?:robo tatu|nusu|robo|half|a quarter|quarter|three quarters)\b(?:\s+(?:ya|of)\b)?)/i;

/** "Lipa nusu ya HL-0382 kutoka NMB": the share apart from the order that it is of. */
export function partOfOrder(words: string): { readonly share: string; readonly order: string } | null {
  const found = readNamedAmounts(words).length > 0 ? null : PART.exec(words);
  return found && { share: found[0].replace(/\s+(?:ya|of)$/i, ''), order: tidy(words.replace(found[0], ' ')) };
}

/** Whatever was shown, such a reply is about it. */
export function namesShare(reply: string): boolean {
  return sharesOf(Number.MAX_SAFE_INTEGER / 4, reply).length > 0;
}

/** A reply that is only a number, with at most a word that changes it: "fanya 275", "punguza iwe 1.5". */
const ONLY_NUMBER = new RegExp(
  wrapped`
    ^(?:
      (?:
        (?:na|and)(?=\s+(?:iwe|i?fany[ae]|weka|make|lipa|punguza|round))|oh|ah|aah?|sorry|samahani|hapana|no|just|
        only|actually|kumbe|hmm+|ilikuwa|ilikua|it was|make that|
        (?:ni|tu|wa|a)(?:me|li)(?:tum|lip|to|pat|let|pelek|ingiz|wek)[a-z]*|
        (?:they|he|she|i|we) (?:only )?(?:sent|paid|took|gave)|round (?:it )?(?:up |down |off )?to|rudisha|
        (?:go )?back to|ile|hiyo|the|kiasi (?:ni|iwe)|(?:the )?amount is|iwe|ni|fanya|ifanye|weka|make it|
        let'?s say|tuseme|lipa|punguza|hadi|to|sasa|basi|wape|mpe|(?:wa|mw?)ongez(?:e|ee|ea)|give (?:them|him|her)
      )[\s,]+
    )*(\d{1,3}(?:\.\d{1,2})?)(?:
      \s+(?:
        tu|only|kabisa|yote|zote|please|tafadhali|(?:[yzlc]h?a )(?:mwanzo|kwanza|awali|zamani)|iliyokuwa\w*|
        as before|(?:it was )?before|(?:i|zi)(?:na|ta)?tosha|is enough|will do|will be enough
      )(?:\s+(?:kwa sasa|for now))?
    )?[\s.]*$
  `,
  'i',
);

const TAKES_ONLY = /^(?:basi\s+|sawa\s+|ok\s+)*(?:toa|take|withdraw)\s+(.+?)\s+(?:tu|only|pekee)\W*$/i;

/** "Toa 400k tu" takes as much, and nothing off what was shown. */
export function takesOnly(words: string): string | null {
  const amount = TAKES_ONLY.exec(words.trim())?.[1] ?? '';
  return isOnlyAmount(amount) ? `kiasi ${amount}` : null;
}

/** "Make it two, they asked for more", "weka mbili na nusu" */
const NUMBER_IN_WORDS = new RegExp(
  wrapped`
    ^(?:
      (?:
        (?:na|and)(?=\s+(?:iwe|i?fany[ae]|weka|make|lipa|punguza))|no|hapana|just|only|actually|kumbe|iwe|ni|fanya|
        ifanye|weka|make it|lipa|punguza|hadi|to
      )[\s,]+
    )*(\p{L}+)(\s+(?:na|and a)\s+(?:nusu|half))?(?:\s+(?:is enough|inatosha|zinatosha|tu|only|kabisa))?
    (?:,\s+(?:they|he|she|we|wana|wame|ana|ame|maana)[^\d]*)?[\s.]*$
  `,
  'iu',
);

function inWords(reply: string): string {
  const [, word = '', half] = NUMBER_IN_WORDS.exec(reply) ?? [];
  const count = countWord(word);
  if (!count) return '';
  return half || count < 10 ? `${count}.${half ? 5 : 0}` : String(count);
}

const WITHOUT_UNIT =
  /(?<!(?:milioni|million|laki|elfu)\s+)(?<![\p{L}\d,.])(\p{L}+|\d{1,2})\s+na\s+(?=(?:laki|elfu)\s|\d{3}k)/giu;

/** "Mbili na laki tano" beside two millions is 2,500,000, and never half a million. */
export function withMillionsMeant(words: string, { amount }: JsonRecord): string {
  if (typeof amount !== 'number' || amount < 1e6) return words;
  return words.replace(WITHOUT_UNIT, (said, count: string) => {
    const number = Number(count) || countWord(count);
    return number ? `milioni ${said}` : said;
  });
}

const OF_AMOUNT =
  /(?<!\p{L})(?:kiasi|amount|jumla|total|ni|iwe|is|kila|each|moja|zote|yote|both|all|pia|also|nyingine|another)(?!\p{L})/iu;

/** "Kodi ya nyumba 550,000, operations" beside just that amount says all but the amount. */
export function withoutAmountShown(words: string, { amount }: JsonRecord): string {
  const [said, another] = readNamedAmounts(words);
  const isShown = said && !another && !said.isDoubtful && said.value === amount;
  if (!isShown || OF_AMOUNT.test(words) || movesOrPays(words) || comesBesides(words)) return words;
  const rest = tidy(`${words.slice(0, said.from).trimEnd()}${words.slice(said.to)}`);
  return /\p{L}{3}/u.test(rest) ? rest : words;
}

const CORRECTED =
  /^(?:\p{L}+\s+){0,3}?(\d{1,3}(?:\.\d+)?)\s?(k|m)?[\s,]+(?:siy?o|si|not|badala ya|instead of)\s+(\d{1,3}(?:\.\d+)?)\W*$/iu;
/** "19 hapana, 18" */
const DENIED_FIRST = new RegExp(
  wrapped`
    ^((?:\p{L}+\s+){0,3}?)(\d{1,3}(?:\.\d+)?)[\s,.]+(?:hapana|no|sorry|samahani|i mean|i meant|(?:nili|na)maanisha)
    [\s,.]+(?:(?:ni|iwe)\s+)?(\d{1,3}(?:\.\d+)?\s?(?:k|m)?)(?=\W*$)
  `,
  'iu',
);
/** "Sio 900 ni 90" */
const NOT_FIRST =
  /^(?:(?:hapana|no)[\s,.]+)?(?:siy?o|si|not)\s+(\d{1,3}(?:\.\d+)?)\s?(?:k|m)?[\s,]+(?:(?:ni|iwe|bali|but|it['’]?s)\s+)?(\d{1,3}(?:\.\d+)?\s?(?:k|m)?)(?=\W*$)/iu;
const UNITS: Readonly<Record<string, number>> = { k: 1e3, m: 1e6 };
/** "Sio tatu ni nne" in figures, if it says nothing else: "gari moja sio mbili" counts trucks. */
function inFigures(words: string): string {
  const said = words.replace(/\p{L}+/gu, (word) => String(countWord(word) ?? word));
  return ONLY_CORRECTS.test(said) ? said : words;
}
const ONLY_CORRECTS = new RegExp(
  wrapped`
    ^(?:
      (?:
        \d+|hapana|no|siy?o|si|not|ni|iwe|bali|but|it['’]?s|kiasi|amount|badala ya|instead of|kumbe|sorry|samahani|
        i mean|i meant|(?:nili|na)maanisha
      )(?:[\s,.]+|$)
    )+$
  `,
  'iu',
);

/** "Ni ya 17": of that day, where nothing is booked by the month. */
const OF_DAY =
  /^(?:(?:ni|iwe|ile|ilikuwa|it['’]?s|it (?:is|was))\s+)*(?:ya|the|of the)\s+([12]?\d|3[01])(?:st|nd|rd|th)?\W*$/iu;

/** "Kiasi ni 95 sio 90" beside 90,000, "2m sio 2.2" beside 2,200,000, "ni 18 sio 20" where it is of the 20th */
export function numberCorrected({ amount, date, month, expense }: JsonRecord, words: string): string | null {
  const [, day] = OF_DAY.exec(words.trim()) ?? [];
  if (day && !month && !expense) return `tarehe ${day}`;
  const [, meant, unit = '', denied] =
    CORRECTED.exec(inFigures(words.trim()).replace(DENIED_FIRST, '$1$3 sio $2').replace(NOT_FIRST, '$2 sio $1')) ?? [];
  if (!meant) return null;
  // "Sio 4 ni 3" beside "laki 4"
  const shownIn = [...Object.values(UNITS), MANY].find((each) => Math.round(Number(denied) * each) === amount);
  if (shownIn) return `kiasi ${Math.round(Number(meant) * (UNITS[unit.toLowerCase()] ?? shownIn))}`;
  if (unit) return null;
  return fieldText(date).endsWith(`-${denied?.padStart(2, '0')}`) ? `tarehe ${meant}` : null;
}
const isNear = (shown: number, thousands: number) => thousands * 1000 <= 3 * shown && 3 * thousands * 1000 >= shown;

const WITH_NAME =
  /^(.*\d(?:\s+(?:tu|only))?)\s+(?:(?:hapo|huko|pale|kwa|kwenye|there|at|for|to)\s+)*([\p{L}\s]+?)\W*$/iu;

/** "Weka 6 tu hapo Tunduma": whoever is in the draft already only says once more for whom it is. */
function withoutNamesShown(shown: JsonRecord, reply: string): string {
  const [, number = '', name = ''] = WITH_NAME.exec(reply) ?? [];
  const texts = Object.values(shown).flatMap((value) => (typeof value === 'string' ? value.toLowerCase() : []));
  const isShown = (word: string) => texts.some((text) => text.split(/[^\p{L}]+/u).includes(word));
  const words = name.toLowerCase().split(/\s+/).filter(Boolean);
  return words.length > 0 && words.every(isShown) ? number : reply;
}

/** Beside half a million, "450" is short for as many thousands; beside two millions, "1.5" for millions. */
export function inShort(shown: JsonRecord, said: string): string | null {
  const reply = withoutNamesShown(shown, said.trim());
  const typed = ONLY_NUMBER.exec(reply)?.[1] ?? inWords(reply);
  const inShillings = !shown.amountUsd && shown.currency !== 'USD' && typeof shown.amount === 'number';
  if (!typed || !inShillings) return null;
  const [amount, number] = [Number(shown.amount), Number(typed)];
  // "No, let's say 2" beside three millions
  const isSaidAnew =
    typed !== reply && ((amount >= 1e6 && amount < 1e7 && number < 10) || (amount >= 1e7 && number < 100));
  // "Mbili na nusu zinatosha" beside 300,000
  const isInLaki = typed !== reply && amount >= MANY && amount < 1e6 && number < 10;
  if (isInLaki && typed.endsWith('.5')) return String(Math.round(number * MANY));
  if (typed.includes('.') || isSaidAnew) return amount >= 1e6 && number < 100 ? String(Math.round(number * 1e6)) : null;
  // "Themanini" beside 85,000
  return number >= 10 && amount >= MANY / 10 && isNear(amount, number) ? String(number * 1000) : null;
}

const [MANY, FEW] = [100_000, 1000];
const IS_LABELLED = /\b(?:kiasi|amount)\b/i;
const HAS_CURRENCY = /\b(?:tzs|tsh|shilingi|usd|dola|dollars?)\b|\$/i;

const RAISES =
  /(?:ongez\p{L}+|increase|add|zidish\p{L}+)(?:\s+(?!iwe|kiasi|hadi|mpaka|kuwa|to\b)[^\s,.;]+){0,4}[\s,]*$/iu;

/** "450" in place of half a million is as often short for as many thousands, and nobody raises an amount to a lower one. */
export function otherWaysToRead(shown: unknown, amount: unknown, reply: string): readonly string[] {
  if (typeof shown !== 'number' || typeof amount !== 'number' || amount >= shown) return [];
  const [said] = readNamedAmounts(reply).filter(({ value }) => value === amount);
  if (said && RAISES.test(reply.slice(0, said.from))) return [`kiasi ${shown + amount}`, `kiasi ${amount}`];
  if (shown < MANY || amount >= FEW || HAS_CURRENCY.test(reply)) return [];
  // Beside 300,000, "make that 350 and …" and "kiasi ni 350" can only mean as many thousands.
  if (isNear(shown, amount)) return [`kiasi ${amount * 1000}`];
  const mayBeDay = amount <= 31 && !IS_LABELLED.test(reply);
  return [...(mayBeDay ? [`tarehe ${amount}`] : []), `kiasi ${amount * 1000}`, `kiasi TZS ${amount}`];
}
