import { wrapped } from '@/core/text/wrapped';
import { hasQuestionWord } from '../../language/questionTests';
import { ASKS, any, CAN_TELL, TO_KNOW, WISHES, WORD, whole } from './asking';

const WHETHER = 'kama, iwapo, ikiwa, if, whether';
const JOINS = whole(any(`${WHETHER}, kwamba, eti, maswali, swali, kuhusu, juu ya, pia, that, questions, about`));
/** What people want to hear, and neither goods nor money; "wametuma kiasi gani?" asks for that money itself. */
const INFORMATION = whole(
  any(
    'orodha, lista?, majina, jina, namba, idadi, jumla, taarifa, ripoti, salio, faili, nakala, mchanganuo, muhtasari, ' +
      'tarehe, anwani, statement, kiasi(?! gani(?: \\p{L}+)?\\W*$), excel, pdf, spreadsheet, reports?, names?, numbers?, phone number, total, balances?, copy, file, summary, ' +
      'figures?, details, address, account (?:numbers?|details), phone numbers?, plate numbers?',
  ),
);
/** "Anaomba oda za stoo kwenye PDF" */
const INTO_FILE = String.raw`\p{L}.*\s${any('kwenye, katika, kwa, as, in, into')}\s+(?:an?\s+)?${any('excel, pdf, spreadsheet, faili')}(?!\p{L})`;
const OF_INFORMATION = String.raw`(?=(?:${any('the, an?, one, our, hiyo, ile')}\s+)?${INFORMATION}|${INTO_FILE})`;

/** "Kaniomba nimwambie … yako wapi", "ameagiza tumtajie …", but "kaniomba nimwambie Asha aje" is for others. */
const LETS_HIM_KNOW = whole(
  wrapped`
    ${any('ni, tu')}${any('m, wa')}(?:
      tajie|onyeshe|oneshe|julishe|fahamishe|orodheshee|
      (?:mw|w)?ambie(?=\s.*(?:ngapi|gani|nani|wapi|lini|nini|[iz]ipi|yupi)(?!\p{L}))
    )
  `,
);

const more = String.raw`(?:\s+(?:${JOINS}|${CAN_TELL}))*`;
const WAYS = [
  ASKS + more,
  String.raw`${WISHES}(?:\s+${JOINS})*\s+${TO_KNOW}${more}`,
  String.raw`${WISHES}${more}(?:\s+for)?\s+${OF_INFORMATION}`,
  String.raw`${WISHES}\s+${LETS_HIM_KNOW}`,
].join('|');
const ASKED_BY = new RegExp(
  String.raw`(?<=^\W*|[,.!?;]\s+|\sand\s+)(?<asker>(?:(?:${WORD}|\d+)\s+){0,7}?)(?:${WAYS})[\s,:]*(?=\S+\s+\S)`,
  'iu',
);

/** "Has Juma asked …?" is a question itself. */
const ASKS_ITSELF = /^\W*(?:has|have|did|does|do|is|are|was|were|any)(?!\p{L})/iu;
/** "Every Monday at 8 I want the list …": the day belongs to what is wanted. */
const IS_REGULAR = /(?<!\p{L})(?:kila|every|each)\s/iu;
/** "I didn't ask about trips" turns them down. */
const ASKS_NOT = /n['’]t\s|\b(?:not|never)\s|(?<!\p{L})(?:siku|sija|hatuku|haku|hawaku|haja)\p{L}+/iu;
/** "Juma anauliza kama unaweza kumpa advance": he wants no list of them. */
const WANTS_GOODS = new RegExp(
  String.raw`^\W*${any('hela, pesa, fedha, advance, mkopo, posho, likizo, mafuta, kazi, money, leave, loan')}(?:\s+\p{L}+){0,2}\W*$`,
  'iu',
);
const DOUBTS = new RegExp(whole(any(WHETHER)), 'iu');

export interface Parted {
  readonly before: string;
  readonly around: string;
  readonly asked: string;
}

/** "Juma wa accounts anauliza kama unajua …", "the boss wants to know …", "Asha anaomba orodha ya …" */
export function partedFromAsker(words: string): Parted | null {
  const found = ASKED_BY.exec(words);
  if (
    !found ||
    hasQuestionWord(found.groups?.asker ?? '') ||
    IS_REGULAR.test(found.groups?.asker ?? '') ||
    [ASKS_ITSELF, ASKS_NOT].some((test) => test.test(found[0]))
  )
    return null;
  const to = found.index + found[0].length;
  const asked = words.slice(to);
  if (WANTS_GOODS.test(asked)) return null;
  // "Invoice imelipwa" alone would tell it.
  const isDoubt = DOUBTS.test(found[0]) && !/[?!.]\s*$/.test(asked);
  return { before: words.slice(0, found.index), around: words.slice(0, to), asked: isDoubt ? `${asked}?` : asked };
}
