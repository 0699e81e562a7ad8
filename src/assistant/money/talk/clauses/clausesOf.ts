import { saysAlso } from '@/assistant/money/draft-changes/additions';
import { withoutReport } from '@/assistant/money/draft-changes/corrections';
import { hasMoney } from '@/assistant/money/orders/orderTests';
import { purposeTold } from '@/assistant/money/talk/names-notes/notedReply';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { onlyEnds } from '@/assistant/reading/yes-no/readAnswer';
import { wrapped } from '@/core/text/wrapped';

/** What a clause begins with that says of which field it is, or that it puts another value there. */
const CHANGES = wrapped`
  (?:
    (?:i|ki|li|zi|ya)(?:we|toke|ende|ingie|andikwe|someke)|kiasi|amount|from|(?:ku)?toka|tarehe|date|maelezo|notes?|
    description|make|set|put|use|change|tumia|badili\w*|andika|only|just|
    (?:the\s+)?(?:supplier|akaunti|account|benki|bank|mmiliki|owner|truck|lori)|jana|juzi|leo|yesterday|today
  )(?!\p{L})
`;
/** "Haitoshi kwa wiki, chukua operations", "1.3m wamekata charges", but not "53,000" and "1.5m", and no list of trucks */
const CLAUSE_ENDS = new RegExp(
  wrapped`
    (?!,\s+T \d{3} [A-Z]{3}(?!\p{L}))[,;.!](?:\s+|$)|(?<!T \d{3} [A-Z]{3}),\s+|(?<=\?)\s+|\s+[–—-]\s+|\n+|
    \s+(?=(?:maana|because|kwa sababu|kwani)\s)|
    \s+(?=(?:na|and|pia|also|halafu|alafu|kisha|then|ila|lakini|but)\s+${CHANGES})|
    \s+(?=(?:kwa ?hiyo|hivyo|so)\s+(?:jumla|total|in total|\d))|(?<=\d\D*)\s+(?=lakini\s)|
    (?<=^(?:usd|tzs)?\s*\d[\d.,]*\s?(?:k|m|usd|tzs)?)\s+(?=(?:they|he|she|(?:wa|a)(?:me|li)\p{L}{3,})\s)
  `,
  'iu',
);
/** What a clause may begin with, and say nothing by it. */
const JOINS = new RegExp(
  wrapped`
    ^(?:
      (?:
        na|and|pia|also|halafu|alafu|kisha|then|ila|lakini|but|so|total(?=\s+\d)|kwa hiyo|basi|kumbe|hapana|
        la hasha|hasha|no|a+h*|o+h*|h+m+|m+h+|dah|duh|aisee|samahani|sorry|apologies|please|tafadhali
      )\s+(?!t\s?\d{3}\b)(?=\S)
    )+
  `,
  'i',
);
/** "Sahihi: Gurudumu Tyres", "the right one is …" */
const SAYS_RIGHT =
  /^(?:iliyo\s+)?(?:sahihi|usahihi|correct(?:ion)?|the (?:right|correct) one)(?:\s*:\s*|\s+(?:ni|is)\s+)(?=\S)/iu;
/** "Isitoke kwenye hela za QIM" */
const KEEPS_OUT =
  /^(?:i|zi)si(?:toke|ende|ingie|katwe)\s+(?:(?:kwenye|katika|kwa|kutoka)\s+)?(?:(?:hela|pesa|fedha|funds|salio|akaunti)\s+(?:[yzl]a\s+)?)?(?=\S)/iu;
const BEGINS_CHANGE = new RegExp(`^${CHANGES}`, 'iu');
/** "Niongeze maelezo kidogo.", "badilisha maelezo": what follows is the note. */
const ANNOUNCES_NOTE =
  /^(?:\p{L}+\s+){0,3}(?:maelezo|notes?|description)(?:\s+(?:kidogo|haya|yake|hapo|please|tafadhali|too|mengine|ya ziada))*$/iu;

/** "Sio T 742 DZG, ni T 575 DRU" says one thing, and so does "la pili si T 537 DPK. Ni T 632 DFU". */
const DENIES =
  /^(?:(?:(?:\p{L}+\s+){1,3}(?=\S+\s.*\d))?(?:sio|siyo|si|not)|badala ya|instead of|usi\p{L}+)\s(?!.*\s(?:ni|iwe|bali)\s)/iu;
/** "Hiyo T 671 DXT sio, ni T 619 DKW" */
const DENIES_LAST = /\s(?:sio|siyo|hapana)$/iu;
const SAYS_WHAT_INSTEAD =
  /^(?:ni|iwe|bali|weka|tumia|andika|use|put|its|it['’]s|i mean|i meant|(?:nili|nime|na)maanisha)\s/i;

/** The clauses of a reply, each without what joins it to the one before. A note goes on until another field is named. */
export function clausesOf(words: string): readonly string[] {
  const clauses: string[] = [];
  const parts = words.split(CLAUSE_ENDS);
  for (const [at, part] of parts.entries()) {
    const clause = withoutReport(part.trim().replace(JOINS, '').replace(SAYS_RIGHT, '').replace(KEEPS_OUT, 'sio '));
    const before = clauses.at(-1) ?? '';
    const isAnnounced = ANNOUNCES_NOTE.test(before);
    if (!clause) continue;
    const isInstead = (DENIES.test(before) || DENIES_LAST.test(before)) && SAYS_WHAT_INSTEAD.test(part.trim());
    // "Ada ya chuo, sio shule"
    const isDenied =
      before !== '' &&
      DENIES.test(clause) &&
      // "Ilishafanyika jana, usiweke tena"
      !onlyEnds(clause) &&
      !SAYS_WHAT_INSTEAD.test((parts[at + 1] ?? '').trim());
    if (isInstead || isDenied) {
      clauses.splice(-1, 1, `${before}, ${clause}`);
      continue;
    }
    // "Na T 783 DXA pia, 70k yake": what that one costs is no amount of those before it.
    const isOfAdded =
      saysAlso(before) && platesIn(before).length > 0 && platesIn(clause).length === 0 && hasMoney(clause);
    if (isOfAdded) {
      clauses.splice(-1, 1, `${before}, ${clause}`);
      continue;
    }
    if (isAnnounced) clauses.splice(-1, 1, `maelezo ${purposeTold(clause)}`);
    else if (readNote(before).note !== null && !BEGINS_CHANGE.test(clause))
      clauses.splice(-1, 1, `${before}, ${clause}`);
    else clauses.push(clause);
  }
  return clauses;
}

/** "Niongeze maelezo kidogo. Ni fedha za bati": a reply that is nothing but a note. */
export function announcedNote(words: string): string | null {
  const [only = '', another] = clausesOf(words);
  const [first = ''] = words.split(CLAUSE_ENDS);
  return !another && ANNOUNCES_NOTE.test(first.trim()) && only !== first.trim() ? only : null;
}
