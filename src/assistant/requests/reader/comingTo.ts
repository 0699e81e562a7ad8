import { wrapped } from '@/core/text/wrapped';
import type { Mention } from '@/records/matching/mentions';
import type { Meaning } from '../meanings';
import { saysAny } from '../settled/settling';
import { isPlace } from './placeRoles';

/** "Zinaingia Dar leo", "yanakaribia kufika Mwanza", "about to reach Dar", "coming in tomorrow" */
const COMING = new RegExp(
  wrapped`
    (?<!\p{L})(?:zi|ya|i|li|wa)na(?:yo|zo|lo|o)?(?:karibia|ingia|wasili|fika)(?!\p{L})|
    (?<!\p{L})(?:zi|ya|wa)ta(?:fika|ingia|wasili)(?!\p{L})|\bwill (?:arrive|reach|get to|be in)\b|
    (?<!\p{L})(?:karibu|karibia)\s+ku(?:fika|ingia|wasili)(?!\p{L})|
    \b(?:about to|soon|close to|near(?:ly)?)\s+(?:reach|arriv|gett?|com|enter)\p{L}*|
    \b(?:approaching|nearing|coming in(?:to)?|arriving)\b
  `,
  'iu',
);

const ON_ROAD: readonly Meaning[] = ['trucks', 'trips', 'drivers'];
const CAME: readonly Meaning[] = ['arrived', 'received', 'returning', 'where', 'underWay', 'goingTo'];

/** Which trucks are on their way to a town: nobody there has arrived yet. */
const isComing = (words: string, says: ReadonlySet<Meaning>): boolean =>
  (COMING.test(words) || says.has('arrives')) && saysAny(says, ON_ROAD);

/** Those that come to a town are none of the ones that stand there. */
export function settleComing(words: string, says: Set<Meaning>, names: readonly Mention[]): readonly Mention[] {
  const towns = names.filter(({ meant, also = [] }) => [...meant, ...also].some(({ kind }) => isPlace(kind)));
  if (towns.length !== 1 || !isComing(words, says)) return names;
  for (const said of CAME) says.delete(said);
  // Who still loads elsewhere isn't on the way.
  says.add('trips').add('notArrived').add('wentOut').add('arrives');
  return names.map((mention) => {
    const places = [...mention.meant, ...(mention.also ?? [])].filter(({ kind }) => isPlace(kind));
    return towns.includes(mention)
      ? { ...mention, meant: places.map((name) => ({ ...name, kind: 'destination' as const })) }
      : mention;
  });
}
