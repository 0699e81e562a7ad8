import { COST_TYPES } from '@/assistant/answers/records/costs-invoices/expenses';
import { wrapped } from '@/core/text/wrapped';
import type { Mention } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';
import { areAll } from './meantNames';

/** "Tulitoa", "walitolewa", "walipewa", "walichukua", "did we take out", "who took money", "was withdrawn", "paid out of" */
const TAKEN = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|tu|wa|a|i|zi|ki|li|u)(?:li|me)(?:sha)?(?:[yz]o|cho)?
      (?:to(?:a|lewa)|chuku(?:a|liwa)|ondo(?:a|lewa)|punguz(?:a|wa))|
      (?:take|took|taken|taking|pay|paid|go|went|gone|total|money|cash)\s+out|withdr(?:e|a)wn?|
      (?:take|took|taken|taking)\s+(?:(?:any|some|the|our|most)\s+)*(?:money|cash)|
      w?a(?:li|me(?:sha)?)pewa
    )(?!\p{L})
  `,
  'iu',
);
/** "How much left HARBO operations?" */
const LEFT_BEFORE = /\b(?:left|leave|out of)\s+(?:the\s+|our\s+)?$/i;

/** "Pesa ya mwisho kutoka Petty cash Tunduma" */
const COMES_FROM = /(?<!\p{L})(?:ku)?toka\s+(?:kwenye\s+)?$/iu;
const IS_MOVED: readonly Meaning[] = ['last', 'movements', 'comingFrom'];

/** "Tulituma", "tuliwapa", "tuliwatumia", "money moved to" */
const GIVEN = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:ni|tu)(?:li|me)(?:sha)?(?:(?:wa|i)(?:pa|pelekea)|watumia|tuma|peleka)|
      (?:we|did we|was|were) (?:gave|give|given|sent|send)|(?:sent|moved|given) to
    )(?!\p{L})
  `,
  'iu',
);

/** "Walikata ngapi", "what was charged to" */
const CHARGED =
  /(?<!\p{L})(?:wali|wame|ili|ime|zili|zime)(?:tu)?kat(?:a|wa|iwa)(?!\p{L})|\b(?:charged?|deduct(?:ed)?|fees?)\b/iu;

/** "Iliongezewa", "zilizoingizwa", "tuliijaza", "ilipata hela", "was topped up", "last put into" */
const FILLED = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:tu|i|zi|ki|li)(?:li|me)(?:sha)?(?:[yz]o|cho)?(?:i|ki)?(?:(?:ongeze?|weke?|ingizi?|jazi?)w?a|pata)|
      ku(?:ongez|wek|ingiz|jaz)(?:ew|w)?a|ingizo|topped up|refill(?:ed)?|put (?:\w+ )?into|we (?:last )?put
    )(?!\p{L})
  `,
  'iu',
);
/** Suppliers are topped up from other accounts; these are filled themselves. */
const IS_FILLED = /\b(?:petty cash|float)\b/i;
const FROM = /\b(?:toka|from|out of)\b/i;

/** Other words that say the same, or only seem to say something. */
const OF_TAKING: readonly Meaning[] = ['made', 'took', 'lasts', 'balance', 'paid', 'paidOut', 'wentOut', 'comingFrom'];
/** "Tulitoa invoice": what was given out is no money. */
const NO_MONEY: readonly Meaning[] = ['invoices', 'orders', 'salaries', ...COST_TYPES];
const OF_FILLING: readonly Meaning[] = ['made', 'topUps', 'diesel', 'money', 'income', 'paidOut', 'mail'];
const OF_CHARGING: readonly Meaning[] = ['expired', 'deducted', 'lasts', 'took', 'made'];

/** What was given to an account came in there, what was taken out of it left it, and what a bank has cut off is its fee. */
export function settleThroughAccounts(words: string, says: Set<Meaning>, names: readonly Mention[]): void {
  if (names.length === 0 || !areAll(names, 'bank')) return;
  const isFilled = FILLED.test(words) || (says.has('topUps') && IS_FILLED.test(words));
  const drop = (all: readonly Meaning[]) => {
    for (const said of all) says.delete(said);
  };
  if (NO_MONEY.some((said) => says.has(said) && !(isFilled && said === 'diesel'))) {
    // "Driver allowance zilizotolewa Petty cash Dar": a cost that an account gave out was paid from it.
    if (COST_TYPES.some((said) => says.has(said)) && TAKEN.test(words)) {
      drop(['made', 'took']);
      says.add('paid');
    }
    return;
  }
  const isMoved = IS_MOVED.some((said) => says.has(said)) && !says.has('received');
  const isLeft = names.some(({ from }) => {
    const before = words.slice(0, from);
    return LEFT_BEFORE.test(before) || (isMoved && COMES_FROM.test(before));
  });
  if (CHARGED.test(words) && (says.has('banks') || says.has('deducted') || says.has('fees'))) {
    drop(OF_CHARGING);
    says.add('fees').add('banks');
  } else if (isLeft || TAKEN.test(words)) {
    drop(OF_TAKING);
    // What the owners got has a kind of its own.
    says.add(says.has('owners') ? 'paidOut' : 'wentOut');
  } else if ((GIVEN.test(words) || isFilled) && names.length === 1 && !FROM.test(words) && !says.has('suppliers')) {
    drop(OF_FILLING);
    says.add('received');
    // "Lini iliongezwa hela?" asks for the last time.
    if (says.has('when')) says.add('last');
  }
}
