import { always, type SaidVerb, unlessNegated, unlessWished, type VerbMeanings, type VerbSays } from './saidVerb';

/** "Nimetafuta, sioni" */
const ofLookingFor = ({ isWish, isDone }: SaidVerb): VerbSays => (isWish ? 'open' : isDone ? null : undefined);

function ofTaking({ word, isNegative, isPassive, isWish }: SaidVerb): VerbSays {
  // "Invoice hazijapelekwa"
  if (isNegative) return isPassive ? 'notArrived' : undefined;
  return isWish && word !== 'kupeleka' ? 'open' : null;
}

/** What shall be done with what the records say; many of these say nothing by themselves. */
export const OF_ASKING: VerbMeanings = {
  fungu: ofLookingFor,
  tafut: ofLookingFor,
  pelek: ofTaking,
  lingan: always('compare'),
  changanu: unlessNegated('kinds'),
  jumlish: unlessNegated('amount'),
  ongoz: unlessWished('most'),
  // "Tumepiga trip ngapi?"
  pig: ({ isWish, isNegative }) => (isWish ? 'call' : isNegative ? undefined : null),
  // "Haijafanya safari"
  fany: ({ isNegative }) => (isNegative ? 'without' : null),
  // "Isipokuwa" leaves somebody out.
  kuw: ({ isDone }) => (isDone ? null : undefined),
  onyesh: unlessNegated(null),
  hitaj: unlessNegated(null),
  ti: unlessNegated(null),
  patikan: unlessNegated(null),
  it: unlessNegated(null),
  tosh: unlessNegated(null),
  gawany: unlessNegated(null),
  let: unlessNegated(null),
  ka: unlessNegated(null),
  // "Dereva kasaidiwa?" asks for just that.
  saidi: ({ isNegative, isPassive }) => (isNegative || isPassive ? undefined : null),
  andal: unlessNegated(null),
  wez: unlessNegated(null),
  husu: unlessNegated(null),
};
