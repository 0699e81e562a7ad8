import { literally } from '@/assistant/language/phrases';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';

/** What a supplier holds for the company, as orders of money call it. */
export const HELD_FUNDS = '(?:salio|balance|funds?|pesa|hela|fedha|money)';
const MONEY = '(?:hela|pesa|fedha|dola|float|akaunti|account|deposit|advance|salio|balance|akiba|amana)';
/** "Hela yao waliyonayo", "deposit tuliyoweka kwao", "the money they hold for us": whoever has it, it lies with the supplier. */
export const HELD_BY_THEM =
  String.raw`(?:${MONEY}\s+(?:[yzl](?:etu|ao|ake)\s+)?(?:wa(?:li|na)[yzl]o\p{L}+|tu(?:li|na)[yzl]o(?:wa\p{L}+|\p{L}+\s+(?:kwao|kwake|pale|huko|kule|hapo)))|` +
  String.raw`(?:the\s+|our\s+)?(?:money|dollars|usd|deposit|balance|funds?|advance)\s+(?:that\s+|which\s+)?(?:they|we)\s+(?:(?:\p{L}+\s+){1,3}?(?:for us|of ours|with them|there)|(?:gave|paid|sent)\s+them))` +
  // It was an advance to them, and is none on these costs.
  String.raw`(?:\s+(?:(?:kama|ya|kwa|as|in)\s+(?:an?\s+)?)?(?:advance|deposit|kianzio|amana)(?!\p{L}))?`;
/** "Ilipwe sasa kwa hela zao za Rusumo" */
const OUT_OF_FUNDS = new RegExp(
  String.raw`\b((?:i|zi)?lip(?:a|e|ia|ie|wa|we)\s+)(?:(?:sasa|leo|yote|zote)\s+)?kwa\s+` +
    String.raw`${HELD_FUNDS}\s+(?:(?:zetu|yetu|letu|zao|yao|lao)\s+)?(?:za|ya|la)\s+`,
  'gi',
);
const OURS = '(?:letu|yetu|zetu|our)';
/** "Salio letu kwa Rusumo litumike kuongeza Gurudumu 2m", "use the money Rusumo hold for us to top up Gurudumu 2m" */
const USES_FUNDS = [
  new RegExp(
    wrapped`
      ^(?:tumia\s+)?${HELD_FUNDS}\s+${OURS}\s+(?:kwa|kwenye|pale|huko|la|ya)\s+(?<giver>\p{L}[^\d,.;]{2,40}?)\s+
      (?:(?:li|i|zi)(?:tumike|tumiwe)\s+)?ku(?<deed>\p{L}{4,}\s.*\d.*)$
    `,
    'iu',
  ),
  new RegExp(
    wrapped`
      ^use\s+(?:the|our)\s+${HELD_FUNDS}\s+(?:with\s+|at\s+)?(?<giver>\p{L}[^\d,.;]{2,40}?)\s+
      (?:(?:hold|have|keep|are holding)s?\s+(?:for us\s+)?)?to\s+(?<deed>\p{L}{3,}\s.*\d.*)$
    `,
    'iu',
  ),
];

/** An order out of what a supplier holds says only who gives it. */
export function withFundsAsGiver(order: string): string {
  const { giver, deed } = USES_FUNDS.map((uses) => uses.exec(order)?.groups).find(Boolean) ?? {};
  return giver && deed ? `${deed} kutoka ${giver}` : order.replace(OUT_OF_FUNDS, '$1kutoka ');
}

const FUNDS = /^(?:salio|balance|deposit|akiba|prepaid|float|funds?)$/;
const THEIRS = /^(?:[ylz]ao|[ylz]etu|[ylz]ake|our|their|theirs|them|kwao|kwake)$/;
const FROM = /^(?:kwenye|katika|kutoka|toka|kwa|from|off|out|against|using|tumia|use)$/;
const JOINS = new RegExp(wrapped`
  ^(?:
    ni|na|ya|la|za|wa|of|with|at|on|in|the|it|this|hii|hiyo|ile|pale|huko|hapo|kule|
    (?:(?:i|zi|ya|tu|wa)(?:me|li)?)?(?:lip|kat|tok)(?:a|e|wa|we|ia|ie|iwe)|take|taken|took|deduct|deducted|pay|
    paid|usd|tzs|tshs?|sh|dola|dollars?|shilingi|supplier|tu|just|only|nd[iy]+o|yes|sawa|ok(?:ay)?
  )$
`);
const TAKES = /^\W*toa\s+(?=(?:kwenye|katika|kutoka|toka)\s)/i;

/** "Toka salio la Mizani", "kwenye balance yao": where the money comes from, unless it is denied */
const PAID_FROM = new RegExp(
  wrapped`
    (?<!\b(?:si|sio|siyo|not|never|bila)\s(?:[^,;.]*\s)?)\b
    (?:(?:ku)?toka|kwenye|katika|from|off|out of|against|using)\s+(?:(?:the|our|their|ile|lile)\s+)?
    (?:salio|balance|deposit|akiba|prepaid|funds?)\b(?:\s+(?:[yl]etu|[yl]ao|[yl]ake)\b)?
    (?:\s+(?:la|ya|kwa|with|at|of|pale)\b)?
  `,
  'i',
);

export function isPaidFromFunds(words: string): boolean {
  return PAID_FROM.test(words) && !words.includes('?');
}

/** With what a supplier holds for the company as the source, it only says who: "toka salio la Mizani" becomes "supplier Mizani". */
export function withFundsAsSupplier(words: string): string {
  return words.replace(PAID_FROM, 'supplier');
}

const wordsIn = (text: string): readonly string[] => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** "Hela yetu ya Bima Salama", "fedha zetu zilizopo Bima", "dola zetu zilizo kwao", "our money with Bima", where they are to be paid: it lies with them. */
function ourMoneyWith(supplier: string): RegExp {
  const names = wordsIn(supplier).map(literally).join('|');
  return new RegExp(
    wrapped`
      (?<!\p{L})(?:
        (?:hela|pesa|fedha|dola|shilingi|akaunti|account|a/c)\s+[yz]etu(?:\s+(?:i|zi)li[yz]o\p{L}*)?
        (?=\s+(?:(?:[yz]a|kwa|kwenye|pale|huko)\s|(?:kwao|kwake|pale|huko|${names || '(?!)'})(?!\p{L})))|
        our\s+(?:money|dollars|shillings|account|a/c)(?=\s+(?:with|at)\s)
      )
    `,
    'giu',
  );
}

/**
 * "Toa kwenye balance ya Fundi", "balance yao ya dola", where Fundi is to be paid: what the company has with them. Gives the
 * words that name them; null where a clause says anything else.
 */
export function fundsNamed(clause: string, supplier: string): readonly string[] | null {
  // "Toa salio la Fundi" may want it as a file; where Fundi is to be paid, it pays.
  const words = wordsIn(clause.replace(/^\W*toa\s+/i, '').replace(ourMoneyWith(supplier), 'salio'));
  const names = words.filter((word) => ![FUNDS, THEIRS, FROM, JOINS].some((known) => known.test(word)));
  const saysWhose = names.length > 0 || words.some((word) => THEIRS.test(word) || FROM.test(word));
  const isTheirs = names.every((name) => wordsIn(supplier).includes(name));
  return words.some((word) => FUNDS.test(word)) && isTheirs && saysWhose && !clause.includes('?') ? names : null;
}

/** Begins what a clause says last: "tairi toa balance ya Kibaha", but not "weka kwenye balance yao". */
const LEADS_TO_FUNDS = new RegExp(
  wrapped`
    (?<!\b(?:si|sio|siyo|not|never|bila|ha\p{L}*ja\p{L}+)\s)(?<=\s)
    (?=(?:toa|(?:ku)?toka|tumia|from|using|out of|off|paid|(?:i|zi|ya|tu)(?:me|li)?(?:lip|kat|to[ak])\p{L}+)\s)
  `,
  'giu',
);

const AT_FUNDS = /(?<=\s)(?:salio|balance|deposit|akiba)\s/giu;
const ENDS_IN_NUMBER = /\d(?:\s?[a-z]{3})?\s$/i;

/** "45,000 balance ya Mizani", "diesel balance yao": right behind what was paid, nothing else leads to the funds. */
function fundsBehindCost(clause: string): readonly number[] {
  const isOfCost = (before: string) => ENDS_IN_NUMBER.test(before) || costKindIn(wordsIn(before).at(-1) ?? '') !== null;
  return [...clause.matchAll(AT_FUNDS)].flatMap(({ index }) => (isOfCost(clause.slice(0, index)) ? index : []));
}

/** A message with `as` in place of what it says, in each of its clauses, of the funds that have paid their supplier. */
export function withFundsNamed(
  words: string,
  supplier: string,
  as: string,
  isOther = (_name: string): boolean => false,
): string {
  const isNamed = (text: string) => {
    const names = fundsNamed(text, supplier);
    return names !== null && !isOther(names.join(' '));
  };
  const parts = words.split(/([,;.!]\s+)/).map((clause) => {
    const led = [...clause.matchAll(LEADS_TO_FUNDS)].map(({ index }) => index);
    const at = [0, ...led].find((begin) => isNamed(clause.slice(begin)));
    if (at !== undefined) return clause.slice(0, at) + as;
    const behind = fundsBehindCost(clause).find((begin) => isNamed(clause.slice(begin)));
    return behind === undefined ? clause : `${clause.slice(0, behind).trimEnd()}${as && `, ${as}`}`;
  });
  return parts.join('');
}

/** "Toa kwenye balance ya Nuru": it says what has paid, whoever they are. */
export function saysFunds(words: string): boolean {
  const said = wordsIn(words.replace(TAKES, ''));
  return FROM.test(said[0] ?? '') && said.some((word) => FUNDS.test(word)) && !/[\d?]/.test(words);
}

const TAKES_OUT =
  /^\W*(?:(?:toa|(?:(?:i|zi|ya|tu)(?:me|li)?)?(?:lip|kat|tok)\p{L}+|pay|paid|take|taken|deduct(?:ed)?)\s+(?:it\s+)?|(?=(?:(?:ku)?toka|from|off|out|using|use|tumia)\s))/iu;

/** "Bima ya gari, ilipwe kutoka salio lao": funds have paid. "Kwenye salio lao" alone may also be where money went. */
export function takesFromFunds(words: string): boolean {
  return words.split(/[,;.]\s+/).some((clause) => TAKES_OUT.test(clause) && saysFunds(clause.replace(TAKES_OUT, '')));
}

const PAID_FOR_US =
  /(?<!\p{L})(?:(?:a|wa|ka|i)(?:me|li|sha|mesha|lisha)?(?:tu)?(?:i|zi)?lip(?:a|ia)|(?:a|wa|ka)(?:me|li)?(?:tu)?to(?:a|lea)(?=\s+kwa niaba)|(?:has |have )?(?:already )?(?:paid|settled))(?!\p{L})/iu;
const AGENT = /^(?:wakala|mawakala|agents?|declarants?|supplier|msambazaji|clearing|forwarder)$/;
const OF_AGENT =
  /^(?:wetu|yetu|[wyz]a|the|our|their|of|at|in|pale|hapo|huko|kule|border|mpaka\p{L}*|wao|wenyewe|mwenyewe|kwa|niaba|on|behalf|for|us|it|this|that|hii|hiyo|yote|zote|they|themselves|kwanza|ndio|ndiye)$/u;

/** "Wakala wetu wa Rusumo kalipa", "the agent paid it for us": the supplier of a cost has laid it out for the company. */
export function hasPaidForUs(clause: string, supplier: string): boolean {
  const names = wordsIn(supplier);
  const others = wordsIn(clause.replace(PAID_FOR_US, ' '));
  const namesThem = others.some((word) => AGENT.test(word) || names.includes(word));
  const isOnly = others.every((word) => AGENT.test(word) || OF_AGENT.test(word) || names.includes(word));
  return PAID_FOR_US.test(clause) && namesThem && isOnly && !clause.includes('?');
}
