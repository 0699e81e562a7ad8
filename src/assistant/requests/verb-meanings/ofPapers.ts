import { always, type SaidVerb, unlessOrdered, unlessWished, type VerbMeanings, type VerbSays } from './saidVerb';

function ofIssuing({ word, by, isNegative, isPassive, isWish, isDone }: SaidVerb): VerbSays {
  // "Hatujatoa invoice"
  if (isNegative) return 'without';
  // "Nitolee safari zake" wants to see them, "toa safari zake" a file.
  if (isWish) return /tole[ae]$/.test(word) ? null : 'file';
  // "Account imetoa ngapi?"
  if (/^i(?:me|li)toa$/.test(word)) return 'wentOut';
  // "Huwa tunatoa lita ngapi?" tells how it is always done.
  if (word === 'tunatoa') return null;
  // "Tumetoa invoice", "imetolewa"
  return isDone && (by === 'us' || isPassive) ? 'made' : undefined;
}

function ofClosing({ word, isNegative, isPassive, isDone }: SaidVerb): VerbSays {
  if (isNegative) return 'isOpen';
  // "Trip zimefunga", "tumefunga safari ngapi", but "mpaka umefunga"
  return isPassive || (isDone && /^(?:i|zi|li|ya|tu)/.test(word)) ? 'closed' : undefined;
}

function ofApproving({ by, isNegative, isPassive, isWish, isDone }: SaidVerb): VerbSays {
  if (isNegative || isWish) return 'unapproved';
  // "Tuliowakubalia", but "nani ameidhinisha?" asks for whoever did it.
  return isPassive || (by === 'us' && isDone) ? 'approved' : undefined;
}

function ofConfirming({ isNegative, isPassive, isWish }: SaidVerb): VerbSays {
  // "Thibitisha kama imelipwa" asks, and nobody has to approve it.
  if (isWish) return isPassive ? 'unapproved' : null;
  return isNegative ? 'unapproved' : isPassive ? 'approved' : undefined;
}

function ofWriting({ word, by, isNegative, isPassive, isDone }: SaidVerb): VerbSays {
  // "Diesel ya leo imeandikwa?"
  if (isPassive && isDone) return null;
  // "Jana tuliandika invoice ngapi?", "waliandika invoice zipi?"
  return (by === 'us' || word.startsWith('wa')) && isDone && !isNegative ? 'made' : undefined;
}

function ofMaking({ word, by, isPassive, isWish, isInfinitive }: SaidVerb): VerbSays {
  // "Unaweza kunitengenezea pdf?", "mtutengenezee excel": a list is made for somebody, and no truck is mended.
  if ((isWish || isInfinitive) && !isPassive && /eze[ae]$/.test(word)) return null;
  // "Ya mwisho kutengenezwa"
  if (isInfinitive && isPassive) return 'made';
  // "Gharama za kutengeneza gari", "garage ilitengeneza gari gani?"
  if (isInfinitive) return 'repair';
  return isWish ? undefined : isPassive || by === 'us' ? 'made' : 'repair';
}

/** "Amepangiwa gari gani?", "tumemkabidhi gari gani?", but "nataka kuwapangia safari" */
const ofAssigning = ({ by, isNegative, isPassive, isWish, isDone }: SaidVerb): VerbSays =>
  (isPassive || by === 'us') && isDone && !isNegative ? 'took' : isWish ? null : undefined;

function ofLacking({ word, isNegative, isWish }: SaidVerb): VerbSays {
  // "Zimekosa dereva", but "invoice zenye kosa" and "usikosee"
  if (word.endsWith('kosa')) return isWish || isNegative ? undefined : 'without';
  return isWish ? null : undefined;
}

/** How papers, requests and people's work stand. */
export const OF_PAPERS: VerbMeanings = {
  to: ofIssuing,
  fung: ofClosing,
  idhinish: ofApproving,
  thibitish: ofConfirming,
  andik: ofWriting,
  tengenez: ofMaking,
  pang: ofAssigning,
  kos: ofLacking,
  maliz: ({ isDone, isNegative }) => (isDone ? 'closed' : isNegative ? 'isOpen' : null),
  ish: ({ isNegative, isDone }) => (isNegative ? 'isOpen' : isDone ? 'expired' : 'expiring'),
  // "Bima imekata", "bima imekufa"
  // But "tunakata bima" buys one.
  kat: ({ isDone, by }) => (by === 'us' ? null : isDone ? 'expired' : undefined),
  kuf: ({ isDone }) => (isDone ? 'expired' : undefined),
  pitish: ({ isNegative, isWish }) => (isNegative ? 'unapproved' : isWish ? undefined : 'approved'),
  jib: ({ isNegative }) => (isNegative ? 'unapproved' : null),
  kata: ({ isWish, isNegative }) => (isWish || isNegative ? undefined : 'rejected'),
  // "Kazi zilizopitiliza"
  pit: ({ word, isWish, isNegative }) => (isWish || isNegative ? undefined : word.includes('pitiliz') ? 'late' : null),
  // "Agiza" is an order itself.
  agiz: ({ isWish, isInfinitive }) => (isWish && !isInfinitive ? undefined : 'orders'),
  // "Tunaomba" is polite, and "nimeombwa" tells why somebody asks.
  omb: ({ word, by, isWish, isPassive }) =>
    isWish || (isPassive && by === 'us') || /^(?:tu|ni)na/.test(word) ? null : 'requests',
  // "Nianze na yupi?", "anzia mwenye deni kubwa"
  anz: ({ isWish, isInfinitive }) => (isWish && !isInfinitive ? null : 'began'),
  // "Kampuni iliyosajili lori"
  sajil: ({ word, isPassive }) =>
    isPassive ? 'began' : /^i(?:li|me)(?:yo)?sajili$/.test(word) ? 'companies' : undefined,
  ajiri: ({ isWish, isNegative }) => (isWish || isNegative ? undefined : 'joined'),
  simamish: ({ isPassive, isDone }) => (isPassive && isDone ? 'suspended' : undefined),
  shughulik: ({ by, isPassive, isWish }) => (isPassive || isWish || by === 'us' ? null : 'assigned'),
  ripoti: ({ isDone, isPassive }) => (isDone && isPassive ? null : undefined),
  haribik: unlessOrdered('broken'),
  pand: unlessWished('changed'),
  milik: always('owners'),
};
