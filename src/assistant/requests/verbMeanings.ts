import type { Verb } from '../language/verbs';
import type { Meaning } from './meanings';

/** What these say of whoever hasn't done so is known. */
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

/** What a verb says of the company's records; null for one that only asks to be told, undefined for any other. */
export function meaningOfVerb(
  { root, by, to, isNegative, isPassive, isWish, isDone, isSupposed, isToCome }: Verb,
  word: string,
): Meaning | null | undefined {
  // "Zinasubiri kupakia"
  const isInfinitive = word.startsWith('ku');
  // "Boss anauliza", "sikumbuki", "naona": they tell how somebody came to ask.
  if (TALK.includes(root)) return null;
  // "Karanga wakilipa …", "watalipa": no record tells what would be, or only when something runs out.
  if ((isSupposed && root !== 'lingan') || (isToCome && root !== 'ish')) return undefined;
  // "Hazijapakia" are all but those that load: no list tells of them.
  if (isNegative && !ALSO_NOT.includes(root)) return undefined;
  // "Nimetoka kuongea na meneja": that is the one who asks, and no truck.
  if (MOVES.includes(root) && /^(?:ni|si)/.test(word) && isDone) return null;
  switch (root) {
    case 'dai':
      if (isNegative) return undefined;
      if (isPassive) return by === 'us' ? 'owing' : 'owed';
      return to === 'us' || by !== 'us' ? 'owing' : 'owed';
    case 'lip':
      if (isWish) return isPassive ? 'unpaid' : 'pay';
      // "Tumelipwa": somebody has paid the company.
      if (isPassive && by === 'us') return isNegative ? 'owed' : 'received';
      // "Nani alilipwa milioni 18?": somebody got money, and no invoice.
      if (isPassive && isDone && !isNegative && /^(?:a|wa)/.test(word)) return 'paidOut';
      if (isPassive) return isNegative ? 'unpaid' : 'paid';
      if (by === 'us') return isNegative ? 'owing' : 'paidOut';
      return isNegative ? 'owed' : 'received';
    case 'bakiz':
      // "Petty cash imebaki ngapi?" is what lies there, "wamebakiza" what they owe.
      if (by === 'us') return 'owing';
      return isPassive || !/baki[sz]/.test(word) ? 'balance' : 'owed';
    case 'tum':
      // "Invoice imetumwa kwa mteja?"
      if (/^(?:i|zi)(?:me|li)tumwa$/.test(word)) return null;
      // People who are "in use" still work with us.
      if (word.includes('tumik')) return isNegative ? undefined : /^wa/.test(word) ? null : 'expenses';
      if (isWish && !word.startsWith('hu')) return 'mail';
      // "Umetuma hela kwa Mpaka?"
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
      // "Expense nilizoingiza" were entered.
      if (isWish || /^(?:ni|ka|a(?:li|me))/.test(word)) return isWish ? undefined : null;
      // What customers bring in is what they pay; trucks earn.
      return word.startsWith('wa') || by === 'us' ? 'received' : 'income';
    case 'simamish':
      return isPassive && isDone ? 'suspended' : undefined;
    case 'kwam':
    case 'simam':
      // "Tunasimamia malori mangapi?" have them in hand.
      return word.endsWith('simamia') && by === 'us' ? null : 'standing';
    case 'pa':
      // "Tuliwapa" gave money, "nimeipata" only got something.
      if (word.endsWith('pewa')) return 'took';
      return isDone && by === 'us' && /(?:m|wa)pa$/.test(word) ? 'paidOut' : null;
    case 'wek':
      // "Pesa iliwekwa lini?"
      return isNegative ? 'notPosted' : isDone ? 'received' : undefined;
    case 'pelek':
      // "Invoice hazijapelekwa"
      if (isNegative) return isPassive ? 'notArrived' : undefined;
      return isWish ? 'open' : isDone ? null : undefined;
    case 'fungu':
    case 'tafut':
      // "Nimetafuta, sioni"
      return isWish ? 'open' : isDone ? null : undefined;
    case 'end':
      if (word === 'kwenda') return 'goingTo';
      // "Ripoti iende kwenye email yangu"
      if (/^z?iende$/.test(word)) return null;
      return isWish ? 'open' : null;
    case 'fany':
      // "Haijafanya safari"
      return isNegative ? 'without' : null;
    case 'hitaj':
      return isNegative ? undefined : null;
    case 'to':
      // "Hatujatoa invoice"
      if (isNegative) return 'without';
      if (isWish) return 'file';
      // "Account imetoa ngapi?"
      if (/^i(?:me|li)toa$/.test(word)) return 'wentOut';
      // "Tumetoa invoice", "imetolewa"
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
      // "Zimepakia leo" have been loaded, "zinapakia leo" are loading now.
      if (isDone) return 'loaded';
      return isWish && !isInfinitive ? undefined : 'loading';
    case 'shush':
      if (isNegative) return 'notOffloaded';
      if (isDone) return 'offloaded';
      return isWish && !isInfinitive ? undefined : 'offloading';
    case 'chuku':
      // "Safari huchukua siku ngapi?"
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
      // "Tumeuza kiasi gani?"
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
      // "Hatujakusanya" is what is still owed.
      return isNegative ? 'owed' : 'received';
    case 'potez':
      return isWish ? undefined : 'loss';
    case 'ongoz':
      return isWish ? undefined : 'most';
    case 'toz':
      if (isWish) return undefined;
      // What we charge is earned.
      return by === 'us' && !isPassive ? 'income' : 'expenses';
    case 'ongez':
      // "Nataka kuwaongezea hela": why somebody asks
      return isInfinitive ? null : undefined;
    case 'onge':
      return isWish ? null : undefined;
    case 'fik':
      if (isNegative) return 'notArrived';
      // "Deni limefikia wapi?" asks how much it is.
      return isDone && !word.endsWith('fikia') ? 'arrived' : null;
    case 'agiz':
      // "Agiza" is an order itself.
      return isWish && !isInfinitive ? undefined : 'orders';
    case 'kuw':
      // "Isipokuwa" leaves somebody out.
      return isDone ? null : undefined;
    case 'pig':
      // "Tumepiga trip ngapi?"
      return isWish ? 'call' : isNegative ? undefined : null;
    case 'ngoj':
      return isWish ? undefined : 'waiting';
    case 'kuf':
      return isDone ? 'expired' : undefined;
    case 'omb':
      // "Tunaomba" is polite.
      return isWish || /^(?:tu|ni)na/.test(word) ? null : 'requests';
    case 'idhinish':
      if (isNegative || isWish) return 'unapproved';
      // "Nani ameidhinisha?" asks for whoever did it.
      return isPassive ? 'approved' : undefined;
    case 'andik':
      // "Diesel ya leo imeandikwa?"
      if (isPassive && isDone) return null;
      // "Jana tuliandika invoice ngapi?"
      return by === 'us' && isDone && !isNegative ? 'made' : undefined;
    case 'subiri':
      return isWish ? undefined : 'waiting';
    case 'hamish':
      return isWish ? undefined : 'transfers';
    case 'kat':
      // "Bima imekata"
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
      // "Pesa haijatoka"
      if (isNegative) return 'unpaid';
      // "Tatu za mwisho kuondoka"
      if (isDone || word === 'kuondoka') return 'wentOut';
      return isWish ? undefined : 'comingFrom';
    case 'ripoti':
      return isDone && isPassive ? null : undefined;
    case 'tengenez':
      // "Ya mwisho kutengenezwa"
      if (isInfinitive && isPassive) return 'made';
      // "Garage ilitengeneza gari gani?"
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
      // "Nianze na yupi?"
      return isWish && /^(?:ni|tu)/.test(word) ? null : 'began';
    case 'beb':
      return 'trips';
    case 'posti':
      return isNegative ? 'notPosted' : undefined;
    default:
      return isWish ? null : undefined;
  }
}
