import type { NameKind, NameMention } from '@/records/matching/mentions';

import { isTown } from '../answers/logistics/places';
import { phrasePattern } from '../language/phrases';

export function isPlace(kind: NameKind): boolean {
  return ['place', 'origin', 'destination'].includes(kind);
}

/** Verbs have Swahili prefixes, as in "zinazoenda" (that go to). */
const TO = `(?:\\w*(?:enda|elekea|rudi|kuja)|${phrasePattern('hadi, mpaka, to, towards, going to, bound for')})`;
const FROM = `(?:\\w*(?:toka|ondoka)|from)`;
const BEHIND = {
  to: new RegExp(`\\b${TO}(?:\\s+kwa)?\\s*$`, 'i'),
  from: new RegExp(`\\b${FROM}(?:\\s+kwa)?\\s*$`, 'i'),
};
const GOES_ON = new RegExp(`^\\s*${TO}\\b`, 'i');

/** In "iko Kibaha" (it is in Kibaha), the town is meant, even if a company has it in its name. */
const AT =
  /\b(?:(?:i|zi|li|ya|yu|a|wa|ki|vi)(?:li)?(?:yo|zo|lo|ye|o)?[kp]o|zilizo|yaliyo|iliyo|lililo|aliye|kwenye|katika|hapo|huko|karibu na|at|in|near)\s*$/i;

/** "Dar - Lilongwe" is one route. */
const BESIDE = /^[\s–—-]+$/;

/**
 * Marks places as start or destination, as in "za Dar kwenda Lubumbashi" (from Dar to Lubumbashi), and names as the
 * sender or receiver of a transfer. At any other place, something is there now.
 */
export function withPlaceRoles(mentions: readonly NameMention[], words: string): readonly NameMention[] {
  const isPlace = ({ meant }: NameMention) => meant.some(({ kind }) => kind === 'place');
  const areOneRoad = (a: NameMention | undefined, b: NameMention | undefined) =>
    a !== undefined && b !== undefined && isPlace(a) && isPlace(b) && BESIDE.test(words.slice(a.to, b.from));
  return mentions.map((mention, at) => {
    const before = words.slice(0, mention.from);
    const places = mention.meant.concat(mention.also ?? []).filter(({ kind }) => kind === 'place');
    const name = words.slice(mention.from, mention.to);
    if ((isTown(name) || mention.meant.every(({ kind }) => kind === 'place')) && AT.test(before)) {
      return { ...mention, meant: places.length > 0 ? places : [{ kind: 'place', name, id: '' }] };
    }
    const role: NameKind | null =
      BEHIND.to.test(before) || areOneRoad(mentions[at - 1], mention)
        ? 'destination'
        : BEHIND.from.test(before) || GOES_ON.test(words.slice(mention.to)) || areOneRoad(mention, mentions[at + 1])
          ? 'origin'
          : null;
    if (!role) return mention;
    const side = role === 'destination' ? 'to' : 'from';
    return {
      ...mention,
      meant: mention.meant.map((name) => (name.kind === 'place' ? { ...name, kind: role } : { ...name, side })),
    };
  });
}
