/*
 * Decides whether a message returns to the file that lies open. It must begin with words of going
 * on; these are cut off, joining and pointing words are dropped, and each word that remains has to
 * fit the file, by a general word for lists and costs, a cost kind of its rows, or its name and
 * heads.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { LIST_NAMES } from '@/assistant/uploads/listNames';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';

const GOES_ON = new RegExp(
  wrapped`
    ^(?:(?:haya|ok|okay|sawa|basi|now|then|na|ndio|yes)[\s,]+)*
    (?:sasa|now|(?:tu)?endele[ae]|(?:tu)?rudi|back|continue|(?:tu)?(?:wek|ingiz|rekod|post|chapish)[ae]?|put|enter)
    \b[\s,]*
  `,
  'i',
);
const JOINS =
  /^(?:na|za|ya|wa|the|that|those|with|on|to|in|kwenye|tu|sasa|now|pia|wek[ae]|ingiz[ae]|rekodi|post|chapisha)$/;
/** "Hii", "hayo", "yale": of whichever class. */
export const POINTS_TO =
  /^(?:h(?:ii|uu|izi|aya|ili|iki|ivi|uyu|awa)|h(?:iyo|uo|izo|ayo|ilo|icho|ivyo|uyo|ao)|(?:i|u|zi|ya|li|ki|vi|yu|wa)le)$/;
const OF_FILE = new RegExp(`^(?:${LIST_NAMES}|gharama|matumizi|expenses?|costs?|magari|malori|trucks?|safari|trips?)$`);

/** "Endelea na ile file", "sasa posho", "ingiza za magari": back to the file that lies open, after something else. */
export function takesUp(words: string, { fileName, heads = '', rows }: ExpenseImportSession): boolean {
  const rest = words.replace(GOES_ON, '');
  // Where no such opening was found, replace leaves the text as it was.
  if (rest === words || /\d/.test(rest) || hasQuestionWord(words)) return false;
  const named = (rest.toLowerCase().match(/\p{L}+/gu) ?? []).filter(
    (word) => !JOINS.test(word) && !POINTS_TO.test(word),
  );
  const kinds = new Set(rows.map(({ expenseTypeLabel }) => costKindIn(expenseTypeLabel)));
  const isOfIt = (word: string) => {
    const kind = costKindIn(word);
    // Words of three letters or fewer aren't sought in the name, where includes could find them
    // inside longer words.
    return (
      OF_FILE.test(word) ||
      (kind !== null && kinds.has(kind)) ||
      (word.length > 3 && `${fileName} ${heads}`.toLowerCase().includes(word))
    );
  };
  // "Endelea" alone leaves no words, and every would be true of none, hence the test of length.
  return named.length > 0 && named.every(isOfIt);
}
