import { isTown } from '@/assistant/answers/logistics/places';
import { anywhere } from '@/assistant/language/phrases';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';

const IS_TILL = anywhere('cash, petty cash, taslimu');
/** It has neither cheques nor transfers, and nobody tops up a supplier from it. */
export const isTill = (account: string) => IS_TILL.test(account);

/** "Cash ya ofisi Dar", "the Dar office cash", "ofisi ya Dar imelipa" */
const OFFICE_CASH = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:(?:petty\s+)?(?:cash|keshi|taslimu|hela|pesa|fedha)\s+(?:(?:ya|za|la|of|from|in|the)\s+)*(?:ofisi(?:ni)?|office)|
      office\s+(?:petty\s+)?cash)\s+(?:(?:ya|za|la|of|in|huko|pale)\s+)*(\p{L}{3,})|
      (?:ofisi|office)\s+(?:(?:ya|of|in)\s+)?(\p{L}{3,})(?=\s+(?:i(?:me|li)lipa|paid|has paid)(?!\p{L}))|
      (\p{L}{3,})\s+office(?:['’]s)?\s+(?:petty\s+)?cash|
      cash\s+(?:to|for)\s+(?:the\s+)?(\p{L}{3,})\s+office
    )(?!\p{L})
  `,
  'giu',
);

/** "Petty ya hapa Dar", "cash ya ofisi ya Tunduma"; "cash, Dar" may be how a customer has paid. */
export const namesTill = (words: string) => /\bpetty\b/i.test(words) || words.search(OFFICE_CASH) >= 0;

/** "CASH TO TUNDUMA OFFICE": what an office has in cash lies in its till. */
export const asPettyCash = (words: string) =>
  words.replace(OFFICE_CASH, (said, ...towns: (string | undefined)[]) => {
    const town = towns.slice(0, 4).find(Boolean) ?? '';
    return isTown(town) ? `petty cash ${town}` : said;
  });

/**
 * Beside what a paper was for, an office only tells whose till has paid: "escort, petty cash Dar". Alone it may be what the money
 * was for.
 */
export const withTillsNamed = (words: string) =>
  costKindIn(words.replace(OFFICE_CASH, ' ')) === null ? words : asPettyCash(words);
