import {
  always,
  type SaidVerb,
  unlessNegated,
  unlessOrdered,
  unlessWished,
  type VerbMeanings,
  type VerbSays,
} from './saidVerb';

const ofStanding = ({ word, by }: SaidVerb): VerbSays =>
  // "Tunasimamia malori mangapi?" have them in hand.
  word.endsWith('simamia') && by === 'us' ? null : 'standing';

function ofGoing({ word, by, isWish, isDone, isNegative }: SaidVerb): VerbSays {
  if (word === 'kwenda') return 'goingTo';
  // "Anakwenda wapi?", "zinazoenda"; where we go, no record tells.
  if (by !== 'us' && !isNegative && /^\p{L}{1,2}na(?:[yzl]o|ye|o)?(?:kw)?enda$/u.test(word)) return 'goingTo';
  // "Mwanza tumeenda mara ngapi?"
  if (by === 'us' && word.startsWith('tu') && isDone && !isNegative) return 'trips';
  // "Ripoti iende kwenye email yangu"
  if (/^z?iende$/.test(word)) return null;
  return isWish ? 'open' : null;
}

function ofLeaving({ word, to, isNegative, isWish, isDone }: SaidVerb): VerbSays {
  // "Magari hayajaondoka", but "pesa haijatoka"
  if (isNegative) return word.includes('ondok') ? 'loading' : 'unpaid';
  // "Safari zake zimetutoka ngapi?"
  if (isDone && to === 'us') return 'expenses';
  // "Tatu za mwisho kuondoka"
  if (isDone || word === 'kuondoka') return 'wentOut';
  return isWish ? undefined : 'comingFrom';
}

function ofArriving({ word, isNegative, isDone }: SaidVerb): VerbSays {
  if (isNegative) return 'notArrived';
  // "Deni limefikia wapi?" asks how much it is.
  return isDone && !word.endsWith('fikia') ? 'arrived' : null;
}

function ofCrossing({ isNegative, isInfinitive, isWish }: SaidVerb): VerbSays {
  // "Hazijavuka", "zinasubiri kuvuka": they still stand there.
  if (isNegative || isInfinitive) return 'atBorder';
  return isWish ? undefined : 'crossed';
}

export const OF_ROAD: VerbMeanings = {
  simam: ofStanding,
  kwam: ofStanding,
  lal: always('standing'),
  soge: ({ isNegative }) => (isNegative ? 'standing' : null),
  end: ofGoing,
  kuj: unlessOrdered('goingTo'),
  tok: ofLeaving,
  fik: ofArriving,
  vuk: ofCrossing,
  rudi: (verb) => (verb.isNegative ? undefined : unlessOrdered('returning')(verb)),
  chelew: always('late'),
  // "Zimepakia leo" have been loaded, "zinapakia leo" are loading now.
  paki: (verb) => (verb.isDone ? 'loaded' : unlessOrdered('loading')(verb)),
  shush: (verb) => {
    if (verb.isNegative) return 'notOffloaded';
    return verb.isDone ? 'offloaded' : unlessOrdered('offloading')(verb);
  },
  beb: always('trips'),
  safirish: always('trips'),
  safiri: ({ isWish, isDone, isNegative }) =>
    isNegative ? 'noTrip' : isWish ? undefined : isDone ? 'trips' : 'underWay',
  // "Tuendelee na za shilingi"
  endele: ({ word, isWish }) => (isWish ? (word.startsWith('tu') ? null : undefined) : 'underWay'),
  // "Safari huchukua siku ngapi?"
  chuku: ({ isDone, isWish }) => (isDone ? 'took' : isWish ? undefined : 'lasts'),
  // "Muda wa kusubiri mpakani" is told by what it waits for.
  subiri: ({ isInfinitive, isWish }) => (isInfinitive ? null : isWish ? undefined : 'waiting'),
  ngoj: unlessWished('waiting'),
  endesh: always('drivers'),
  sindikiz: always('escort'),
  posti: ({ isNegative }) => (isNegative ? 'notPosted' : undefined),
  // "Gari ambazo hazijasasishwa leo", "imesasishwa lini?"
  sasish: ({ isNegative, isWish }) => (isNegative ? 'notPosted' : isWish ? undefined : 'seen'),
  karibi: unlessNegated(null),
  // "Gari zinazotembea"
  // "Haitembei" stands now, "halijatembea mwezi huu" has made no trip.
  tembe: ({ word, isNegative, isDone, isWish }) => {
    if (isNegative) return /^ha\w{1,2}ja/.test(word) ? 'noTrip' : 'standing';
    return isDone || isWish ? null : 'underWay';
  },
  vut: unlessNegated(null),
};
