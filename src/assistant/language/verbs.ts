import { oncePerText } from '@/core/text/oncePerText';

/** Who does what to whom: a Swahili verb says it in one word. */
export interface Verb {
  readonly root: VerbRoot;
  /** Who does it: "tunamdai", "anatudai". */
  readonly by: 'us' | 'others' | null;
  /** To whom it is done, where the verb says so. */
  readonly to: 'us' | 'others' | null;
  readonly isNegative: boolean;
  readonly isPassive: boolean;
  /** "Imeisha", "zilizofika": it has happened. */
  readonly isDone: boolean;
  /** "Tuma", "nitumie", "kutuma": nobody has done it yet. */
  readonly isWish: boolean;
  /** "Wakilipa": if it happens. */
  readonly isSupposed: boolean;
  /** "Zitaisha": it is still to come. */
  readonly isToCome: boolean;
}

/** With a "-", an end follows: "lip-" is "lipa", "lipwa", "lipia" and so on. */
const ROOTS = {
  dai: 'dai, dai-',
  // "Alipewa" got something.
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

/** English verbs, as people put them into Swahili ones: "wamepay", "vimeexpire", "haijaload". */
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

/** Of any word that is looked up or misspelt: a link is longer. */
export const LONGEST_WORD = 30;

/** Null for what is no verb that says something here. */
export const readVerb = oncePerText((typed): Verb | null => {
  if (typed.length > LONGEST_WORD) return null;
  const word = typed.replace(WITH_BORROWED, (_, before, verb) => before + BORROWED.get(verb));
  for (const { root, form } of FORMS) {
    const found = form.exec(word)?.groups;
    if (!found) continue;
    const { not, by, tense, to, done } = found;
    return {
      root,
      by: tense || not ? (US.includes(by ?? '') || (not === 'si' && !by) ? 'us' : 'others') : null,
      to: to ? (US.includes(to) ? 'us' : 'others') : null,
      // "Hutumia" is what somebody mostly does.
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
