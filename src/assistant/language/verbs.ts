import { memoizeByText } from '@/core/text/memoizeByText';

/** What a Swahili verb says. One word contains who does something, to whom, and when. */
export interface Verb {
  readonly root: VerbRoot;
  /** Who does it: "us" for "tunamdai" (we claim money from him), "others" for "anatudai" (he claims money from us). */
  readonly by: 'us' | 'others' | null;
  /** To whom it is done, or null if the verb doesn't say so. */
  readonly to: 'us' | 'others' | null;
  readonly isNegative: boolean;
  readonly isPassive: boolean;
  /** Whether it has happened: "imeisha" (it has ended). */
  readonly isDone: boolean;
  /** Whether it's a request or an infinitive: "nitumie" (send me), "kutuma" (to send). */
  readonly isWish: boolean;
  /** Whether it's a condition: "wakilipa" (if they pay). */
  readonly isSupposed: boolean;
  /** Whether it's in the future: "zitaisha" (they will end). */
  readonly isToCome: boolean;
}

/** The stems of each verb. A "-" stands for any ending: "lip-" matches "lipa", "lipwa" and "lipia". */
const ROOTS = {
  dai: 'dai, dai-',
  // "Alipewa" (he was given) comes from another verb.
  lip: 'li(?!pew)p-',
  bakiz: 'baki, baki-, bakiz-, bakish-',
  tum: 'tum-, tumik-',
  fungu: 'fungu-',
  fung: 'fung-',
  onyesh: 'onyesh-, onesh-',
  on: 'on-',
  end: 'end-, enda, kwenda',
  endele: 'endele-',
  pelek: 'pelek-',
  pa: 'pa, pe, pat-, pew-',
  to: 'to-',
  tafut: 'tafut-',
  angali: 'angali-, angalizi-, cheki, cheki-, chek-',
  ambi: 'ambi-',
  ju: 'ju-, juz-, julish-',
  fik: 'fik-',
  ish: 'isha, kwisha, ishi-, ishe',
  chelew: 'chelew-',
  simamish: 'simamish-',
  simam: 'simam-, paki, parki, park',
  kwam: 'kwam-',
  paki: 'paki-',
  shush: 'shush-',
  endesh: 'endesh-',
  safiri: 'safiri',
  poke: 'poke-',
  kusany: 'kusany-',
  la: 'la, kula',
  posti: 'posti, post, post-',
  fany: 'fany-, fanyik-',
  anz: 'anz-',
  let: 'let-',
  ingi: 'ingi-',
  ingiz: 'ingiz-',
  gharim: 'gharim-, gharimu',
  nunu: 'nunu-',
  wez: 'wez-',
  beb: 'beb-',
  kos: 'kose-',
  agiz: 'agiz-',
  it: 'it-',
  wek: 'wek-',
  kuw: 'kuwa',
  ka: 'kaa',
  maliz: 'maliz-',
  saidi: 'saidi-',
  andal: 'andal-, tayarish-',
  pig: 'pig-',
  chuku: 'chuku-',
  andik: 'andik-',
  husu: 'husu',
  rudi: 'rudi',
  vuk: 'vuk-',
  lingan: 'lingani-, linganish-',
  omb: 'omb-',
  idhinish: 'idhinish-, idhin-, kubal-',
  subiri: 'subiri',
  hamish: 'hamish-',
  haribik: 'haribik-, pasuk-, vunjik-',
  tok: 'tok-, ondok-',
  tengenez: 'tengenez-',
  ripoti: 'ripoti-',
  ajiri: 'ajiri, ajiri-',
  kat: 'kat-',
  karibi: 'karibi-',
  hitaj: 'hitaji, hitaji-',
  vut: 'vut-',
  tembe: 'tembe-',
  ti: 'ti-',
  soge: 'soge-',
  patikan: 'patikan-',
  sem: 'sem-, taj-, uliz-, tak-, kumbuk-, sahau, fahamu, elew-, elez-, dhani, fikiri, tegeme-, siki-, som-, hakikish-',
  pand: 'pand-, ongezek-, pungu-, punguz-, shuk-',
  pitish: 'pitish-',
  pit: 'pit-',
  kata: 'kataa, katali-',
  jib: 'jib-',
  safirish: 'safirish-',
  kuj: 'kuja, elek-',
  sajil: 'sajil-',
  milik: 'milik-, milk-',
  uz: 'uz-',
  potez: 'potez-, pote',
  ongoz: 'ongoz-, zid-',
  toz: 'toz-, chaji, chaj-, charge',
  ngoj: 'ngoj-',
  kuf: 'kufa',
  onge: 'onge, onge-',
  ongez: 'ongeze-',
  lal: 'lal-',
} as const;
export type VerbRoot = keyof typeof ROOTS;

const PERSON = 'ni|u|a|tu|m|wa|i|zi|li|ya|ki|vi|yu|pa|ku';
const OTHERS = 'ni|ku|tu|wa|mw|m|i|zi|li|ya|ki|vi';
const TENSE = 'taka|ta|na|mesha|lisha|me|li|ja|ka|ki|sha|si';
const DONE: readonly string[] = ['me', 'mesha', 'lisha', 'li', 'sha', 'ka'];
const RELATIVE = 'cho|vyo|ye|yo|zo|lo|ko|po|mo|o';
const END = '(?:[iel]{0,2}|[ie]k)(?<done>w)?(?:[aei](?:ni)?)';
const US: readonly string[] = ['tu', 'ni'];
const FORMS = (Object.keys(ROOTS) as VerbRoot[]).flatMap((root) =>
  ROOTS[root].split(', ').map((stem) => ({
    root,
    form: new RegExp(
      `^(?<not>ha|si|h)?(?<by>${PERSON}|hu)?(?<tense>${TENSE})?(?:(?<=..)(?:${RELATIVE}))?(?:ku)?(?<to>${OTHERS})?${stem.replace('-', END)}$`,
    ),
  })),
);

/** English verbs that people use with Swahili prefixes: "wamepay" (they have paid), "haijaload" (it hasn't loaded). */
const BORROWED: ReadonlyMap<string, string> = new Map([
  ['pay', 'lipa'],
  ['paid', 'lipa'],
  ['expire', 'isha'],
  ['load', 'pakia'],
  ['offload', 'shusha'],
  ['delay', 'chelewa'],
  ['order', 'agiza'],
  ['call', 'pigia'],
  ['approve', 'idhinishwa'],
  ['post', 'andika'],
]);
const WITH_BORROWED = new RegExp(`^(.{2,}?)(${[...BORROWED.keys()].join('|')})$`);

/** Longer words, such as links, are neither looked up nor corrected. */
export const MAX_WORD_LENGTH = 30;

/** Null if the word isn't a verb from the list above. */
export const readVerb = memoizeByText((typed): Verb | null => {
  if (typed.length > MAX_WORD_LENGTH) return null;
  const word = typed.replace(WITH_BORROWED, (_, before, verb) => before + BORROWED.get(verb));
  for (const { root, form } of FORMS) {
    const found = form.exec(word)?.groups;
    if (!found) continue;
    const { not, by, tense, to, done } = found;
    return {
      root,
      by: tense || not ? (US.includes(by ?? '') || (not === 'si' && !by) ? 'us' : 'others') : null,
      to: to ? (US.includes(to) ? 'us' : 'others') : null,
      // "Hutumia" (usually uses) begins with "h" like a negative, but isn't one.
      isNegative: (not !== undefined && tense !== 'ka' && !/^hu(?!ja)\w+a$/.test(word)) || tense === 'si',
      isPassive: done !== undefined,
      isDone: DONE.includes(tense ?? ''),
      isWish: !tense && !not,
      isSupposed: tense === 'ki',
      isToCome: tense?.startsWith('ta') === true,
    };
  }
  return null;
});
