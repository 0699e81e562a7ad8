import { wrapped } from '@/core/text/wrapped';
import { isTown } from '../../answers/logistics/places';
import type { NamePlace } from './recordNames';

const SORTS = ['account', 'supplier', 'owner'] as const;

/** "…, not QIM", "… badala ya Kibaha", "Not the Dar one: …", "usitoe QIM, …" */
const DENIED = new RegExp(
  wrapped`
    (?:^|[\s,;]+)(?:(?:and|na|but|ila)\s+)?(?:
      not|sio|siyo|si|badala ya|instead of|(?:u|i|tu|zi)si(?:to[ek]\p{L}*|tumi[ae]|chuku[ae]|guse)|
      (?:don['’]?t|do not)\s+(?:use|take(?:\s+(?:it|this|that))?|touch)
    )\s+(?:(?:from|in|to|kutoka|kwenye|kwenda|kwa|ya|ile|the|that)\s+)*([^,.;:\d]{2,40}?)(?:\s+one)?
    (?:\s*:|(?=[,.;]|$))
  `,
  'giu',
);

/**
 * An order without the names that it denies, where it says besides who is meant: "from HARBO operations, not QIM". Where
 * it doesn't, they may tell which of several it is.
 */
export function withoutDeniedNames(words: string, namesIn: (words: string) => readonly NamePlace[]): string {
  return words.replace(DENIED, (said, name: string) => {
    const [denied] = namesIn(name);
    const isName = denied?.from === 0 && denied.to === name.length;
    if (!isName && !isTown(name)) return said;
    const isMeant = ({ named }: NamePlace) =>
      SORTS.some((sort) => (!isName || denied.named[sort]) && named[sort]?.records.length === 1);
    return namesIn(words.replace(said, ' ')).some(isMeant) ? ' ' : said;
  });
}
