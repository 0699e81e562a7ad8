import type { Mention, NameKind } from '@/records/matching/mentions';

import { oneOf } from '../language/phrases';

const TO = oneOf(
  'kwenda, kuelekea, hadi, mpaka, to, towards, zinaenda, inaenda, linaenda, yanaenda, zinazoenda, inayoenda, yanayoenda, ' +
    'linaloenda, zilizoenda, zinakwenda, inakwenda, yanakwenda, zinazokwenda, inayokwenda, yanayokwenda, going to, bound for',
);
const FROM = oneOf(
  'kutoka, toka, from, zinatoka, inatoka, linatoka, yanatoka, zinazotoka, inayotoka, yanayotoka, linalotoka, zilizotoka',
);
const BEHIND = { to: new RegExp(`\\b${TO}\\s*$`, 'i'), from: new RegExp(`\\b${FROM}\\s*$`, 'i') };
const GOES_ON = new RegExp(`^\\s*${TO}\\b`, 'i');

/** "Za Dar kwenda Lubumbashi": which end of the road a place is. Without such a word, something is there. */
export function withPlaceRoles(mentions: readonly Mention[], words: string): readonly Mention[] {
  return mentions.map((mention) => {
    const before = words.slice(0, mention.from);
    const role: NameKind | null = BEHIND.to.test(before)
      ? 'destination'
      : BEHIND.from.test(before) || GOES_ON.test(words.slice(mention.to))
        ? 'origin'
        : null;
    if (!role) return mention;
    return { ...mention, meant: mention.meant.map((name) => (name.kind === 'place' ? { ...name, kind: role } : name)) };
  });
}
