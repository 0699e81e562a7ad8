import { namesFileFormat } from '@/assistant/language/report-requests/reportFormats';
import { wrapped } from '@/core/text/wrapped';
import { beginsWithCommand } from '../language/commandWords';
import { hasQuestionWord } from '../language/questionTests';
import { createTurn, type Turn } from '../turn/turn';

const CLAUSE_ENDS = /(?=[,.;!]\s+\S)/;
const BEHIND_FORMAT = /(?<=(?<!\p{L})(?:pdf|excel|xlsx|csv|spreadsheet|picha))/iu;
const LEADS = /^[\s,.;!]+/;
/** "… nimuonyeshe mteja", "… ajionee", "… maana boss anaitaka", "… so I can print it", "… i want to post it" */
export const WHAT_FOR = new RegExp(
  wrapped`
    \s+(?=
      (?:
        maa?na|kwa sababu|kwa ajili|ili|because|so (?:that )?(?:i|we|he|she|they)|(?:ni|tu)ta\p{L}{3,}|
        (?:ni|tu)(?:ka)?(?!(?:pe|pa?tie|tumie|letee|wekee|tolee|fanyie|andikie|on(?:y)?e?sh?e)(?!\p{L}))\p{L}{2,}e|
        (?:ni|tu)(?:ka)?(?:i|zi)?(?:print|edit|save|share|forward|download)|
        (?:(?:that|and)\s+)?(?:i|we|he|she|they)(?:['’]ll|\s+(?:can|will|may|must|could|(?:want|need|have|has|wants|needs) to))|
        w?a(?:ka)?(?!(?:ke|le|pe)(?!\p{L}))\p{L}{2,}e
      )(?!\p{L})
    )
  `,
  'iu',
);
/**
 * "… nimpelekee mhasibu", "… that I can mail them" behind all that shall stand in the file. "… nione zipi zimechelewa" asks, and
 * "… that we have to pay" has no object: it chooses.
 */
const TO_DO = new RegExp(
  wrapped`
    \s+(?=
      (?:ni|tu)(?:ka)?
      (?!(?:pe|pa?tie|tumie|letee|wekee|tolee|fanyie|andikie|on(?:y)?e?sh?e|(?:zi|i|ya|wa)?(?:one|jue|angalie|hakiki)\s+\S)(?!\p{L}))
      \p{L}{2,}e(?!\p{L})|
      (?:(?:so|that|and)\s+)*(?:i|we|he|she|they)(?:['’]ll|\s+(?:can|will|may|must|could|(?:wants?|needs?|have|has) to))\s+
      \p{L}+\s+(?:it|them|him|her|this|that|these|those)(?!\p{L})
    )
  `,
  'iu',
);

/** "Pdf siwezi kuedit", "boss anaitaka leo", "I can't open it" */
export const TELLS =
  /(?<!\p{L})(?:(?:si(?!nce\b)|ha(?:i|wa|zi|tu)|ni(?:na|me|ta)|na|tu(?:na|me|ta)|a(?:na|me|ta)|wa(?:na|me|ta))(?!omb)\p{L}{3,}|nina|tuna|ana|i|he|she|they|we|it)(?!\p{L})/iu;
/** "Simu yangu inaisha chaji", "my battery is dying" */
const OF_ASKER = /^\W*(?:my\s+\p{L}+|\p{L}+\s+[ywzl]angu)\s/iu;
/** "… za dola sitaki", "… nataka za Kopa", but "anataka kuiona" */
export const CHOOSES =
  /(?<!\p{L})(?:amba\p{L}+|tu|pekee|only|ila|isipokuwa|except|without|bila|dola|usd|tzs|shilingi|(?:na|nina|tuna|ana|wana)(?:taka|hitaji|omba)\s+(?!ku)|(?:want|need)s?\s+(?!to |it\b|them\b|this\b|that\b))/iu;

/** Says why a file is wanted, by whom or until when: that chooses none of its rows. */
export const onlyTells = (said: string) =>
  (TELLS.test(said) || OF_ASKER.test(said)) && !CHOOSES.test(said) && !hasQuestionWord(said);

export const isRequest = (clause: string) => beginsWithCommand(clause.replace(LEADS, '')) || namesFileFormat(clause);

/** An order for a file without what tells its use: "nipe hiyo pdf niitume kwa group", "… as pdf, she comes at 3". */
export function withoutUse(words: string): string {
  const [first = '', ...others] = words.split(CLAUSE_ENDS);
  const isUse = (clause: string) => !isRequest(clause) && onlyTells(clause);
  const order = [first, ...others.filter((clause) => !isUse(clause))].join('');
  const use = new RegExp(`${BEHIND_FORMAT.source}${WHAT_FOR.source}`, 'iu').exec(order) ?? TO_DO.exec(order);
  const [head, tail] = use ? [order.slice(0, use.index), order.slice(use.index)] : [order, ''];
  const rest = CHOOSES.test(tail) || isRequest(tail) || hasQuestionWord(tail) ? order : head;
  return namesFileFormat(rest) ? rest : words;
}

export function withoutUseOfFile(turn: Turn): Turn {
  const rest = withoutUse(turn.words);
  return rest === turn.words ? turn : createTurn(rest, turn.session, turn.options);
}
