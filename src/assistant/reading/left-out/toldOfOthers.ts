import { beginsWithCommand } from '@/assistant/language/commandWords';
import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { wrapped } from '@/core/text/wrapped';

/** "Hapana, ile ya tarehe …", "the one from …", "sio hiyo ya …", "hela ya …" */
const POINTS_TO_DAY = new RegExp(
  wrapped`
    ^\W*(?:(?:hapana|no|ila|lakini|but|kwani|na|and)[\s,]+)*(?:(?<denied>siy?o|si|not)\s+)?
    (?:(?:(?<pointer>(?:(?:i|zi|li|ya)le|h(?:iyo|izo|ilo|ayo))(?:\s+\p{L}{3,})?|(?:the|that)(?:\s+other)?(?:\s+(?:one|bill|payment|receipt))?)|\p{L}{4,})\s+)?
    (?:[yzlw]a|of|from|on|dated)\s+(?:tarehe\s+|siku\s+ya\s+|the\s+)?$
  `,
  'iu',
);
const WAS =
  /^\s+(?:(?:i|zi|li|ya|wa)likuwa|was|were|bado|ha\p{L}{1,2}ja\p{L}+|(?:ni|is)\s+(?:tofauti|nyingine|another|different))(?!\p{L})/iu;
/** "… ni tofauti", "… tulishalipa", "… was another truck" */
const TELLS_OF_IT =
  /^\s+(?:ni|is|was|has|had|were|bado|ha\p{L}{1,2}ja\p{L}+|(?:tu|wa|ni|a|i|zi|ya|li)(?:li|me)\p{L}{2,}|(?:we|they|i|he|she)\s+\p{L}+)(?!\p{L})/iu;
/** "Ile ya tarehe 25 ndiyo hii" */
const IS_THIS_ONE = /(?<!\p{L})(?:ndiy?[oy]o?|hii|hili|this|same|moja|(?:i|zi|ya)we|should|must)(?!\p{L})/iu;

/** "Hii ni nyingine", "this is a new one", "hii ni tofauti na ile ya 295,000" */
const IS_ANOTHER = new RegExp(
  wrapped`
    ^\W*(?:(?:hapana|no)[\s,]+)?(?:(?:hii|hili|haya|this)\s+)?(?:one\s+)?(?:ni|is)\s+(?:an?\s+|malipo\s+|bili\s+)?
    (?:nyingine|mengine|lingine|mpya|tofauti|ya pili|another|new|different|separate)(?:\s+(?:one|payment|bill|kabisa|tu))*
    (?<than>\s+(?:na|kuliko|from|than|to)\s+(?:ile|hiyo|yale|the|that)(?!\p{L}).*)?\W*$
  `,
  'iu',
);

/** "Tulikuwa tumekubaliana 250 lakini wamekataa", "walisema watalipa 5m, ila wametuma nusu": it came otherwise. */
const WANTED =
  /(?<!\p{L})(?:\p{L}+(?:kubalian|taka|omba|sema|ahidi|ambiw?|pang|tegeme)a?|agreed|wanted|asked|promised|said|quoted|expected|planned)(?!\p{L}).*?[\s,]+(?:lakini|ila|but)\s+(?<came>.*)$/iu;

/** "…, hiyo ilikuwa ya HL-0294": more of the same */
const GOES_ON = /^\W*(?:hiyo|ile|hizo|zile|that(?:\s+one)?|it)\s+(?:(?:i|zi|tu|wa)li\p{L}{2,}|was|had)(?!\p{L})/iu;

const PAPER =
  /(?<!\p{L})(?:risiti|slip|stakabadhi|cheti|certificates?|receipts?|papers?|karatasi|originals?|nakala|cop(?:y|ies))(?!\p{L})/iu;
const TO_COME =
  /(?<!\p{L})(?:(?:i|zi|wa|a|ni|tu|ki|vi|ya|li)ta(?!lip)\p{L}{3,}|(?:will|['’]ll)(?!\s+(?:be\s+)?pa(?:y|id)))(?!\p{L})/iu;

/** "Subiri, risiti italetwa": nothing is booked before. */
const PUTS_OFF =
  /(?<!\p{L})(?:subiri|ngoja|wait|hold|mpaka|hadi|until|till|before|kabla|kama|if|usi\p{L}+|don['’]?t)(?!\p{L})/iu;

/** "Andika pia risiti italetwa ijumaa" */
const NOTES_IT = /(?<!\p{L})(?:i?andik[ae]|maelezo|note|write|add|ongez[ae])(?!\p{L})/iu;

/** "Risiti nyingine italetwa kesho": papers that are still to come change nothing of what was paid. */
const isOfPaperToCome = (clause: string) =>
  PAPER.test(clause) && TO_COME.test(clause) && !NOTES_IT.test(clause) && !/\d/.test(clause);

/** What is open, in its own figures and days */
export interface WhatIsOpen {
  readonly days: readonly string[];
  readonly figures: readonly number[];
  /** Does a clause say what is so already? */
  readonly isSo?: (clause: string) => boolean;
}

function cameOtherwise(clause: string, { figures }: WhatIsOpen): boolean {
  const { came } = WANTED.exec(clause)?.groups ?? {};
  return came !== undefined && readNamedAmounts(came).every(({ value }) => value !== null && figures.includes(value));
}

/** "Juzi tulimpa 50,000 nyingine" */
const GAVE_ANOTHER = /(?<!\p{L})(?:nyingine|zingine|mengine|another|other)(?!\p{L})/iu;

/** "Ya asubuhi ilikuwa nusu ya kwanza", also of today */
const WAS_EARLIER =
  /^\W*(?:(?:ile|hiyo|the one|that)\s+)?(?:[yzl]a|of|from)\s+(?:asubuhi|awali|mwanzoni|this morning|earlier)\s+(?:(?:i|zi|li|ya)(?:li|me)\p{L}{3,}|was|were)(?!\p{L})/iu;

/** "Ile ya tarehe 25 ni tofauti", "ya mwezi wa 11 bado hawajalipa", where nothing that is open is of that time */
function isOfOtherTime(clause: string, { days }: WhatIsOpen): boolean {
  const [place, another] = periodPlacesIn(clause);
  if (!place || another || days.some((day) => day >= place.period.from && day <= place.period.to)) return false;
  if (
    /^\W*$/.test(clause.slice(0, place.from)) &&
    GAVE_ANOTHER.test(clause) &&
    TELLS_OF_IT.test(clause.slice(place.to))
  )
    return true;
  const pointed = POINTS_TO_DAY.exec(clause.slice(0, place.from));
  const rest = clause.slice(place.to);
  if (!pointed || IS_THIS_ONE.test(rest)) return false;
  const { denied, pointer } = pointed.groups ?? {};
  return denied ? !/[\p{L}\d]/u.test(rest) : (pointer ? TELLS_OF_IT : WAS).test(rest);
}

/** "Last time", "mara ya mwisho" */
const LAST_TIME = /(?<!\p{L})(?:last time|previously|before this|mara (?:ya mwisho|iliyopita)|zamani)(?!\p{L})/iu;
/** "Walitutoza", "alijaza", "they charged", but not what the company has paid: that may be a part of the open bill. */
const OTHERS_DID =
  /(?<!\p{L})(?:(?:a|wa)(?:li|me)(?:sha)?(?!lip|pok|to[aklw]|tum|pew|kuwa|[yz]?o|ye|pig)\p{L}{3,}|(?:they|he|she)\s+(?:also\s+)?(?:charged|filled|took|bought|wanted|had|billed)|charged)(?!\p{L})/iu;
const ALSO = /(?<!\p{L})(?:pia|also|too)(?!\p{L})/iu;

/** "Mwezi uliopita walitutoza 500,000", "tarehe 27 pia alijaza": another time, and other figures or one more */
function tellsOfEarlier(clause: string, { days, figures }: WhatIsOpen): boolean {
  const [place, another] = periodPlacesIn(clause);
  const isOfOpen = place && days.some((day) => day >= place.period.from && day <= place.period.to);
  const isEarlier = LAST_TIME.test(clause) || (place !== undefined && !another && !isOfOpen);
  if (!isEarlier || !OTHERS_DID.test(clause) || beginsWithCommand(clause) || platesIn(clause).length > 0) return false;
  const rest = place ? `${clause.slice(0, place.from)} ${clause.slice(place.to)}` : clause;
  const said = (rest.match(/(?<![\p{L}\d])\d[\d,.]*/gu) ?? []).map((text) => Number(text.replaceAll(',', '')));
  return said.length > 0 ? said.every((figure) => !figures.includes(figure)) : ALSO.test(clause);
}

/** "Wataleta tarehe 5" is no day of what has come. */
const WILL_COME =
  /(?<!\p{L})(?:(?:a|wa)ta(?!lip|fadhali)\p{L}{3,}|(?:they|he|she)(?:['’]ll| will)\s+(?!pay)\p{L}+)(?!\p{L})/iu;
const NEXT = /(?<!\p{L})(?:\p{L}?ijayo|ujao|kesho|baadaye|next|tomorrow|later)(?!\p{L})/iu;
function tellsOfLater(clause: string): boolean {
  const [place, another] = dayPlacesIn(clause);
  if (!(place || NEXT.test(clause)) || another || !WILL_COME.test(clause) || NOTES_IT.test(clause)) return false;
  return !/\d/.test(place ? clause.slice(0, place.from) + clause.slice(place.to) : clause);
}

const ONLY_NO = /^\W*(?:hapana|no|nope)\W*$/i;
/** "Ndio hii ni ya pili" */
const YES_THIS = /^\W*(?:ndi[oy]+o?|yes|sawa)(?=\s+(?:hii|haya|this)\s)/iu;

const clausesIn = (words: string) => words.replace(YES_THIS, '$&,').split(/[,;.]\s+(?!(?:lakini|ila|but)\s)/);

/** Is what lies there another one than the books have? */
export const saysIsAnother = (words: string) => clausesIn(words).some((clause) => IS_ANOTHER.test(clause));

/**
 * What a reply tells of another payment or paper than those that are open: its day, amount and account are none of theirs. Null
 * where it tells of them alone.
 */
export function toldOfOthers(words: string, open: WhatIsOpen) {
  if (open.days.length === 0 || hasQuestionWord(words) || PUTS_OFF.test(words)) return null;
  const clauses = clausesIn(words);
  const isOther = clauses.map(
    (clause) =>
      open.isSo?.(clause) === true ||
      isOfPaperToCome(clause) ||
      isOfOtherTime(clause, open) ||
      WAS_EARLIER.test(clause) ||
      tellsOfEarlier(clause, open) ||
      tellsOfLater(clause) ||
      cameOtherwise(clause, open) ||
      IS_ANOTHER.exec(clause)?.groups?.than !== undefined,
  );
  if (!isOther.includes(true)) return null;
  const tellsMore = (at: number) => isOther[at - 1] === true && GOES_ON.test(clauses[at] ?? '');
  const isTold = (at: number) => isOther[at] === true || tellsMore(at) || IS_ANOTHER.test(clauses[at] ?? '');
  const joined = (isWanted: (at: number) => boolean) => clauses.filter((_, at) => isWanted(at)).join(', ');
  const rest = joined((at) => !isTold(at));
  // "Hapana, ile ya jana ilikuwa nyingine" calls nothing off, but "hapana, watatuma kesho" does.
  const isOnlyNo = ONLY_NO.test(rest) && !clauses.some((clause) => tellsOfLater(clause) || isOfPaperToCome(clause));
  return { told: joined(isTold), rest: isOnlyNo ? '' : rest };
}
