import { isOnlyAmount } from '../reading/readReplyAmount';

/** Words that introduce a change, such as "lakini badilisha" (but change). */
const TO_CHANGE =
  /^(?:(?:(?:m|wa|i)pe(?=.*\b(?:badala|sio|siyo)\b)|kumbe|just|lakini|ila|but|except|(?:it|that) should (?:be|go to|have been)|should be|(?:i|li|u)natakiwa (?:i|ku)we|ilitakiwa iwe|(?<=badil\w*[\s,]+)(?:m|wa|i)pe|badilisha|badili|rekebisha|geuza|change|swap|reverse|weka|tumia|fanya|make it|let'?s say|tuseme|use|nimekosea|nilikosea|umekosea|si hivyo|sio hivyo|nilimaanisha|namaanisha|nimemaanisha|i meant?|actually|take it(?=\s+from)|rudisha(?=\s+(?:kiasi\s+)?\d)|nimebadili\w*(?:\s+mawazo)?|kosa|samahani|sorry|oops|aisee|on second thoughts?|do(?=\s+\d)|(?:add|ongez(?:a|ea))(?=\s+(?:a\s+)?(?:note|maelezo))|(?:(?:tu|u)?(?:ongez|punguz)[ae]|increase|reduce)(?=\s+(?:iwe|hadi|mpaka|kuwa|to)\b))\b[\s,:]*)+/i;
/** Phrases that say who wants a change: "boss amesema" (the boss said), "wao wanahitaji" (they need). */
const REPORTED =
  /^(?:(?:kumbe|ila|lakini|but)\s+)?(?:(?:(?:wao|yeye)\s+)?(?:wa|a)na(?:hitaji|taka)(?=\s+(?:\d|laki|elfu|mil|moja|mbili|tatu|nne|tano|nusu))|they (?:only\s+)?(?:need|want)(?=\s+\S*\d)|(?:\p{L}+\s+){0,2}(?:(?:a|wa)(?:me|na|li)|ka)(?:sema|ambia|agiza|omba|kubali|ruhusu)|\p{L}+\s+(?:i|li)na(?:sema|onyesha|onesha)|(?:(?:the\s+)?\p{L}+\s+){1,2}(?:(?<!should\s+)says?|said|told me))\b[\s,:]*(?:(?:kuwa|kwamba|that)\s+)?(?:(?:a|wa)(?:na|me)(?:taka|omba)\s+|(?:they|he|she) wants?\s+)?(?:(?:tu|u|ni|i|wa)(?:lip|tum|tumi|wek)e\s+)?(?=\S)/iu;

export function removeReportedSpeech(reply: string): string {
  return reply.replace(REPORTED, '');
}

const FIELD =
  '(?:the\\s+)?(?:kiasi|amount|akaunti|account|benki?|bank|supplier|tarehe|date|jina|name|maelezo|notes?|mmiliki|owner|gari|lori|truck)';
const IS_RIGHT = '(?:ni\\s+|is\\s+|iko\\s+|kiko\\s+)?(?:sahihi|sawa|sawasawa|right|correct|ok(?:ay)?|fine|good)';
/** Phrases about what is right already: "kiasi sahihi lakini …" (the amount is right, but …), "looks good except …". */
const APPROVES = new RegExp(
  String.raw`^(?:(?:kwa\s+)?${FIELD}(?:\s+${IS_RIGHT})?[\s,]+|(?:na|and|samahani|everything|yote|all|looks)[\s,]+|${IS_RIGHT}[\s,]+)+(?:ila|lakini|but|except(?:\s+(?:for|that))?)[\s,]+(?=\S)`,
  'i',
);
/** Phrases that name the wrong field before its new value: "only the supplier is wrong: Mizani". */
const IS_WRONG = new RegExp(
  String.raw`^(?:(?:only|tu|ila)\s+)?(?:${FIELD}\s+(?:(?:is|ni)\s+)?(?:wrong|makosa|kosa|mbaya|(?:sio|siyo|si)\s+(?:sahihi|sawa|hiyo|hii))|wrong\s+${FIELD})\s*[:,.–—-]+\s*(?=\S)`,
  'i',
);

/** Removes what a reply says about right and wrong fields. The new values follow after it. */
export function removeApprovalWords(reply: string): string {
  return reply.replace(APPROVES, '').replace(IS_WRONG, '');
}

/**
 * "Ongeza 100000" (increase 100000) may mean by or to that amount. "Punguza hadi 100000" (reduce to 100000) is clear.
 */
const TO_ADD = /^(?:ongeza|punguza|add|increase|reduce|toa|ondoa|remove)\b\s*(?!.*\b(?:hadi|mpaka|iwe|kuwa|to)\b)/i;

/** The reason in "make it seven hundred thousand, he is a big customer" */
const REASON_BEHIND = /[,.]\s+(?:he|she|they|it|because|since|kwa sababu|maana|kwani|ni mteja)\b[^\d]*$/i;

/** "Basi hamisha laki nane" (then transfer 800,000) only changes the amount of the open draft. */
const ORDERS_AGAIN = /^(?:(?:basi|sawa|ok)\s+)*(?:hamisha|tuma|lipa|top ?up|transfer|pay|send)\s+/i;

export function removeChangeWord(words: string): string {
  const order = words.replace(ORDERS_AGAIN, '');
  if (order !== words && isOnlyAmount(order)) return order;
  const amount = words.replace(REASON_BEHIND, '').replace(TO_CHANGE, '');
  return isOnlyAmount(amount) ? amount : words.replace(TO_CHANGE, '');
}

/** True for "ongeza 100000" (increase 100000), which may mean by or to that amount. */
export function isAmountIncrease(words: string): boolean {
  return TO_ADD.test(words) && isOnlyAmount(words.replace(TO_ADD, ''));
}

const CLEARS_NOTE =
  /^(?:i?fut[ae]|i?ondo[ae]|i?to[ae]|bila|delete|remove|clear|no|without)\s+(?:(?:hayo|the)\s+)?(?:maelezo|notes?|description)(?:\s+(?:hayo|yote|yake))?[\s.!]*$/i;

/** Does the reply ask to delete the note, like "futa maelezo"? */
export function isDeleteNoteRequest(reply: string): boolean {
  return CLEARS_NOTE.test(reply);
}

/** Does the reply change the amount, like "weka 700000" (make it 700000)? A number alone may mean something else. */
export function isAmountChange(words: string): boolean {
  const reply = removeChangeWord(words);
  return isAmountIncrease(reply) || (reply !== words && isOnlyAmount(reply));
}

export interface Correction {
  /** The new value. */
  readonly meant: string;
  /** The wrong value. Empty if the reply doesn't name it. */
  readonly denied: string;
}

const IS = String.raw`(?:\s*,\s*|\s+(?=(?:ni|bali|iwe|but|its|it's|weka|tumia|andika|use|write|make it)\b))(?:(?:ni|ilikuwa|bali|iwe|but|its|it's|weka|tumia|andika|use|write|make it)\b\s*)*`;
const SAID_TO_BE = String.raw`(?:\s*,)?\s+(?:ni|bali|iwe|but|its|it's)\s+`;
const NOT = '(?:sio|siyo|si|not|usi(?:andike|weke|tumie|toe|peleke|lipe|hamishe|tume))';
/** The first pattern that fits is used. */
const SHAPES: readonly RegExp[] = [
  // "Sio fuel float, hiyo ni ya mafuta tu, tumia operations" (not fuel float, that's for fuel, use operations)
  new RegExp(
    String.raw`^${NOT}\s+(?<denied>.+?)[\s,]+(?:hiyo|hii|that|it)\b[^,;]*[,;]\s*(?:tumia|weka|use|toa|kutoka)\s+(?<meant>\S.*)$`,
    'i',
  ),
  new RegExp(
    String.raw`^(?<field>\p{L}[\p{L}\d-]*(?:\s\p{L}+)?)\s+${NOT}\s+(?<denied>.+?)${SAID_TO_BE}(?<meant>\S.*)$`,
    'iu',
  ),
  new RegExp(String.raw`^${NOT}\s+(?<denied>.+?)${IS}(?<meant>\S.*)$`, 'i'),
  // "Mpasho? Namaanisha posho" ("mpasho"? I mean "posho", the allowance)
  /^(?<denied>\S[^?]*)\?+\s*(?:(?:nili|na|nime)?maanisha|i meant?)\s+(?<meant>\S.*)$/i,
  // "Makambako I meant"
  /^(?<meant>\S[^?]*?)\s+(?:i meant?|(?:ndi\w+ )?nilimaanisha)(?<denied>)$/i,
  /^(?<denied>\S.*?)\s+(?:sio|siyo|hapana)\s*,\s*(?<meant>\S.*)$/i,
  /^(?:ondoa|toa|futa|acha|remove)\s+(?<denied>\S.*?)\s+(?:na\s+)?(?:weka|tumia|iwe|put|use)\s+(?<meant>\S.*)$/i,
  new RegExp(String.raw`^(?:badala ya|instead of)\s+(?<denied>.+?)${IS}(?<meant>\S.*)$`, 'i'),
  new RegExp(
    String.raw`^(?<meant>.+?)\s*,?\s+(?:badala ya|instead of|${NOT})\s+(?!.*,\s*(?:ni|bali)\s)(?<denied>\S.*)$`,
    'i',
  ),
  /^(?:(?:(?:hii|hiyo|hizi|hizo)\s+)?ni|iwe|kuwa|hadi|mpaka|its|it's|it(?!\s+should)|(?:it|this|that) is)\s+(?<denied>)(?<meant>\S.*)$/i,
];

/**
 * "Badilisha PUMA iwe Kibaha" (change PUMA to Kibaha). A label at the beginning, such as "kiasi" (amount), is no old
 * value.
 */
const INTO =
  /^(?!(?:kiasi|amount|tarehe|date|maelezo|notes?|month|mwezi|expense|jina|supplier|benki?|bank|akaunti|account|kutoka|from|kwenda|to|owner|mmiliki|registration|customer|mteja|receiver)\b)(?<denied>.+?)\s+(?:iwe|kuwa|to be|to)\s+(?<meant>\S.*)$/i;

const GOES_ON =
  /^(.+?)(?:\s*,\s+(?:na\s+|and\s+)?|\s+(?:na|and)\s+)((?=\D{0,20}\d|(?:tarehe|date|kutoka|from|kwenda|to|maelezo|note)\b).+)$/i;

const IS_THE_RIGHT_ONE =
  /(?<=\S)[\s,]+(?:(?:ndi(?:yo|o|ye|zo)|is|ni)\s+(?:(?:the\s+)?(?:right|correct)(?:\s+one)?|sahihi|yenyewe|mwenyewe))[\s,.]*$/i;

/**
 * Reads what a reply corrects: "sio PUMA ni Kibaha" (not PUMA but Kibaha), "badilisha iwe Kibaha" (change it to
 * Kibaha).
 */
export function readCorrection(words: string): Correction {
  const reply = removeChangeWord(words.trim()).replace(
    /(?:[\s,]+(?:instead|badala yake))?[\s.!]+$|\s+(?:instead|badala yake)$/i,
    '',
  );
  const shapes = reply === words.trim() ? SHAPES : [...SHAPES, INTO];
  const groups = shapes.map((shape) => shape.exec(reply)?.groups).find(Boolean);
  const { field = '', meant = reply, denied: said = '' } = groups ?? {};
  // In "to Iringa, not Fundi, and 170,000", only "Fundi" is wrong.
  const [, denied = said, more = ''] = GOES_ON.exec(said) ?? [];
  // "Petty ya Tunduma ndiyo sahihi, sio Dar" (petty cash Tunduma is right, not Dar)
  const right = meant.replace(/^(?:ni|it's|its)\s+/i, '').replace(IS_THE_RIGHT_ONE, '');
  return { meant: `${field} ${right} ${more}`.trim(), denied };
}
