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
  'thibitish',
  'jib',
  'tok',
  'soge',
  'kusany',
  'maliz',
  'posti',
  'fik',
  'ingi',
  'to',
  'shush',
  'pelek',
  'tum',
  'vuk',
  'gus',
  'pitish',
  'pa',
  'rudish',
];

const MOVES: readonly Verb['root'][] = ['tok', 'fik', 'rudi', 'ingi', 'simam', 'chelew'];
const TALK: readonly Verb['root'][] = ['sem', 'on', 'ju', 'ambi', 'angali'];

/** "Hazijapewa", "hayajapangiwa", "hazijafungiwa": somebody or something hasn't got what is named next. */
export const NOT_GIVEN = /^ha.*ja(?:pe|weke|pangi|fungi|kabidhi|tafuti)wa$/;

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
  if (root === 'fik' && isToCome && !isNegative) return 'arrives';
  // "Anakatwaje kwa mwezi?", "atakatwa ngapi?": each month's part of a loan is known.
  if (root === 'kat' && !isNegative && (isPassive || word.endsWith('je'))) return 'deducted';
  if (root === 'lip' && isToCome && !isNegative && !isPassive && by !== 'us') return 'willPay';
  if ((isSupposed && root !== 'lingan' && root !== 'jumlish') || (isToCome && root !== 'ish')) return undefined;
  // "Pesa ambazo hatujawapa"
  if (root === 'pa' && isNegative && by === 'us' && /(?:m|wa)pa$/.test(word)) return 'unpaid';
  // "Hazijapakia" are all but those that load: no list tells of them.
  if (isNegative && !ALSO_NOT.includes(root)) return undefined;
  // "Nimetoka kuongea na meneja": that is the one who asks, and no truck.
  if (MOVES.includes(root) && /^(?:ni|si)/.test(word) && isDone) return null;
  switch (root) {
    case 'dai':
      // "Hatuwadai", "hawadaiwi"
      if (isNegative) return isPassive === (by === 'us') ? undefined : 'noDebt';
      if (isPassive) return by === 'us' ? 'owing' : 'owed';
      return to === 'us' || by !== 'us' ? 'owing' : 'owed';
    case 'lip':
      // "Walipe ngapi?" is what they owe.
      if (/^w?a(?:tu)?lipe$/.test(word)) return 'owed';
      if (isWish) return isPassive ? 'unpaid' : 'pay';
      // "Tumelipwa": somebody has paid the company.
      if (isPassive && by === 'us') return isNegative ? 'owed' : 'received';
      // "Nani alilipwa milioni 18?": somebody got money, and no invoice.
      if (isPassive && isDone && !isNegative && /^(?:a|wa)/.test(word)) return 'paidOut';
      if (isPassive) return isNegative ? 'unpaid' : 'paid';
      // "Kampuni iliwalipa wamiliki": it pays, and nobody pays it.
      if (by === 'us' || /^i(?:li|me)\w*wa?lip/.test(word)) return isNegative ? 'owing' : 'paidOut';
      return isNegative ? 'owed' : 'received';
    case 'bakiz':
      // "Petty cash imebaki ngapi?" is what lies there, "wamebakiza" what they owe.
      // "Tukabaki na ngapi?" is what we have left, "tumebakiza" what we owe.
      if (by === 'us' && /baki[sz]/.test(word)) return 'owing';
      return isPassive || !/baki[sz]/.test(word) ? 'balance' : 'owed';
    case 'tum':
      // "Invoice hazijatumwa"
      // "Hatujazituma kwa wateja"
      if (isNegative)
        return (isPassive && !word.includes('tumik')) || /^hatuja(?:(?:i|zi)?tuma|(?:m|wa)tumia)$/.test(word)
          ? 'notArrived'
          : undefined;
      // "Leseni itakoma kutumika"
      if (word === 'kutumika') return null;
      // "Invoice imetumwa kwa mteja?"
      if (/^(?:i|zi)(?:me|li)tumwa$|^(?:ya|li)liyotumwa$|^lililotumwa$/.test(word)) return null;
      // People who are "in use" still work with us.
      if (word.includes('tumik')) return isNegative ? undefined : /^wa/.test(word) ? null : 'expenses';
      if (isWish && !word.startsWith('hu')) return 'mail';
      // "Umetuma hela kwa Mpaka?", "Ulinzi tumewatumia ngapi?"
      if (SENT_MONEY.test(word) || (by === 'us' && to === 'others' && /(?:m|wa)tumia$/.test(word))) return 'paidOut';
      return to === null && /tumi/.test(word.slice(-5)) ? 'expenses' : undefined;
    case 'la':
    case 'gharim':
    case 'nunu':
      if (isInfinitive) return null;
      return isWish || isNegative ? undefined : 'expenses';
    case 'ingi':
      return isNegative ? 'notArrived' : 'received';
    case 'ingiz':
      // "Expenses zilizoingizwa"
      if (isPassive) return isDone && !isNegative ? 'made' : undefined;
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
      // "Hela ambazo hatujapata"
      if (isNegative) return /^hatuja(?:i|zi)?pata$/.test(word) ? 'notArrived' : undefined;
      // "Tuliwapa" gave money, "nimeipata" only got something.
      if (word.endsWith('pewa')) return 'took';
      return isDone && by === 'us' && /(?:m|wa)pa$/.test(word) ? 'paidOut' : null;
    case 'wek':
      // "Tumetoa pesa kuwawekea Mkuki": for whom it was.
      if (isInfinitive && to === 'others') return null;
      // "Tumewawekea suppliers ngapi?", "Mkuki wamewekewa ngapi?": they got it.
      if (isDone && !isNegative && (isPassive ? /^wa|^a/.test(word) : by === 'us') && /ekew?a$/.test(word))
        return 'topUps';
      // "Pesa iliwekwa lini?"
      // "Sheli tunazoweka mafuta"
      if (by === 'us' && !isNegative && !isDone && !isWish) return null;
      return isNegative ? 'notPosted' : isDone ? 'received' : undefined;
    case 'pelek':
      // "Invoice hazijapelekwa"
      if (isNegative) return isPassive ? 'notArrived' : undefined;
      return isWish && word !== 'kupeleka' ? 'open' : null;
    case 'onyesh':
      return isNegative ? undefined : null;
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
      // "Nitolee safari zake" wants to see them, "toa safari zake" a file.
      if (isWish) return /tole[ae]$/.test(word) ? null : 'file';
      // "Account imetoa ngapi?"
      if (/^i(?:me|li)toa$/.test(word)) return 'wentOut';
      // "Tumetoa invoice", "imetolewa"
      return isDone && (by === 'us' || isPassive) ? 'made' : undefined;
    case 'fung':
      if (isNegative) return 'isOpen';
      // "Trip zimefunga", "tumefunga safari ngapi", but "mpaka umefunga"
      return isPassive || (isDone && /^(?:i|zi|li|ya|tu)/.test(word)) ? 'closed' : undefined;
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
      return isNegative ? 'unapproved' : isWish ? undefined : 'approved';
    case 'gus':
      // "Hawajaigusa hata senti", "hazijaguswa": nothing of it is paid.
      if (!isNegative) return undefined;
      return isPassive ? 'unpaid' : 'owed';
    case 'kata':
      return isWish || isNegative ? undefined : 'rejected';
    case 'pit':
      if (isWish || isNegative) return undefined;
      // "Kazi zilizopitiliza"
      return word.includes('pitiliz') ? 'late' : null;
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
      // "Tumeuza kiasi gani?", "matairi tunayouza"
      if ((by === 'us' || word === 'kuuza') && !isNegative && !isPassive && (!isWish || isInfinitive)) return 'income';
      return !isWish && !isPassive && by !== 'us' ? 'suppliers' : undefined;
    case 'shikili':
      // "Wauzaji wa mafuta wanashikilia hela zetu ngapi?"
      return isWish || isNegative ? undefined : 'balance';
    case 'lal':
      return 'standing';
    case 'lingan':
      return 'compare';
    case 'jumlish':
      return isNegative ? undefined : 'amount';
    case 'endesh':
      return 'drivers';
    case 'safiri':
      return isWish ? undefined : isDone ? 'trips' : 'underWay';
    case 'endele':
      // "Tuendelee na za shilingi"
      return isWish ? (word.startsWith('tu') ? null : undefined) : 'underWay';
    case 'poke':
    case 'kusany':
      // "Hatujakusanya" is what is still owed.
      return isNegative ? 'owed' : 'received';
    case 'potez':
      // "Nimepoteza namba yao"
      if (word.startsWith('ni')) return null;
      return isWish ? undefined : 'loss';
    case 'ongoz':
      return isWish ? undefined : 'most';
    case 'toz':
      if (isWish) return undefined;
      // What we charge is earned.
      return by === 'us' && !isPassive ? 'income' : 'expenses';
    case 'ongez':
      // "Nataka kuwaongezea hela": why somebody asks; "mara ya mwisho kuongezewa" asks when it was.
      if (isInfinitive) return word.endsWith('ewa') ? 'received' : null;
      // "Petty cash iliongezewa lini?", "Mkuki wameongezewa ngapi?"
      if (isPassive && isDone && !isNegative && word.endsWith('ewa'))
        return /^wa|^a/.test(word) ? 'topUps' : 'received';
      // "Bima Salama tuliwaongezea lini?"
      return isDone && by === 'us' && to === 'others' ? 'topUps' : undefined;
    case 'pang':
      // "Amepangiwa gari gani?", but "nataka kuwapangia safari"
      return isPassive && isDone && !isNegative ? 'took' : isWish ? null : undefined;
    case 'kos':
      // "Zimekosa dereva", but "invoice zenye kosa" and "usikosee"
      if (word.endsWith('kosa')) return isWish || isNegative ? undefined : 'without';
      return isWish ? null : undefined;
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
      // "Tunaomba" is polite, and "nimeombwa" tells why somebody asks.
      return isWish || (isPassive && by === 'us') || /^(?:tu|ni)na/.test(word) ? null : 'requests';
    case 'idhinish':
      if (isNegative || isWish) return 'unapproved';
      // "Nani ameidhinisha?" asks for whoever did it.
      return isPassive ? 'approved' : undefined;
    case 'thibitish':
      // "Thibitisha kama imelipwa" asks, and nobody has to approve it.
      if (isWish) return isPassive ? 'unapproved' : null;
      return isNegative ? 'unapproved' : isPassive ? 'approved' : undefined;
    case 'tanguliz':
      // "Pesa tuliyotanguliza Bima Salama" lies there.
      return by === 'us' && isDone && !isNegative ? 'balance' : undefined;
    case 'andik':
      // "Diesel ya leo imeandikwa?"
      if (isPassive && isDone) return null;
      // "Jana tuliandika invoice ngapi?", "waliandika invoice zipi?"
      return (by === 'us' || word.startsWith('wa')) && isDone && !isNegative ? 'made' : undefined;
    case 'subiri':
      return isWish ? undefined : 'waiting';
    case 'hamish':
      return isWish ? undefined : 'transfers';
    case 'kat':
      // "Bima imekata"
      return isDone ? 'expired' : undefined;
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
      // "Safari zake zimetutoka ngapi?"
      if (isDone && to === 'us') return 'expenses';
      // "Tatu za mwisho kuondoka"
      if (isDone || word === 'kuondoka') return 'wentOut';
      return isWish ? undefined : 'comingFrom';
    case 'ripoti':
      return isDone && isPassive ? null : undefined;
    case 'tengenez':
      // "Ya mwisho kutengenezwa"
      if (isInfinitive && isPassive) return 'made';
      // "Gharama za kutengeneza gari", "garage ilitengeneza gari gani?"
      if (isInfinitive) return 'repair';
      return isWish ? undefined : isPassive || by === 'us' ? 'made' : 'repair';
    case 'it':
    case 'tosh':
    case 'gawany':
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
    case 'rudish':
      // "Mikopo ambayo haijarudishwa"
      if (!isPassive || isWish) return undefined;
      return isNegative ? 'unpaid' : 'paid';
    case 'shughulik':
      return isPassive || isWish || by === 'us' ? null : 'assigned';
    case 'vuk':
      // "Hazijavuka", "zinasubiri kuvuka": they still stand there.
      if (isNegative || isInfinitive) return 'atBorder';
      return isWish ? undefined : 'crossed';
    case 'anz':
      // "Nianze na yupi?"
      return isWish && /^(?:ni|tu)/.test(word) ? null : 'began';
    case 'changanu':
      return isNegative ? undefined : 'kinds';
    case 'beb':
      return 'trips';
    case 'jaz':
      if (!isDone || isNegative) return undefined;
      // "Petty cash tuliijaza lini?", but "nimejaza fomu"
      if (by === 'us') return to === 'others' ? 'topUps' : undefined;
      // "Diesel iliyojazwa" is all of it.
      if (isPassive) return null;
      // "T 355 DNJ ilijaza lita ngapi?"
      return /^(?:i|li|zi|ya)/.test(word) ? 'diesel' : undefined;
    case 'sindikiz':
      return 'escort';
    case 'posti':
      return isNegative ? 'notPosted' : undefined;
    default:
      return isWish ? null : undefined;
  }
}
