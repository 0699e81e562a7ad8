import { isOnlyAmount } from '../reading/readReplyAmount';

/** "Ndiyo, lakini badilisha kiasi …" */
const TO_CHANGE =
  /^(?:(?:(?:m|wa|i)pe(?=.*\b(?:badala|sio|siyo)\b)|kumbe|just|lakini|ila|but|except|(?:it|that) should (?:be|go to|have been)|should be|(?:i|li|u)natakiwa (?:i|ku)we|ilitakiwa iwe|(?<=badil\w*[\s,]+)(?:m|wa|i)pe|badilisha|badili|rekebisha|geuza|change|swap|reverse|weka|tumia|fanya|make it|let'?s say|tuseme|use|nimekosea|nilikosea|umekosea|si hivyo|sio hivyo|nilimaanisha|namaanisha|nimemaanisha|i meant?|actually|take it(?=\s+from)|rudisha(?=\s+(?:kiasi\s+)?\d)|nimebadili\w*(?:\s+mawazo)?|kosa|samahani|sorry|oops|aisee|on second thoughts?|do(?=\s+\d)|(?:add|ongez(?:a|ea))(?=\s+(?:a\s+)?(?:note|maelezo))|(?:(?:tu|u)?(?:ongez|punguz)[ae]|increase|reduce)(?=\s+(?:iwe|hadi|mpaka|kuwa|to)\b))\b[\s,:]*)+/i;
/** "Boss amesema tulipe 1.8m", "wao wanahitaji moja na nusu tu": who said or wants so changes nothing. */
const REPORTED =
  /^(?:(?:kumbe|ila|lakini|but)\s+)?(?:(?:(?:wao|yeye)\s+)?(?:wa|a)na(?:hitaji|taka)(?=\s+(?:\d|laki|elfu|mil|moja|mbili|tatu|nne|tano|nusu))|they (?:only\s+)?(?:need|want)(?=\s+\S*\d)|(?:\p{L}+\s+){0,2}(?:(?:a|wa)(?:me|na|li)|ka)(?:sema|ambia|agiza|omba|kubali|ruhusu)|\p{L}+\s+(?:i|li)na(?:sema|onyesha|onesha)|(?:(?:the\s+)?\p{L}+\s+){1,2}(?:(?<!should\s+)says?|said|told me))\b[\s,:]*(?:(?:kuwa|kwamba|that)\s+)?(?:(?:a|wa)(?:na|me)(?:taka|omba)\s+|(?:they|he|she) wants?\s+)?(?:(?:tu|u|ni|i|wa)(?:lip|tum|tumi|wek)e\s+)?(?=\S)/iu;

/** A reply without the one who wants it so. */
export function withoutReport(reply: string): string {
  return reply.replace(REPORTED, '');
}

const FIELD =
  '(?:the\\s+)?(?:kiasi|amount|akaunti|account|benki?|bank|supplier|tarehe|date|jina|name|maelezo|notes?|mmiliki|owner|gari|lori|truck)';
const IS_RIGHT = '(?:ni\\s+|is\\s+|iko\\s+|kiko\\s+)?(?:sahihi|sawa|sawasawa|right|correct|ok(?:ay)?|fine|good)';
/** "Kiasi sahihi lakini …", "kwa kiasi, ila …", "looks good except …": what is right changes nothing. */
const APPROVES = new RegExp(
  String.raw`^(?:(?:kwa\s+)?${FIELD}(?:\s+${IS_RIGHT})?[\s,]+|(?:na|and|samahani|everything|yote|all|looks)[\s,]+|${IS_RIGHT}[\s,]+)+(?:ila|lakini|but|except(?:\s+(?:for|that))?)[\s,]+(?=\S)`,
  'i',
);
/** "Only the supplier is wrong: Mizani", "wrong account, …" */
const IS_WRONG = new RegExp(
  String.raw`^(?:(?:only|tu|ila)\s+)?(?:${FIELD}\s+(?:(?:is|ni)\s+)?(?:wrong|makosa|kosa|mbaya|(?:sio|siyo|si)\s+(?:sahihi|sawa|hiyo|hii))|wrong\s+${FIELD})\s*[:,.–—-]+\s*(?=\S)`,
  'i',
);

/** A reply without what it says of the fields that are right, or wrong: what they shall be follows. */
export function withoutApproval(reply: string): string {
  return reply.replace(APPROVES, '').replace(IS_WRONG, '');
}

/** "Ongeza 100000" may mean a sum or the whole amount, "punguza hadi 100000" only the latter. */
const TO_ADD = /^(?:ongeza|punguza|add|increase|reduce|toa|ondoa|remove)\b\s*(?!.*\b(?:hadi|mpaka|iwe|kuwa|to)\b)/i;

/** "Make it seven hundred thousand, he is a big customer" */
const REASON_BEHIND = /[,.]\s+(?:he|she|they|it|because|since|kwa sababu|maana|kwani|ni mteja)\b[^\d]*$/i;

/** "Basi hamisha laki nane" names no other order. */
const ORDERS_AGAIN = /^(?:(?:basi|sawa|ok)\s+)*(?:hamisha|tuma|lipa|top ?up|transfer|pay|send)\s+/i;

export function withoutChangeWord(words: string): string {
  const order = words.replace(ORDERS_AGAIN, '');
  if (order !== words && isOnlyAmount(order)) return order;
  const amount = words.replace(REASON_BEHIND, '').replace(TO_CHANGE, '');
  return isOnlyAmount(amount) ? amount : words.replace(TO_CHANGE, '');
}

/** Nobody knows which amount shall be booked then. */
export function isAddition(words: string): boolean {
  return TO_ADD.test(words) && isOnlyAmount(words.replace(TO_ADD, ''));
}

const CLEARS_NOTE =
  /^(?:i?fut[ae]|i?ondo[ae]|i?to[ae]|bila|delete|remove|clear|no|without)\s+(?:(?:hayo|the)\s+)?(?:maelezo|notes?|description)(?:\s+(?:hayo|yote|yake))?[\s.!]*$/i;

/** "Futa maelezo": the record shall say nothing of what it is for. */
export function clearsNote(reply: string): boolean {
  return CLEARS_NOTE.test(reply);
}

/** "Weka 700000": a bare amount may be meant for others. */
export function changesAmount(words: string): boolean {
  const reply = withoutChangeWord(words);
  return isAddition(reply) || (reply !== words && isOnlyAmount(reply));
}

export interface Correction {
  /** What it shall be. */
  readonly meant: string;
  /** What it is not; empty where the reply doesn't say so. */
  readonly denied: string;
}

const IS = String.raw`(?:\s*,\s*|\s+(?=(?:ni|bali|iwe|but|its|it's|weka|tumia|andika|use|write|make it)\b))(?:(?:ni|ilikuwa|bali|iwe|but|its|it's|weka|tumia|andika|use|write|make it)\b\s*)*`;
const SAID_TO_BE = String.raw`(?:\s*,)?\s+(?:ni|bali|iwe|but|its|it's)\s+`;
const NOT = '(?:sio|siyo|si|not|usi(?:andike|weke|tumie|toe|peleke|lipe|hamishe|tume))';
/** The first that fits; `meant` and `denied` in any order. */
const SHAPES: readonly RegExp[] = [
  // "Sio fuel float, hiyo ni ya mafuta tu, tumia operations"
  new RegExp(
    String.raw`^${NOT}\s+(?<denied>.+?)[\s,]+(?:hiyo|hii|that|it)\b[^,;]*[,;]\s*(?:tumia|weka|use|toa|kutoka)\s+(?<meant>\S.*)$`,
    'i',
  ),
  new RegExp(
    String.raw`^(?<field>\p{L}[\p{L}\d-]*(?:\s\p{L}+)?)\s+${NOT}\s+(?<denied>.+?)${SAID_TO_BE}(?<meant>\S.*)$`,
    'iu',
  ),
  new RegExp(String.raw`^${NOT}\s+(?<denied>.+?)${IS}(?<meant>\S.*)$`, 'i'),
  // "Mpasho? Namaanisha posho"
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

/** "Badilisha PUMA iwe Kibaha"; with a label before it, the label tells which field. */
const INTO =
  /^(?!(?:kiasi|amount|tarehe|date|maelezo|notes?|month|mwezi|expense|jina|supplier|benki?|bank|akaunti|account|kutoka|from|kwenda|to|owner|mmiliki|registration|customer|mteja|receiver)\b)(?<denied>.+?)\s+(?:iwe|kuwa|to be|to)\s+(?<meant>\S.*)$/i;

const GOES_ON =
  /^(.+?)(?:\s*,\s+(?:na\s+|and\s+)?|\s+(?:na|and)\s+)((?=\D{0,20}\d|(?:tarehe|date|kutoka|from|kwenda|to|maelezo|note)\b).+)$/i;

const IS_THE_RIGHT_ONE =
  /(?<=\S)[\s,]+(?:(?:ndi(?:yo|o|ye|zo)|is|ni)\s+(?:(?:the\s+)?(?:right|correct)(?:\s+one)?|sahihi|yenyewe|mwenyewe))[\s,.]*$/i;

/** "Sio PUMA ni Kibaha", "Kibaha badala ya PUMA", "badilisha iwe Kibaha". */
export function readCorrection(words: string): Correction {
  const reply = withoutChangeWord(words.trim()).replace(
    /(?:[\s,]+(?:instead|badala yake))?[\s.!]+$|\s+(?:instead|badala yake)$/i,
    '',
  );
  const shapes = reply === words.trim() ? SHAPES : [...SHAPES, INTO];
  const groups = shapes.map((shape) => shape.exec(reply)?.groups).find(Boolean);
  const { field = '', meant = reply, denied: said = '' } = groups ?? {};
  // "To Iringa, not Fundi, and 170,000"
  const [, denied = said, more = ''] = GOES_ON.exec(said) ?? [];
  // "Benk sio NMB ni CRDB", "petty ya Tunduma ndiyo sahihi, sio Dar"
  const right = meant.replace(/^(?:ni|it's|its)\s+/i, '').replace(IS_THE_RIGHT_ONE, '');
  return { meant: `${field} ${right} ${more}`.trim(), denied };
}
