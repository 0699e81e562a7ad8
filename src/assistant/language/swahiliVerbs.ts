import { remembered } from '@/core/text/remembered';
import { isNearWord } from '@/records/matching/mentions';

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
  // "Wamekopa", but Kopa Ridge is a customer.
  kop: '(?<=..)kop-, (?<=..)kopesh-',
  dai: 'dai, dai-',
  // "Alipewa" got something.
  lip: 'li(?!pew)p-',
  bakiz: 'sali-, bak, baki, baki-, bakiz-, bakish-',
  tum: 'tum-, tumik-',
  fungu: 'fungu-',
  fung: 'fung-',
  onyesh: 'onyesh-, onesh-, chuj-',
  on: 'on-, onekan-',
  end: 'end-, enda, kwenda',
  endele: 'endele-',
  pelek: 'pelek-',
  pa: 'pa, pe, pat-, pew-',
  to: 'to-',
  tafut: 'tafut-',
  angali: 'tazam-, angali-, angalizi-, cheki, cheki-, chek-, check, check-',
  ambi: 'ambi-',
  ju: 'ju-, juz-, julish-',
  fik: 'fik-, wasili',
  ish: 'isha, kwisha, ishi-, ishe, kom-',
  chelew: 'chelew-',
  simamish: 'simamish-',
  simam: 'simam-, egesh-, paki, parki, park',
  kwam: 'kwam-',
  paki: 'paki-',
  shush: 'shush-, paku-',
  endesh: 'endesh-',
  safiri: 'safiri',
  poke: 'poke-',
  kusany: 'kusany-',
  la: 'la, kula, nyw-, kunyw-',
  posti: 'posti, post, post-',
  fany: 'fany-, fanyik-',
  anz: 'anz-, anzish-',
  let: 'let-',
  ingi: 'ingi-',
  ingiz: 'ingiz-',
  gharim: 'gharim-, gharimu, umiz-',
  nunu: 'nunu-',
  wez: 'wez-',
  beb: 'beb-',
  pang: 'pang-, kabidh-',
  kos: 'kose-, kosa',
  agiz: 'agiz-',
  it: 'it-',
  wek: 'wek-',
  kuw: 'kuwa',
  ka: 'kaa',
  maliz: 'maliz-, tatu-',
  saidi: 'saidi-, hudumi-',
  andal: 'andal-, tayarish-',
  pig: 'pig-',
  chuku: 'chuku-',
  andik: 'andik-, rekodi, rekodi-',
  husu: 'husu, husik-',
  rudi: 'rudi, reje-',
  vuk: 'vuk-',
  lingan: 'lingani-, linganish-',
  omb: 'omb-',
  thibitish: 'thibitish-',
  tanguliz: 'tanguliz-',
  idhinish: 'idhinish-, idhin-, kubal-',
  subiri: 'subiri',
  hamish: 'hami-, hamish-',
  haribik: 'haribik-, pasuk-, vunjik-, zingu-',
  tok: "tok-, ondok-, ng'o-",
  ach: 'ach-',
  tengenez: 'tengenez-',
  ripoti: 'ripoti-',
  ajiri: 'ajiri, ajiri-',
  kat: 'kat-, katwaje',
  karibi: 'karibi-',
  hitaj: 'hitaji, hitaji-',
  vut: 'vut-, unganish-, ambatanish-',
  tembe: 'tembe-',
  ti: 'ti-',
  soge: 'soge-',
  patikan: 'patikan-',
  shughulik: 'shughulik-',
  rudish: 'rudish-, rejesh-',
  sem: 'wahi, sem-, semekan-, taj-, ainish-, bainish-, orodhesh-, fafanu-, tambu-, tambulish-, uliz-, lalamik-, tak-, kumbuk-, kumbush-, sahau, fahamu, fahamish-, elew-, elez-, dhani, hisi, fikiri, tegeme-, siki-, som-, hakikish-, hakiki, hakiki-, fuatili-',
  pand: 'pand-, ongezek-, pungu-, punguz-, shuk-',
  pitish: 'pitish-',
  pit: 'pit-, pitiliz-',
  kata: 'kataa, katali-',
  jib: 'jib-, jibu',
  safirish: 'safirish-',
  kuj: 'kuja, elek-',
  sajil: 'sajil-',
  milik: 'milik-, milk-',
  uz: 'uz-',
  shikili: 'shikili-',
  potez: 'potez-, pote',
  ongoz: 'ongoz-, zid-',
  toz: 'toz-, lipish-, chaji, chaj-, charge',
  ngoj: 'ngoj-',
  kuf: 'kufa',
  onge: 'onge, onge-',
  ongez: 'ongez-',
  lal: 'lal-, pumzik-',
  gus: 'gus-',
  sasish: 'sasish-',
  tosh: 'tosha',
  gawany: 'gawany-, gawi-, gawanyikaje',
  changanu: 'changanu-',
  jaz: 'jaz-',
  jumlish: 'jumlish-, changany-',
  sindikiz: 'sindikiz-',
} as const;
export type VerbRoot = keyof typeof ROOTS;

const PERSON = 'ni|u|a|tu|m|wa|i|zi|li|ya|ki|vi|yu|pa|ku';
const OTHERS = 'ni|ku|tu|wa|mw|mu|m|i|zi|li|ya|ki|vi|u';
const TENSE = 'taka|ta|na|mesha|lisha|me|li|ja|ka|ki|sha|si';
const DONE: readonly string[] = ['me', 'mesha', 'lisha', 'li', 'sha', 'ka'];
const RELATIVE = 'cho|vyo|ye|yo|zo|lo|ko|po|mo|o';
const END = '(?:[iel]{0,2}|[ie]k)(?<done>w)?(?:[aei](?:ni|je)?)';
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
  ['cost', 'gharimu'],
  ['load', 'pakia'],
  ['offload', 'shusha'],
  ['delay', 'chelewa'],
  ['order', 'agiza'],
  ['call', 'pigia'],
  ['approve', 'idhinishwa'],
  ['post', 'andika'],
  ['repair', 'tengeneza'],
]);
/** With the end of a Swahili one, or its own: "lililorepairiwa", "inaloading" */
const WITH_BORROWED = new RegExp(`^(.{2,}?)(${[...BORROWED.keys()].join('|')})(iwa|ia|ing)?$`);

/** "Wamepay" is "wamelipa", "lililorepairiwa" is "lililotengenezwa". */
const inSwahili = (typed: string) =>
  typed.replace(WITH_BORROWED, (_, before: string, borrowed: string, end?: string) => {
    const verb = BORROWED.get(borrowed) ?? borrowed;
    return before + (end === 'iwa' ? verb.replace(/(?<!w)a$/, 'wa') : verb);
  });

const MIXED = /^((?:ha)?[a-z]{1,2}(?:me(?:sha)?|li|na|ja)(?:yo|zo|lo|ye|vyo|cho|o)?)([a-z]{6,})$/;

/** "Vilivyoexipre" */
const respelled = (typed: string) =>
  typed.replace(MIXED, (all, before: string, verb: string) => {
    const meant = [...BORROWED.keys()].find((known) => known.length >= 6 && isNearWord(verb, known));
    return meant ? before + meant : all;
  });

/** Null for what is no verb that says something here. */
export const readVerb = remembered((typed: string): Verb | null => {
  const word = inSwahili(respelled(typed));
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
