import { isTown } from '@/assistant/answers/logistics/places';
import { oneOf } from '@/assistant/language/phrases';
import type { Mention, NameKind } from '@/records/matching/mentions';

export function isPlace(kind: NameKind): boolean {
  return ['place', 'origin', 'destination'].includes(kind);
}

/** Where the trucks set out. */
export const HOME = 'Dar es Salaam';

/** With whatever Swahili puts before them: "zinazoenda", "inatoka". */
const TO = `(?:\\w*(?:enda|elekea|rudi|kuja|panda)|${oneOf('hadi, mpaka, to, towards, going to, bound for, heading for, headed for, heading to, headed to, destined for')})`;
const FROM = `(?:\\w*(?:toka|ondoka)|from|out of|left|leave|leaving|departed)`;
const BEHIND = {
  to: new RegExp(`\\b${TO}(?:\\s+kwa)?\\s*$`, 'i'),
  from: new RegExp(`\\b${FROM}(?:\\s+kwa)?\\s*$`, 'i'),
};
/** "Yanayopanda Lubumbashi" go there, and grow no dearer. */
export const isClimbedTo =
  (words: string) =>
  ({ from, meant }: Mention): boolean =>
    /panda\s+$/i.test(words.slice(0, from)) && meant.some(({ kind }) => isPlace(kind));
/** "Wakala wa mpaka Kasumbalesa", "zilizo mpaka Kasumbalesa" are at that border, and go nowhere. */
const OF_BORDER = /\b(?:[wyzl]a|zilizo|yaliyo|waliyo|walio|iliyo|aliye)\s+mpaka\s*$/i;
/** "Safari za Lubumbashi", "cargo for Lubumbashi" go there, unless something else is said. */
const TRIPS_OF =
  /\b(?:(?:safari|trips?)\s+(?:[zy]a|for)|(?:mi?zigo|shehena)\s+[wy]a|(?:loads?|cargo|shipments?)\s+for)\s+$/i;
/** "Tulipeleka mizigo Lubumbashi", "Lubumbashi tulipeleka mara ngapi?" */
const BRINGS = '\\w*(?:peleka|pelekea|safirisha|tuma|tumwa|took|taken|delivered|sent)';
const BROUGHT = new RegExp(`\\b${BRINGS}(?:\\s+(?!kwa\\b)[\\p{L}]+){0,2}\\s*$`, 'iu');
const BROUGHT_ON = new RegExp(`^\\s*(?:tu|wa|a)${BRINGS}\\b`, 'i');
/** "Lubumbashi tumeenda mara ngapi?", where no other town is named behind it */
const WENT_THERE =
  /^\s*(?:\p{L}+\s+){0,2}?(?:tu|wa|a|i|zi|ya|li)(?:li|me(?:sha)?|na)(?:ku)?(?:yo|zo|lo|ye|o)?enda(?!\p{L})/iu;
const GOES_ON = new RegExp(`^\\s*${TO}\\b(?!\\s+(?:sasa|leo|hivi|now|today))`, 'i');

/** "Iko Kibaha", "zilizo Morogoro": something is there, whoever else has the town in his name. */
const AT =
  /\b(?:(?:i|zi|li|ya|yu|a|wa|ki|vi)(?:li)?(?:yo|zo|lo|ye|o)?[kp]o|zilizo|yaliyo|iliyo|lililo|aliye|kwenye|katika|hapo|huko|karibu na|at|in|near)\s*$/i;

/** "Morogoro road" leads there, and is nobody in that town. */
const ITS_ROAD = /\b(?:barabara|njia|highway|road)(?:\s+(?:kuu|kubwa))?\s+(?:ya|to)\s+$/i;
const IS_ROAD = /^\s+(?:road|rd|highway)\b/i;

/** "Tulitoa dollars kuweka collections", "left dollars for collections" */
const INTO_ACCOUNT = /\b(?:ku(?:pelek|wek|ingiz)\w+|(?<!\bsame\s)for|into)\s+(?:the\s+|our\s+)?$/i;
const isAccount = ({ meant }: Mention) => meant.every(({ kind }) => kind === 'bank');

/** Of two accounts, one of which the money left or reached, the other is on the other side. */
function withBothSides(mentions: readonly Mention[]): readonly Mention[] {
  const sides = mentions.map(({ meant }) => meant[0]?.side);
  const [known, another] = sides.filter((side) => side !== undefined);
  if (mentions.length !== 2 || !mentions.every(isAccount) || !known || another) return mentions;
  const side = known === 'to' ? 'from' : 'to';
  return mentions.map((mention, at) =>
    sides[at] ? mention : { ...mention, meant: mention.meant.map((name) => ({ ...name, side })) },
  );
}

/** "How much cash is left at Tunduma?" asks for the till there. */
const CASH_IN = /\bcash\s+(?:(?:do|does|is|was|we|have|left|there|remaining|now)\s+)*(?:in|at)\s+$/i;

/** "Dar Lilongwe", "Dar - Lilongwe": one road. */
const BESIDE = /^[\s–—-]+$/;

/** "Lubumbashi na Lusaka", "Ndola, Lusaka or Kigali" */
const JOINED = /^\s*(?:,|&|\/|,?\s*(?:na|and|au|ama|or|pamoja na|plus)(?:\s+(?:[zywl]a|for|to))?)\s*$/i;

/** "Tulipeleka mizigo Lubumbashi na Lusaka": what is said of the one town is said of both. */
function withSameEnd(mentions: readonly Mention[], words: string): readonly Mention[] {
  const endOf = (mention: Mention | undefined) =>
    mention?.meant.map(({ kind }) => kind).find((kind) => kind === 'origin' || kind === 'destination');
  const areJoined = (a: Mention | undefined, b: Mention | undefined) =>
    a !== undefined && b !== undefined && JOINED.test(words.slice(a.to, b.from));
  const all: Mention[] = [];
  for (const [at, mention] of mentions.entries()) {
    const [before, after] = [all.at(-1), mentions[at + 1]];
    const end = (areJoined(before, mention) && endOf(before)) || (areJoined(mention, after) && endOf(after));
    const meant = mention.meant.map((name) => (end && name.kind === 'place' ? { ...name, kind: end } : name));
    all.push(end ? { ...mention, meant } : mention);
  }
  return all;
}

/**
 * "Za Dar kwenda Lubumbashi": which end of the road a place is, and on which side of a transfer somebody stands. Without
 * such a word, something is there.
 */
export function withPlaceRoles(mentions: readonly Mention[], words: string): readonly Mention[] {
  const isPlace = ({ meant }: Mention) => meant.some(({ kind }) => kind === 'place');
  const areOneRoad = (a: Mention | undefined, b: Mention | undefined) =>
    a !== undefined && b !== undefined && isPlace(a) && isPlace(b) && BESIDE.test(words.slice(a.to, b.from));
  const withRoles = mentions.map((mention, at): Mention => {
    const before = words.slice(0, mention.from);
    const places = mention.meant.concat(mention.also ?? []).filter(({ kind }) => kind === 'place');
    const name = words.slice(mention.from, mention.to);
    const isThere = AT.test(before) || ITS_ROAD.test(before) || IS_ROAD.test(words.slice(mention.to));
    if (isAccount(mention) && CASH_IN.test(before)) return mention;
    if ((isTown(name) || mention.meant.every(({ kind }) => kind === 'place')) && isThere) {
      return { ...mention, meant: places.length > 0 ? places : [{ kind: 'place', name, id: '' }] };
    }
    const role: NameKind | null =
      (BEHIND.to.test(before) && !OF_BORDER.test(before)) ||
      (isAccount(mention) && INTO_ACCOUNT.test(before)) ||
      areOneRoad(mentions[at - 1], mention) ||
      (isPlace(mention) && (BROUGHT.test(before) || BROUGHT_ON.test(words.slice(mention.to)))) ||
      (isPlace(mention) && !mentions.slice(at + 1).some(isPlace) && WENT_THERE.test(words.slice(mention.to)))
        ? 'destination'
        : BEHIND.from.test(before) || GOES_ON.test(words.slice(mention.to)) || areOneRoad(mention, mentions[at + 1])
          ? 'origin'
          : isPlace(mention) && TRIPS_OF.test(before)
            ? 'destination'
            : null;
    if (!role) return mention;
    const side = role === 'destination' ? 'to' : 'from';
    return {
      ...mention,
      meant: mention.meant.map((name) => (name.kind === 'place' ? { ...name, kind: role } : { ...name, side })),
    };
  });
  return withBothSides(withSameEnd(withRoles, words));
}
