import type { Verb } from '../language/verbs';
import type { Meaning } from './meanings';

/** The negative forms of these verbs have a meaning, too, as in "hajalipa" (hasn't paid). */
const ALSO_NOT: readonly Verb['root'][] = [
  'dai',
  'lip',
  'wek',
  'fung',
  'ish',
  'idhinish',
  'jib',
  'tok',
  'soge',
  'kusany',
  'maliz',
  'posti',
  'fik',
  'to',
  'shush',
  'pelek',
];

const MOVES: readonly Verb['root'][] = ['tok', 'fik', 'rudi', 'ingi', 'simam', 'chelew'];
const TALK: readonly Verb['root'][] = ['sem', 'on', 'ju', 'ambi', 'angali'];

const SENT_MONEY = /^(?:u|tu|m)(?:me(?:sha)?|li)tuma$/;

/**
 * The meaning of a verb in a question. Null if it doesn't change the question, undefined if no answer can take it into
 * account.
 */
export function readVerbMeaning(
  { root, by, to, isNegative, isPassive, isWish, isDone, isSupposed, isToCome }: Verb,
  word: string,
): Meaning | null | undefined {
  // Infinitives begin with "ku-", as in "kupakia" (to load).
  const isInfinitive = word.startsWith('ku');
  // "Boss anauliza" (the boss asks) only says how the question came up.
  if (TALK.includes(root)) return null;
  // "Wakilipa" (if they pay) and "watalipa" (they will pay): no record has that. We only know when something will
  // expire.
  if ((isSupposed && root !== 'lingan') || (isToCome && root !== 'ish')) return undefined;
  // "Hazijapakia" (those that haven't loaded): no list has them.
  if (isNegative && !ALSO_NOT.includes(root)) return undefined;
  // "Nimetoka kuongea na meneja" (I've just talked to the manager) is about the user, not about a truck.
  if (MOVES.includes(root) && /^(?:ni|si)/.test(word) && isDone) return null;
  switch (root) {
    case 'dai':
      if (isNegative) return undefined;
      if (isPassive) return by === 'us' ? 'owing' : 'owed';
      return to === 'us' || by !== 'us' ? 'owing' : 'owed';
    case 'lip':
      if (isWish) return isPassive ? 'unpaid' : 'pay';
      // "Tumelipwa" (we have been paid): somebody has paid the company.
      if (isPassive && by === 'us') return isNegative ? 'owed' : 'received';
      // "Nani alilipwa milioni 18?" (who was paid 18 million?) is about a person, not about an invoice.
      if (isPassive && isDone && !isNegative && /^(?:a|wa)/.test(word)) return 'paidOut';
      if (isPassive) return isNegative ? 'unpaid' : 'paid';
      if (by === 'us') return isNegative ? 'owing' : 'paidOut';
      return isNegative ? 'owed' : 'received';
    case 'bakiz':
      // "Petty cash imebaki ngapi?" (how much petty cash is left?) asks for a balance, "wamebakiza" (they still have to
      // pay) for a debt.
      if (by === 'us') return 'owing';
      return isPassive || !/baki[sz]/.test(word) ? 'balance' : 'owed';
    case 'tum':
      // "Invoice imetumwa kwa mteja?" (was the invoice sent to the customer?)
      if (/^(?:i|zi)(?:me|li)tumwa$/.test(word)) return null;
      // Of people, "wanatumika" (are in use) only says that they still work here.
      if (word.includes('tumik')) return isNegative ? undefined : /^wa/.test(word) ? null : 'expenses';
      if (isWish && !word.startsWith('hu')) return 'mail';
      // "Umetuma hela kwa Mpaka?" (did you send money to Mpaka?)
      if (SENT_MONEY.test(word)) return 'paidOut';
      return to === null && /tumi/.test(word.slice(-5)) ? 'expenses' : undefined;
    case 'la':
    case 'gharim':
    case 'nunu':
      if (isInfinitive) return null;
      return isWish || isNegative ? undefined : 'expenses';
    case 'ingi':
      return isNegative ? undefined : 'received';
    case 'ingiz':
      // "Expense nilizoingiza" (expenses I entered) isn't about income.
      if (isWish || /^(?:ni|ka|a(?:li|me))/.test(word)) return isWish ? undefined : null;
      // Customers bring in payments, trucks bring in income.
      return word.startsWith('wa') || by === 'us' ? 'received' : 'income';
    case 'simamish':
      return isPassive && isDone ? 'suspended' : undefined;
    case 'kwam':
    case 'simam':
      // "Tunasimamia malori mangapi?" (how many trucks do we manage?) isn't about trucks that stand still.
      return word.endsWith('simamia') && by === 'us' ? null : 'standing';
    case 'pa':
      // "Tuliwapa" (we gave them) is about money, "nimeipata" (I got it) isn't.
      if (word.endsWith('pewa')) return 'took';
      return isDone && by === 'us' && /(?:m|wa)pa$/.test(word) ? 'paidOut' : null;
    case 'wek':
      // "Pesa iliwekwa lini?" (when was the money paid in?)
      return isNegative ? 'notPosted' : isDone ? 'received' : undefined;
    case 'pelek':
      // "Invoice hazijapelekwa" (invoices that weren't delivered)
      if (isNegative) return isPassive ? 'notArrived' : undefined;
      return isWish ? 'open' : isDone ? null : undefined;
    case 'fungu':
    case 'tafut':
      // "Nimetafuta, sioni" (I've searched, I can't see it) isn't an order to search.
      return isWish ? 'open' : isDone ? null : undefined;
    case 'end':
      if (word === 'kwenda') return 'goingTo';
      // "Ripoti iende kwenye email yangu" (the report should go to my email)
      if (/^z?iende$/.test(word)) return null;
      return isWish ? 'open' : null;
    case 'fany':
      // "Haijafanya safari" (hasn't made a trip)
      return isNegative ? 'without' : null;
    case 'hitaj':
      return isNegative ? undefined : null;
    case 'to':
      // "Hatujatoa invoice" (we haven't made an invoice)
      if (isNegative) return 'without';
      if (isWish) return 'file';
      // "Account imetoa ngapi?" (how much went out of the account?)
      if (/^i(?:me|li)toa$/.test(word)) return 'wentOut';
      // "Tumetoa invoice" (we have made an invoice)
      return isDone && (by === 'us' || isPassive) ? 'made' : undefined;
    case 'fung':
      if (isNegative) return 'isOpen';
      return isPassive ? 'closed' : undefined;
    case 'ish':
      if (isNegative) return 'isOpen';
      return isDone ? 'expired' : 'expiring';
    case 'chelew':
      return 'late';
    case 'paki':
      // "Zimepakia leo" (they have loaded today) is over, "zinapakia leo" (they are loading today) isn't.
      if (isDone) return 'loaded';
      return isWish && !isInfinitive ? undefined : 'loading';
    case 'shush':
      if (isNegative) return 'notOffloaded';
      if (isDone) return 'offloaded';
      return isWish && !isInfinitive ? undefined : 'offloading';
    case 'chuku':
      // "Safari huchukua siku ngapi?" (how many days does a trip take?)
      return isDone ? 'took' : isWish ? undefined : 'lasts';
    case 'pand':
      return isWish ? undefined : 'changed';
    case 'pitish':
      return isWish ? undefined : 'approved';
    case 'kata':
      return isWish || isNegative ? undefined : 'rejected';
    case 'pit':
      return isWish || isNegative ? undefined : null;
    case 'jib':
      return isNegative ? 'unapproved' : null;
    case 'safirish':
      return 'trips';
    case 'kuj':
      return isWish && !isInfinitive ? undefined : 'goingTo';
    case 'sajil':
      return isPassive ? 'began' : undefined;
    case 'milik':
      return 'owners';
    case 'uz':
      // "Tumeuza kiasi gani?" (how much have we sold?)
      if (by === 'us' && isDone && !isPassive) return 'income';
      return !isWish && !isPassive && by !== 'us' ? 'suppliers' : undefined;
    case 'lal':
      return 'standing';
    case 'lingan':
      return 'compare';
    case 'endesh':
      return 'drivers';
    case 'safiri':
      return isWish ? undefined : isDone ? 'trips' : 'underWay';
    case 'endele':
      return isWish ? undefined : 'underWay';
    case 'poke':
    case 'kusany':
      // "Hatujakusanya" (we haven't collected) is money that customers still owe.
      return isNegative ? 'owed' : 'received';
    case 'potez':
      return isWish ? undefined : 'loss';
    case 'ongoz':
      return isWish ? undefined : 'most';
    case 'toz':
      if (isWish) return undefined;
      // What the company charges is income.
      return by === 'us' && !isPassive ? 'income' : 'expenses';
    case 'ongez':
      // "Nataka kuwaongezea hela" (I want to give them more money) only says why somebody asks.
      return isInfinitive ? null : undefined;
    case 'onge':
      return isWish ? null : undefined;
    case 'fik':
      if (isNegative) return 'notArrived';
      // "Deni limefikia wapi?" (how high is the debt now?) asks for an amount, not for an arrival.
      return isDone && !word.endsWith('fikia') ? 'arrived' : null;
    case 'agiz':
      // "Agiza" (order!) is a command, not a question about orders.
      return isWish && !isInfinitive ? undefined : 'orders';
    case 'kuw':
      // "Isipokuwa" (except) has this root, too, but it changes the question.
      return isDone ? null : undefined;
    case 'pig':
      // "Tumepiga trip ngapi?" (how many trips did we make?)
      return isWish ? 'call' : isNegative ? undefined : null;
    case 'ngoj':
      return isWish ? undefined : 'waiting';
    case 'kuf':
      return isDone ? 'expired' : undefined;
    case 'omb':
      // "Tunaomba" (we ask for) is only polite.
      return isWish || /^(?:tu|ni)na/.test(word) ? null : 'requests';
    case 'idhinish':
      if (isNegative || isWish) return 'unapproved';
      // "Nani ameidhinisha?" (who approved it?) asks for the person, which no answer has.
      return isPassive ? 'approved' : undefined;
    case 'andik':
      // "Diesel ya leo imeandikwa?" (is today's diesel recorded?)
      if (isPassive && isDone) return null;
      // "Jana tuliandika invoice ngapi?" (how many invoices did we write yesterday?)
      return by === 'us' && isDone && !isNegative ? 'made' : undefined;
    case 'subiri':
      return isWish ? undefined : 'waiting';
    case 'hamish':
      return isWish ? undefined : 'transfers';
    case 'kat':
      // "Bima imekata" (the insurance has run out)
      return isPassive ? 'deducted' : isDone ? 'expired' : undefined;
    case 'ajiri':
      return isWish || isNegative ? undefined : 'joined';
    case 'haribik':
      return isWish ? undefined : 'broken';
    case 'soge':
      return isNegative ? 'standing' : null;
    case 'ti':
    case 'patikan':
      return isNegative ? undefined : null;
    case 'tok':
      // "Pesa haijatoka" (the money hasn't gone out)
      if (isNegative) return 'unpaid';
      // "Tatu za mwisho kuondoka" (the last three to leave)
      if (isDone || word === 'kuondoka') return 'wentOut';
      return isWish ? undefined : 'comingFrom';
    case 'ripoti':
      return isDone && isPassive ? null : undefined;
    case 'tengenez':
      // "Ya mwisho kutengenezwa" (the last one made)
      if (isInfinitive && isPassive) return 'made';
      // "Garage ilitengeneza gari gani?" (which truck did the garage repair?)
      return isWish ? undefined : isPassive || by === 'us' ? 'made' : 'repair';
    case 'it':
    case 'karibi':
    case 'vut':
    case 'tembe':
    case 'let':
    case 'ka':
    case 'saidi':
    case 'andal':
    case 'wez':
    case 'husu':
      return isNegative ? undefined : null;
    case 'maliz':
      return isDone ? 'closed' : isNegative ? 'isOpen' : null;
    case 'rudi':
      return (isWish && !isInfinitive) || isNegative ? undefined : 'returning';
    case 'vuk':
      return isWish ? undefined : 'crossed';
    case 'anz':
      // "Nianze na yupi?" (which one should I start with?)
      return isWish && /^(?:ni|tu)/.test(word) ? null : 'began';
    case 'beb':
      return 'trips';
    case 'posti':
      return isNegative ? 'notPosted' : undefined;
    default:
      return isWish ? null : undefined;
  }
}
