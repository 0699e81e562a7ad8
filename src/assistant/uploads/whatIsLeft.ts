import { wrapped } from '@/core/text/wrapped';

/** "Ipi imebaki nje?", "nini kimebaki", "which ones are still open?", with nothing else beside it */
const ASKS_WHAT_IS_LEFT = new RegExp(
  wrapped`
    ^\W*(?:(?:je|na|sasa|ok(?:ay)?|sawa|basi|haya|so|and|now)\W+)*(?:
      (?:(?:mstari|mistari|line|gharama|malipo)\s+)?(?:ipi|zipi|upi|yapi|kipi|nini|gani)\s+(?:ndi[yoz]o\s+)?(?:bado\s+)?
      (?:\p{L}{1,2}me(?:sali|ba)ki\p{L}{0,2}|\p{L}{1,2}li(?:yo|zo|o|cho)?baki\p{L}{0,2}|(?:i|zi|u)ko nje)
      (?:\s+(?:nje|bado|nyuma|hapo|humo|kwenye (?:faili|file|list|statement)))*|
      (?:which|what)(?:['’]s|\s+(?:ones?|lines?|costs?|payments?))?\s+(?:(?:is|are|was|were)\s+)?(?:still\s+)?
      (?:left(?: out| over)?|open|outstanding|remaining|remains?|out)(?:\s+(?:now|there|on it))?
    )\W*$
  `,
  'iu',
);

export const asksWhatIsLeft = (words: string) => ASKS_WHAT_IS_LEFT.test(words);
