import { readVerb } from '@/assistant/language/swahiliVerbs';
import { isVerb, meaningAt } from '@/assistant/requests/said-with/askedWords';
import { wrapped } from '@/core/text/wrapped';
import type { TextWord } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';
import { countsThem } from '../settled/numbers';
import type { Figures } from './figures';
import { isRanked } from './howMany';
import { hasUnnamedSubject } from './unnamedSubject';

const THOSE_THAT =
  /\b(?:hii|hizi|hizo|hiyo|ile|zile|wale|yale|lile|yule|those|that|the)\s+\w+\s+(?:amba\w+|(?:zi|i|wa|a|ya|li)li(?:zo|yo|o|ye|lo)\w+|that|which|who)\b/i;

/** "Hizo invoice za Oktoba" */
const THOSE_OF = /\b(?:hizi|hizo|zile|those|the)\s+\w+\s+(?:za|of|from)\s+$/i;

const OF_SOMEBODY = new RegExp(wrapped`
  ^(?:
    (?:ha)?(?:a|wa|i|zi|li|ya)(?:na|me|li|mesha|ja|ka(?!unti))(?![yzl]o|ye)[a-z]{3,}|
    (?:ni|tu)(?:na|me|li|mesha)(?:m|wa)[a-z]{3,}|(?:i|li|yu|wa|zi|ya)(?:po|ko)|
    u(?:na|me|li)(?:end|tok|fik|anz|rudi)[a-z]*
  )$
`);

const saysOf = (word: TextWord | undefined) => (word && meaningAt([word.word])?.says) ?? null;

const TO_WHOM: readonly Meaning[] = ['who', 'which', 'customers', 'suppliers', 'owners', 'drivers', 'staff'];

/** "Tuliiongezea" did it to a thing, and "tuliwapa" is short. */
const WE_DO_TO = /^(?:ni|tu)(?:na|me|li|mesha)(?:mw?|wa|i(?=[ow]))(?:[a-z]{3,}|p[ae])$/;

/** "Jana tumeitolea hela ngapi?", "tumezilipia": for some thing that the verb only points at. */
const WE_DO_FOR_IT = /^(?:ni|tu)(?:na|me|li|mesha)(?:i(?!ng|sh)|zi|ya)[b-df-hj-np-tv-z][a-z]*[ei]a$/;

/** "Tuliwa-invoice ngapi?" asks of some whom it doesn't name; "tunamiliki" only sounds alike. */
function doesToSomebody(word: string): boolean {
  const verb = readVerb(word);
  return WE_DO_FOR_IT.test(word) || (WE_DO_TO.test(word) && (verb === null || verb.to === 'others'));
}

const ONE_DOES = /^(?:a(?:me|mesha|na|li)|haja)[a-z]{3,}$/;

const HAS = /^(?:ana|wana|hana|hawana)$/;

const PEOPLE: readonly (Meaning | null | undefined)[] = [
  ...(['who', 'customers', 'suppliers', 'owners', 'drivers', 'staff', 'suspended'] as const),
];

const ASKS_WHOM: readonly Meaning[] = [
  'who',
  'which',
  'customers',
  'suppliers',
  'owners',
  'trucks',
  'trips',
  'invoices',
  'orders',
  'stock',
  'staff',
];

const ASKS_WHAT = /^(?!.*\b(?:gani|ipi|zipi|yupi|yapi|which)\b).*\b(?:nini|what)\b/is;

/** "Wamebakiza zipi?": people are never called so, and who they are isn't asked. */
const THEIR_THINGS =
  /^(?!.*\b(?:nani|wateja|suppliers?|madereva|wamiliki|gari|magari)\b).*\b(?:a|wa)(?:na|me|li|mesha)[a-z]{3,}\s+(?:ipi|zipi|lipi|yapi)\b/is;

const OF_SUM: readonly (Meaning | null | undefined)[] = ['debt', 'balance', 'money', 'amount'];

/** "Wamebaki na deni gani?" asks how much it is, and nobody's name. */
const asksWhichSum = (words: readonly TextWord[]) =>
  words.some(({ word }, at) => /^(?:gani|lipi|yapi|ipi)$/.test(word) && OF_SUM.includes(saysOf(words[at - 1])));

/** "Mzigo wa nani?" and "ni ya mteja gani?" ask whose this one is. */
const WHOSE = /\b[wylz]a\s+(?:nani|(?:mteja|kampuni|supplier)\s+(?:gani|yupi|ipi))\W*$/i;

/** "Magari yaliyopo border na mizigo ya nani": those of the trucks, and of no other. */
const WITH_LOADS = /\b(?:magari|malori|trucks|lorries)\b.*\b(?:na|and)\s+mi?zigo\s/i;

/** "Ilikuwa ya safari gani?" */
const WAS_OF = /^\W*(?:na\s+)?(?:ni|(?:i|li)likuwa)\s+[yl]a\s+\S+\s+(?:gani|[iu]pi|yupi|lipi)\W*$/i;

const THEIRS = /(?<!\bpeke )\b(?:[ywzl]ake|[ywzl]ao|his|her|their)\b/i;

/** "Ankara yao ya karibuni ni ipi?": no word before it says whose. */
const THEIR_OWN =
  /^(?!.*\b(?:nani|who|gani|which|wateja|mteja|customers?|suppliers?)\b.*\b(?:[yzwl]ao|[yzwl]ake|their)\b).*\b\w+\s+(?:[yzwl]ao|[yzwl]ake)\b/i;

/** "Who is our contact there?" */
const AT_THEIRS = /\b(?:there|pale|hapo|kwao|kwake)\W*$/i;

/** "Tumenunua wapi?", "sisi tumenunua bei gani juzi?" don't say what. */
const BOUGHT_IT =
  /^\W*(?:(?:na|sisi)\s+)*tu(?:me|li)(?:i|zi|ya|li|ki|vi)?nunua\s+(?:wapi|lini|kwa nani|(?:kwa )?bei gani(?:\s+(?:leo|jana|juzi|(?:wiki|mwezi) \w+))?)\W*$/i;

/** They are named in the same breath. */
const OF_THESE = [
  // "Madereva na namba zao"
  new RegExp(
    wrapped`
      \b(?:
        madereva|wateja|wamiliki|wasambazaji|wauzaji|mawakala|wafanyakazi|watumishi|akaunti|accounts|staff|supplier|
        magari|malori|gari|lori|trela|drivers|customers|clients|owners|suppliers|trucks|wadaiwa|wadeni|debtors|
        walio\s+na|wenye
      )\s+\S+.*\b(?:zao|yao|wao|lao|zake|yake|lake|wake|kwao|kwake|their)\b
    `,
    'i',
  ),
  // "Dereva gani leseni yake imeisha?", "kuna dereva yeyote leseni yake inaisha?"
  /\b\w+\s+(?:gani|yupi|ipi|yeyote|yoyote|lolote)\s+\S+.*\b(?:[ywzl]ake|[ywzl]ao)\b/i,
  // "Nani kaomba mshahara wake mapema?"
  /\b(?:nani|who)\s+\S+.*\b(?:[ywzl]ake|his|her|their)\b/i,
  // "Which invoices are open, and what are they worth?", but "the invoices that are open for them" are somebody's.
  new RegExp(
    wrapped`
      \b(?:watu|malipo|maombi)\s+\S+.*\b(?:zao|yao)\b|
      \b(?:invoices|orders|trips|payments|accounts|debtors?|drivers?|customers?|suppliers?|trucks?|owners?)\s+(?!
        \w+\s+(?:are|is|do|does|did|have|has|was|were)\s+(?:they|he|she|it)\b|
        (?:are|is|do|does|did|have|has)\s+(?:they|he|she|it)\b
      )\S+.*\b(?<!\b(?:trips|invoices|orders|payments|trucks?)\b.*\b(?:for|from|to|with|by)\s)(?:they|them|he|she|it)\b
    `,
    'i',
  ),
  // "Expired papers only, all of them"
  /\b(?!(?:list|show|give|send|need|want)\b)[a-z]{4,}\b.*[\s,]all of (?:them|these|those)\b/i,
  // "Bima zilizoisha na madereva wao"
  new RegExp(
    wrapped`
      ^(?!.*\b(?:hizo|hizi|hao|hawa|those|these)\b).*\S+\s+\S+\s+(?:na|and|with)\s+
      (?:madereva|wamiliki|drivers|owners|(?:ma)?gari|(?:ma)?lori)\s+(?:wao|wake|lake|yake|yao)\b
    `,
    'i',
  ),
  // "Maombi ni mangapi, na jumla yake?"
  /\S+\s+\S+.*\b(?:jumla|total|thamani|idadi|kiasi|bei)\s+(?:[yzl]ake|yao)\b/i,
];

/** "Dereva wote", "driver list" */
const OF_ALL = /^(?:wote|yeyote|all|any|each|every|list|lista|orodha)$/;

/** "Bima zilizoisha, plate na dereva": what shall stand beside each of them. */
const ITS_DRIVER_TOO =
  /(?:,|\b(?:na|and|with|pamoja na))\s+(?:(?:jina la|the)\s+)?(?:dereva|driver)(?:\s*[,.;]|\W*$|\s+ni\p{L}+e\b)/iu;

const TRUCK_AND_DRIVER: readonly Meaning[] = ['trucks', 'drivers', 'count', 'amount', 'which', 'who'];

/** "Ana magari mangapi?" and "simu ya dereva" are about one, whom the words don't name: never about everybody. */
function speaksOfOne(typed: string, words: readonly TextWord[], says: ReadonlySet<Meaning>): boolean {
  const has = words.findIndex(({ word }) => HAS.test(word));
  const owner = words.slice(0, has).find(({ word }) => PEOPLE.includes(meaningAt([word])?.says));
  const isOneDriver =
    words.some(({ word }) => word === 'dereva' || word === 'driver') &&
    !words.some(({ word }) => OF_ALL.test(word)) &&
    !(ITS_DRIVER_TOO.test(typed) && [...says].some((said) => !TRUCK_AND_DRIVER.includes(said)));
  // "Posho ya dereva" is a cost, and "requests za driver" what drivers ask for; "dereva amelipwa posho" is somebody's.
  const isKind = (says.has('allowance') || says.has('requests')) && !words.some(({ word }) => ONE_DOES.test(word));
  const asksWhich =
    (['who', 'which', 'count', 'noDriver', 'hasDriver', 'average'] as const).some((said) => says.has(said)) || isKind;
  return (has >= 0 && !owner) || (isOneDriver && !asksWhich);
}

/** "Unapproved" is English. */
const ITS_DEED = /^(?:u|li|ki)(?:li|me|na)(?!cho|lo|nganish)[a-z]{2,}[aeiu]$/;

const DOES = /^(?:ana|ame|haja|hana|ali)[a-z]{3,}/;

/** "Anadaiwa kiasi gani?", "anaendesha gari gani?": one does it whom the words before it don't name. */
function doesSomething(words: readonly TextWord[]): boolean {
  // "Ulianza safari lini?"
  const thing = words.findIndex((word) => ITS_DEED.test(word.word) && saysOf(word) !== null);
  if (thing >= 0 && words.slice(0, thing).every((word) => saysOf(word) === null)) return true;
  // "Boss anataka …" only asks.
  const at = words.findIndex(
    (word) => DOES.test(word.word) && saysOf(word) !== null && (isVerb(word.word) || saysOf(word) === 'joined'),
  );
  const isPerson = ({ word }: TextWord) => PEOPLE.includes(meaningAt([word])?.says);
  return at >= 0 && !words.slice(0, at).some(isPerson) && !words.some(({ word }) => meaningAt([word])?.says === 'who');
}

/** "Lini ziliwekewa hela?": some accounts, and no customers who paid. */
const GOT_MONEY = /\b(?:i|zi|li|ya)(?:li|me(?:sha)?)(?:wek|ongez)ewa\b/i;

/** "Gari gani na sh ngapi kila moja?" doesn't say of what; trucks have a value only where one is asked for. */
const WORTH = /thamani|\bworth\b|valu|\bbei\b|\bprices?\b|\bcosts?\b/i;

const HOW_MUCH: readonly Meaning[] = ['trucks', 'amount', 'which', 'each', 'count'];

const saysOnlyHowMuch = (says: ReadonlySet<Meaning>) => [...says].every((said) => HOW_MUCH.includes(said));

const LEFT_OF = /^(?:(?:i|zi|li|ya|ki|vi|wa|a)(?:me|li)(?:yo|zo|cho|vyo)?baki|left)$/;

const OF_WHAT_IS_LEFT: readonly Meaning[] = ['balance', 'count', 'amount', 'which'];

const TOPMOST: readonly Meaning[] = ['most', 'least', 'longest'];

const WHOM: readonly Meaning[] = ['who', 'which', 'customers', 'suppliers', 'owners'];

/**
 * "Gari ngapi zinawabebea mzigo?", "gari zenye mizigo yao", "which trucks are carrying their cargo?": trucks drive for
 * somebody else.
 */
const DRIVES_FOR_THEM = new RegExp(
  wrapped`
    \b(?:[zyl]enye|(?:i|zi|li|ya)\w*beba)\s+mi?zigo\s+(?:yao|wao|yake|wake)\b|
    \b(?:i|zi|li|ya)(?:na|me(?:sha)?|li)(?:m|wa)[a-z]{3,}[ei]a\b|
    \b(?:carr(?:y|ies|ying|ied)|haul(?:s|ing|ed)?)\s+their\b
  `,
  'i',
);

const PARTIES: readonly Meaning[] = ['customers', 'suppliers', 'owners'];

/** "Iwe ya PDF, na isiwe na zilizolipwa": what was shown shall be so. */
const SHALL_BE = /^\W*(?:(?:basi|sawa|ok|hapana)\s+)*(?:(?:i|zi|ya|li)(?:si)?we|make (?:it|them))\s/i;

/** What a message says, and how much of it stands there by name or number. */
interface Spoken {
  readonly words: string;
  readonly free: readonly TextWord[];
  readonly says: Set<Meaning>;
  readonly figures: Figures;
  /** Nobody and nothing is named. */
  readonly isAlone: boolean;
}

/** "Anadaiwa kiasi gani?" is about one whom the message doesn't name. */
function isOfUnnamed({ words, free, says, figures }: Spoken): boolean {
  // "Kimebaki kingapi?" names nothing of which there may be some left.
  const isLeftOf =
    free.some(({ word }) => LEFT_OF.test(word)) && [...says].every((said) => OF_WHAT_IS_LEFT.includes(said));
  const isOfUntoldMoney =
    says.has('trucks') && says.has('amount') && saysOnlyHowMuch(says) && !WORTH.test(words) && !countsThem(words, says);
  return (
    isOfUntoldMoney ||
    isLeftOf ||
    [BOUGHT_IT, WAS_OF, SHALL_BE].some((form) => form.test(words)) ||
    // "Gari zipi zimewekewa matairi?"
    (GOT_MONEY.test(words) && !says.has('trucks')) ||
    doesSomething(free) ||
    hasUnnamedSubject(free) ||
    speaksOfOne(words, free, says) ||
    // "Order ya leo ni ya supplier gani?" names it by its day.
    (WHOSE.test(words) &&
      !WITH_LOADS.test(words) &&
      !isRanked(says) &&
      figures.amounts.length + figures.periods.length === 0)
  );
}

/** Whether it speaks of somebody or something that it doesn't name. */
export function pointsToUnnamed(spoken: Spoken): boolean {
  const { words, free, says, figures, isAlone } = spoken;
  // "Wanadaiwa nini?" asks nobody's name.
  const asksWhat = ASKS_WHAT.test(words) || THEIR_THINGS.test(words) || asksWhichSum(free);
  const asksWhom = ASKS_WHOM.some((meaning) => says.has(meaning) && !(asksWhat && meaning === 'which'));
  if (isAlone && isOfUnnamed(spoken)) says.add('that');
  const isToThem = !TO_WHOM.some((said) => says.has(said)) && free.some(({ word }) => doesToSomebody(word));
  const speaksOf = isToThem || (!asksWhom && free.some(({ word }) => OF_SOMEBODY.test(word)));
  // "Zile invoice ambazo …": what follows says which ones are meant.
  const isDefined = THOSE_THAT.test(words) || figures.times.some(({ from }) => THOSE_OF.test(words.slice(0, from)));
  const isNamedThere = !isAlone || isDefined || OF_THESE.some((form) => form.test(words));
  // "Mteja mwenye deni la zamani kuliko wote na simu yake", but no "safari yake ya mwisho"
  const isOfRanked =
    !THEIR_OWN.test(words) && TOPMOST.some((rank) => says.has(rank)) && WHOM.some((said) => says.has(said));
  const isForThem = isAlone && DRIVES_FOR_THEM.test(words) && !PARTIES.some((party) => says.has(party));
  const pointsBack =
    isForThem ||
    (!isNamedThere &&
      !isOfRanked &&
      (says.has('that') ||
        THEIRS.test(words) ||
        (says.has('contact') && AT_THEIRS.test(words)) ||
        says.has('canPay') ||
        speaksOf));
  // "It" of somebody who is named says nothing more, nor "he" in "who is our biggest debtor, and what does he owe?"
  if (isNamedThere || (isRanked(says) && asksWhom)) says.delete('that');
  return pointsBack;
}
