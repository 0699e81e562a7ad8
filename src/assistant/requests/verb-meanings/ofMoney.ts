import { type SaidVerb, unlessWished, type VerbMeanings, type VerbSays } from './saidVerb';

/** "Tunamdai", "wanadaiwa" */
function ofOwing({ by, to, isNegative, isPassive }: SaidVerb): VerbSays {
  // "Hatuwadai", "hawadaiwi"
  if (isNegative) return isPassive === (by === 'us') ? undefined : 'noDebt';
  if (isPassive) return by === 'us' ? 'owing' : 'owed';
  return to === 'us' || by !== 'us' ? 'owing' : 'owed';
}

function ofPaying({ word, by, isNegative, isPassive, isWish, isDone }: SaidVerb): VerbSays {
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
}

function ofRemaining({ word, by, isPassive }: SaidVerb): VerbSays {
  // "Tumebakiza" is what we owe, "tukabaki na ngapi?" what we have left.
  if (by === 'us' && /baki[sz]/.test(word)) return 'owing';
  // "Petty cash imebaki ngapi?" is what lies there, "wamebakiza" what they owe.
  return isPassive || !/baki[sz]/.test(word) ? 'balance' : 'owed';
}

const ofCost = ({ isInfinitive, isWish, isNegative }: SaidVerb): VerbSays => {
  if (isInfinitive) return null;
  return isWish || isNegative ? undefined : 'expenses';
};

const SENT_MONEY = /^(?:u|tu|m)(?:me(?:sha)?|li)tuma$/;

/** Invoices are sent, money is sent and used. */
function ofSending({ word, by, to, isNegative, isPassive, isWish, isDone }: SaidVerb): VerbSays {
  const isOfUse = word.includes('tumik');
  if (isNegative) {
    // "Invoice hazijatumwa", "hatujazituma kwa wateja"
    const isNotSent = (isPassive && !isOfUse) || /^hatuja(?:(?:i|zi)?tuma|(?:m|wa)tumia)$/.test(word);
    return isNotSent ? 'notArrived' : undefined;
  }
  // "Leseni itakoma kutumika"
  if (word === 'kutumika') return null;
  // "Invoice imetumwa kwa mteja?"
  if (/^(?:i|zi)(?:me|li)tumwa$|^(?:ya|li)liyotumwa$|^lililotumwa$/.test(word)) return null;
  // "Invoice zilizotumwa leo"
  if (/^(?:ili|zili)[yz]otumwa$/.test(word)) return 'made';
  // "Wamiliki walitumiwa kiasi gani?": money was sent to them.
  if (isPassive && isDone && /^w?a.*tumiwa$/.test(word)) return 'paidOut';
  // People who are "in use" still work with us.
  if (isOfUse) return /^wa/.test(word) ? null : 'expenses';
  if (isWish && !word.startsWith('hu')) return 'mail';
  // "Umetuma hela kwa Mpaka?", "Ulinzi tumewatumia ngapi?"
  if (SENT_MONEY.test(word) || (by === 'us' && to === 'others' && /(?:m|wa)tumia$/.test(word))) return 'paidOut';
  // "Gereji tunazozitumia"
  const isOfThing = to === null || /[^m](?:i|zi|li|ya)tumia$/.test(word);
  return isOfThing && /tumi/.test(word.slice(-5)) ? 'expenses' : undefined;
}

function ofBringingIn({ word, by, isNegative, isPassive, isWish, isDone, isInfinitive }: SaidVerb): VerbSays {
  // "Mara ya mwisho fedha kuingizwa": what it was, another word says.
  if (isPassive && isInfinitive) return null;
  // "Expenses zilizoingizwa"
  if (isPassive) return isDone && !isNegative ? 'made' : undefined;
  if (isWish) return undefined;
  // "Expense nilizoingiza" were entered.
  if (word.startsWith('ni')) return null;
  // What customers bring in is what they pay; trucks earn.
  return word.startsWith('wa') || by === 'us' ? 'received' : 'income';
}

function ofGiving({ word, by, to, isNegative, isDone }: SaidVerb): VerbSays {
  // "Wateja ambao hawajatupa kazi"
  if (isNegative && by === 'others' && to === 'us' && word.endsWith('tupa')) return 'without';
  // "Pesa ambazo hatujawapa"
  if (isNegative && by === 'us' && /(?:m|wa)pa$/.test(word)) return 'unpaid';
  // "Hela ambazo hatujapata"
  if (isNegative) return /^(?:hatu|ha|hawa)ja(?:i|zi)?pata$/.test(word) ? 'notArrived' : undefined;
  if (word.endsWith('pewa')) return 'took';
  // "Tuliwapa" gave money, and "tunawapa" does so each time; "nimeipata" only got something.
  return by === 'us' && (isDone || word.startsWith('tuna')) && /(?:m|wa)pa$/.test(word) ? 'paidOut' : null;
}

function ofPuttingIn({ word, by, to, isNegative, isPassive, isWish, isDone, isInfinitive }: SaidVerb): VerbSays {
  // "Mara ya mwisho kuwekewa pesa"
  if (isInfinitive && word.endsWith('ewa')) return 'received';
  // "Tumetoa pesa kuwawekea Mkuki": for whom it was.
  if (isInfinitive && to === 'others') return null;
  // "Tumewawekea suppliers ngapi?", "Mkuki wamewekewa ngapi?": they got it.
  if (isDone && !isNegative && (isPassive ? /^wa|^a/.test(word) : by === 'us') && /ekew?a$/.test(word)) return 'topUps';
  // "Sheli tunazoweka mafuta"
  if (by === 'us' && !isNegative && !isDone && !isWish) return null;
  // "Pesa inawekwa benki", "wanawekewa lita ngapi?" tell how it is always done.
  if (/^z?inawekwa$|^(?:wa|a|z?i|ya|li)nawekewa$/.test(word)) return null;
  // "Pesa iliwekwa lini?"
  return isNegative ? 'notPosted' : isDone ? 'received' : undefined;
}

function ofAdding({ word, by, to, isNegative, isPassive, isDone, isInfinitive }: SaidVerb): VerbSays {
  // "Nataka kuwaongezea hela": why somebody asks; "mara ya mwisho kuongezewa" asks when it was.
  if (isInfinitive) return word.endsWith('ewa') ? 'received' : to === 'others' ? null : undefined;
  // "Petty cash iliongezewa lini?", "Mkuki wameongezewa ngapi?"
  if (isPassive && isDone && !isNegative && word.endsWith('ewa')) return /^wa|^a/.test(word) ? 'topUps' : 'received';
  // "Fund ya Bima Salama iliongezwa lini?"
  if (isPassive && isDone && !isNegative && /^(?:i|zi|li|ya)/.test(word)) return 'received';
  // "Bima Salama tuliwaongezea lini?", "tuliongeza ngapi?"
  return isDone && by === 'us' && (to === 'others' || word.startsWith('tu')) ? 'topUps' : undefined;
}

function ofFilling({ word, by, to, isNegative, isPassive, isDone, isInfinitive }: SaidVerb): VerbSays {
  // "Mara ya mwisho kujaza", "diesel tuliyojaza" say what it is anyway.
  if (isInfinitive || /^tuli[yzl]ojaza$/.test(word)) return null;
  if (!isDone || isNegative) return undefined;
  // "Petty cash tuliijaza lini?", but "nimejaza fomu"
  if (by === 'us') return to === 'others' ? 'topUps' : word.startsWith('tu') ? null : undefined;
  // "Diesel iliyojazwa" is all of it.
  if (isPassive) return null;
  // "T 355 DNJ ilijaza lita ngapi?", "dereva alijaza wapi?"
  return 'diesel';
}

function ofSelling({ word, by, isNegative, isPassive, isWish, isDone }: SaidVerb): VerbSays {
  // "Hela ya kuuza matairi", "tairi zilizouzwa"
  if (word === 'kuuza' || (isPassive && isDone && !isNegative)) return 'income';
  if (isWish || isPassive) return undefined;
  // "Tumeuza kiasi gani?", "matairi tunayouza"
  if (by === 'us') return isNegative ? undefined : 'income';
  return 'suppliers';
}

/** "Hatujakusanya" is what is still owed. */
const ofCollecting = ({ isNegative }: SaidVerb): VerbSays => (isNegative ? 'owed' : 'received');

export const OF_MONEY: VerbMeanings = {
  dai: ofOwing,
  lip: ofPaying,
  bakiz: ofRemaining,
  tum: ofSending,
  la: ofCost,
  gharim: ofCost,
  nunu: ofCost,
  ingi: ({ isNegative }) => (isNegative ? 'notArrived' : 'received'),
  ingiz: ofBringingIn,
  pa: ofGiving,
  wek: ofPuttingIn,
  ongez: ofAdding,
  jaz: ofFilling,
  uz: ofSelling,
  // "Safari inatuachia ngapi?", but "dereva ameacha gari" and "acha hiyo"
  ach: ({ word, isNegative }) => (!isNegative && /^(?:i|zi)(?:na|me|li)/.test(word) ? 'balance' : undefined),
  // "Wauzaji wa mafuta wanashikilia hela zetu ngapi?"
  shikili: ({ isWish, isNegative }) => (isWish || isNegative ? undefined : 'balance'),
  poke: ofCollecting,
  kusany: ofCollecting,
  kop: unlessWished('loans'),
  // "Hawajaigusa hata senti", "hazijaguswa": nothing of it is paid.
  gus: ({ isNegative, isPassive }) => (isNegative ? (isPassive ? 'unpaid' : 'owed') : undefined),
  // "Nimepoteza namba yao"
  potez: ({ word, isWish }) => (word.startsWith('ni') ? null : isWish ? undefined : 'loss'),
  // What we charge is earned.
  toz: ({ by, isPassive, isWish }) => (isWish ? undefined : by === 'us' && !isPassive ? 'income' : 'expenses'),
  // "Pesa tuliyotanguliza Bima Salama" lies there.
  tanguliz: ({ by, isDone, isNegative }) => (by === 'us' && isDone && !isNegative ? 'balance' : undefined),
  // "Mikopo ambayo haijarudishwa"
  rudish: ({ isPassive, isWish, isNegative }) => (!isPassive || isWish ? undefined : isNegative ? 'unpaid' : 'paid'),
  hamish: unlessWished('transfers'),
};
