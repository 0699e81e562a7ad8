import { isOnlyAmount } from '@/assistant/reading/amounts-days/readReplyAmount';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';

/** "Ndiyo, lakini badilisha kiasi …" */
const TO_CHANGE = new RegExp(
  wrapped`
    ^(?:
      (?:
        (?:m|wa|i)pe(?=.*\b(?:badala|sio|siyo)\b)|kumbe|just|lakini|ila|but|except|
        (?:it|that) should (?:be|go to|have been)|should be|(?:i|li|u)natakiwa (?:i|ku)we|ilitakiwa iwe|
        (?<=badil\w*[\s,]+)(?:m|wa|i)pe|badilisha|badili|rekebisha|geuza|change|swap|reverse|weka|tumia|fanya|
        make it|let'?s say|tuseme|use|nimekosea|nilikosea|umekosea|si hivyo|sio hivyo|nilimaanisha|namaanisha|
        nimemaanisha|i meant?|actually|take it(?=\s+from)|rudisha(?=\s+(?:kiasi\s+)?\d)|nimebadili\w*(?:\s+mawazo)?|
        kosa|samahani|sorry|oops|aisee|on second thoughts?|do(?=\s+\d)|
        (?:set|put|update|the)(?=\s+(?:the\s+)?(?:date|amount|account|bank|supplier|notes?)\b)|
        (?:add|ongez(?:a|ea)|na|and)(?=\s+(?:a\s+)?(?:note|maelezo))|
        (?:(?:tu|u)?(?:ongez|punguz)[ae]|increase|reduce)(?=\s+(?:iwe|hadi|mpaka|kuwa|to)\b)
      )\b[\s,:]*
    )+
  `,
  'i',
);
/** "Boss amesema tulipe 1.8m", "nimecheki statement ni 1.9m", "wao wanahitaji moja na nusu tu": who said or wants so changes nothing. */
const REPORTED = new RegExp(
  wrapped`
    ^(?:(?:kumbe|ila|lakini|but)\s+)?(?:
      (?:(?:wao|yeye)\s+)?(?:wa|a)na(?:hitaji|taka)(?=\s+(?:\d|laki|elfu|mil|moja|mbili|tatu|nne|tano|nusu))|
      (?:(?:ni|tu)me\p{L}+|i(?:['’]ve)?\s+\p{L}+ed)(?:\s\p{L}+){0,3}
      (?=\s+(?:ni|it(?:['’]?s| is| was))\s+(?:\d|laki|elfu|mil))|they (?:only\s+)?(?:need|want)(?=\s+\S*\d)|
      (?:\p{L}+\s+){0,2}(?:(?:a|wa)(?:me|na|li)|ka)(?:sema|ambia|agiza|omba|kubali|ruhusu|taka(?=\s+tu))|
      tumekubaliana(?:\s+nao|\s+na\s+\p{L}+)?|(?:(?:the\s+)?(?:risiti|slip|bili|receipt|bill))\s+(?:ni|is)(?=\s+\d)|
      \p{L}+\s+(?:i|li)na(?:sema|onyesha|onesha)|(?:(?:the\s+)?\p{L}+\s+){1,2}(?:(?<!should\s+)says?|said|told me)
    )\b[\s,:]*(?:(?:kuwa|kwamba|that)\s+)?(?:(?:a|wa)(?:na|me)(?:taka|omba)\s+|(?:they|he|she) wants?\s+)?
    (?:(?:tu|u|ni|i|wa)(?:lip|tum|tumi|wek|anz)e\s+(?:na\s+)?)?(?=\S)
  `,
  'iu',
);

/** A reply without the one who wants it so. */
export function withoutReport(reply: string): string {
  return reply.replace(REPORTED, '');
}

const FIELD =
  '(?:the\\s+)?(?:kiasi|amount|akaunti|account|benki?|bank|supplier|tarehe|date|jina|name|maelezo|notes?|mmiliki|owner|gari|lori|truck|invoice|ankara|namba|number|mwezi|month)';
const IS_RIGHT = '(?:ni\\s+|is\\s+|iko\\s+|kiko\\s+)?(?:sahihi|sawa|sawasawa|right|correct|ok(?:ay)?|fine|good)';
/** "Kiasi sahihi lakini …", "kwa kiasi, ila …", "looks good except …": what is right changes nothing. */
const APPROVES = new RegExp(
  wrapped`
    ^(?:
      (?:kwa\s+)?${FIELD}(?:\s+${IS_RIGHT})?[\s,]+|
      (?:na|and|samahani|everything|kila kitu|yote|all|looks)[\s,]+|${IS_RIGHT}[\s,]+
    )+(?:ila|lakini|but|isipokuwa|except(?:\s+(?:for|that))?)[\s,]+(?=\S)
  `,
  'i',
);
/** "Only the supplier is wrong: Mizani", "wrong account, …" */
const IS_WRONG = new RegExp(
  wrapped`
    ^(?:(?:only|tu|ila)\s+)?(?:
      ${FIELD}\s+(?:(?:is|ni)\s+)?(?:wrong|makosa|kosa|mbaya|(?:sio|siyo|si)\s+(?:sahihi|sawa|hiyo|hii|huyo|huyu))|
      wrong\s+${FIELD}
    )\s*[:,.–—-]+\s*(?=\S)
  `,
  'i',
);

/** "12m ni nyingi, weka 9m", "300 haitoshi, fanya 350": only what it shall be counts. */
const IS_NOT_FITTING = new RegExp(
  wrapped`
    ^(?:(?:kiasi|hiyo|hizo|hii|that|it|this)\s+)?(?:\S*\d\S*\s+)?(?:(?:ni|is|ilikuwa|was)\s+|(?<=it|that)['’]s\s+)?(?:
      nyingi|kubwa|ndogo|chache|kidogo|ha(?:i|zi)toshi|(?:too|so)\s+(?:much|many|little|few|low|high|small|big)|
      not enough|isn['’]t enough
    )(?:\s+(?:sana|mno|hiyo|hizo))*[\s,.;:–—-]+(?=(?:\p{L}+\s+){0,3}\S*\d)
  `,
  'iu',
);

/** A reply without what it says of the fields that are right, or wrong: what they shall be follows. */
export function withoutApproval(reply: string): string {
  return reply.replace(APPROVES, '').replace(IS_WRONG, '').replace(IS_NOT_FITTING, '');
}

/** "Ongeza 100000" may mean a sum or the whole amount, "punguza hadi 100000" only the latter. */
const TO_ADD = /^(?:ongeza|punguza|add|increase|reduce|toa|ondoa|remove)\b\s*(?!.*\b(?:hadi|mpaka|iwe|kuwa|to)\b)/i;

/** "Make it seven hundred thousand, he is a big customer" */
const REASON_BEHIND = /[,.]\s+(?:he|she|they|it|because|since|kwa sababu|maana|kwani|ni mteja)\b[^\d]*$/i;

/** "Basi hamisha laki nane" names no other order. */
const ORDERS_AGAIN = /^(?:(?:basi|sawa|ok)\s+)*(?:hamisha|tuma|lipa|top ?up|transfer|pay|send)\s+/i;

/** "Tuma 1.2m kutoka collections" below a draft that says to whom: only amount and source are others. */
const SENDS_ANEW = new RegExp(
  wrapped`
    ^(?:(?:basi|sawa|ok)\s+)*(?:tuma|hamisha|lipa|peleka|send|pay|transfer|move)\s+
    (?=\S*\d\S*(?:\s\S+)?\s+(?:kutoka|toka|from)\s+\S)(?!.*\s(?:kwa|kwenda|to|for|[yz]a|na|and)\s)
  `,
  'i',
);

export function withoutSending(words: string, draft: JsonRecord): string {
  return draft.supplierId || draft.toSupplierId ? words.replace(SENDS_ANEW, '') : words;
}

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

const IS_RATHER =
  "ni|ilikuwa|bali|iwe|but|its|it's|weka|tumia|andika|use|write|make it|i mean|i meant|(?:nili|nime|na)maanisha|hapana";
const IS = String.raw`(?:\s*,\s*|[.;]\s+|\s+(?=(?:${IS_RATHER})\b))(?:(?:${IS_RATHER})\b\s*)*`;
const SAID_TO_BE = String.raw`(?:\s*,)?\s+(?:ni|bali|iwe|but|its|it's)\s+`;
const NOT = '(?:sio|siyo|si|not|usi(?:andike|weke|tumie|toe|peleke|lipe|hamishe|tume))';
/** The first that fits; `meant` and `denied` in any order. */
const SHAPES: readonly RegExp[] = [
  // "Not the Dar one: Tunduma"
  new RegExp(String.raw`^${NOT}\s+(?<denied>[^:]+?)\s*:\s*(?<meant>\S.*)$`, 'i'),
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
  // "Gurudumu hapana, Kibaha", "QIM no. Use Mizani", but not "invoice no. 12"
  new RegExp(
    String.raw`^(?<denied>\S.*?)\s+(?:(?:sio|siyo|hapana|no(?!\W*\d))\s*[,.;:–—-]+|hapana)\s*(?:(?:${IS_RATHER})\b\s*)*(?<meant>\S.*)$`,
    'i',
  ),
  // "Kibaha. Gurudumu hapana"
  /^(?<meant>\S[^,.;]*)[,.;]\s+(?<denied>[^,.;]+?)\s+(?:sio|siyo|hapana|no)$/i,
  /^(?:ondoa|toa|futa|acha|remove)\s+(?<denied>\S.*?)\s+(?:na\s+)?(?:weka|tumia|iwe|put|use)\s+(?<meant>\S.*)$/i,
  new RegExp(String.raw`^(?:badala ya|instead of)\s+(?<denied>.+?)${IS}(?<meant>\S.*)$`, 'i'),
  new RegExp(
    String.raw`^(?<meant>.+?)\s*,?\s+(?:badala ya|instead of|${NOT})\s+(?!.*,\s*(?:ni|bali)\s)(?<denied>\S.*)$`,
    'i',
  ),
  new RegExp(
    wrapped`
      ^(?:
        (?:(?:hii|hiyo|hizi|hizo)\s+)?ni|iwe|kuwa|hadi|
        mpaka(?=\s+(?:(?:kiasi|jumla|tzs|tsh)\s+)?(?:\d|laki|elfu|mil|mia|nusu))|its|it's|it(?!\s+should)|
        (?:it|this|that) is
      )\s+(?<denied>)(?<meant>\S.*)$
    `,
    'i',
  ),
];

/** "Badilisha PUMA iwe Kibaha"; with a label before it, the label tells which field. */
const INTO = new RegExp(
  wrapped`
    ^(?!
      (?:
        kiasi|amount|tarehe|date|maelezo|notes?|month|mwezi|expense|jina|supplier|benki?|bank|akaunti|account|
        kutoka|from|kwenda|to|owner|mmiliki|registration|customer|mteja|receiver
      )\b
    )(?<denied>.+?)\s+(?:iwe|kuwa|to be|to)\s+(?<meant>\S.*)$
  `,
  'i',
);

const GOES_ON =
  /^(.+?)(?:\s*,\s+(?:na\s+|and\s+)?|\s+(?:na|and)\s+)((?=\D{0,20}\d|(?:tarehe|date|kutoka|from|kwenda|to|maelezo|note)\b).+)$/i;

const IS_THE_RIGHT_ONE = new RegExp(
  wrapped`
    (?<=\S)[\s,]+(?:
      ndi\w+\s+(?:wa|a|i|zi|li|ya)li(?:o|ye|yo|zo|lo)\w+|
      (?:ndi(?:yo|o|ye|zo|lo)|is|was|ni|ilikuwa)\s+(?:
        (?:the\s+)?(?:right|correct)(?:\s+one)?|sahihi|yenyewe|mwenyewe|
        (?:the one\s+|[yzlw]a\s+)(?:to pay|kulipa|kulipwa)
      )
    )[\s,.]*$
  `,
  'i',
);

/** "150 ilikuwa sahihi" says what it shall be. */
export const asTheRightOne = (clause: string) => clause.replace(IS_THE_RIGHT_ONE, '');

/** "Ni Kibaha", "wanaodai ni Kibaha", "the one who is owed is Kibaha" */
const IT_IS =
  /^(?:(?:(?:a|wa|i|zi)(?:na|li)(?:ye|o|yo|zo)\p{L}{2,}|the ones? (?:who|that)(?:\s\p{L}+){1,3}?)\s+(?:ni|is|are)|ni|it's|its)\s+/iu;

/** "The Dar one" */
const THE_ONE = /^(?:the|that)\s+(\S.*?)\s+one$/i;

const SAYING = '(?:sem|andik|taj|maanish|tak(?=a\\s+(?:\\S*\\d|laki|elfu|mil)))';
/** "Sikusema 500k, nimesema 600k", "I didn't say 500k, I said 600k" */
const DID_NOT_SAY = new RegExp(
  String.raw`(?<!\p{L})(?:si(?:ku|ja)${SAYING}a|i\s+(?:did(?:n['’]?t| not)|never)\s+(?:say|said|mean|write))(?=\s+\S)`,
  'giu',
);
const DID_SAY = new RegExp(
  String.raw`[\s,.;–—-]*(?<!\p{L})(?:(?:ni(?:li|me)|nika)${SAYING}a|i\s+(?:said|wrote))(?:\s+(?:ni|kuwa|kwamba|that|it['’]?s))*\s+(?=\S)`,
  'giu',
);
/** "Nilisema 400k? ni 450" */
const DOUBTED = /^([^?,.]*\d[^?,.]*)\?+\s*(?=(?:ni|its?|it['’]s)\s)/iu;

/** What somebody has said or hasn't is what shall be or not: "sio 500k, ni 600k". */
export const asItShallBe = (reply: string) =>
  reply
    .replace(DID_NOT_SAY, 'sio')
    .replace(DID_SAY, (said, at: number, all: string) => {
      const isAmount = /^(?:\S*\d|laki|elfu|mil)/i.test(all.slice(at + said.length));
      return (at > 0 ? ', ' : '') + (isAmount ? 'ni ' : '');
    })
    .replace(DOUBTED, 'sio $1, ');

/** "No not visa, permits" */
const NO_BEFORE_NOT = /^(?:hapana|no)[\s,.]+(?=(?:sio|siyo|si|not)\s)/iu;
export const withoutNoBeforeNot = (reply: string) => reply.replace(NO_BEFORE_NOT, '');

/** "Sio PUMA ni Kibaha", "Kibaha badala ya PUMA", "badilisha iwe Kibaha". */
export function readCorrection(words: string): Correction {
  const reply = withoutChangeWord(withoutNoBeforeNot(words.trim())).replace(
    /(?:[\s,]+(?:instead|badala yake))?[\s.!]+$|\s+(?:instead|badala yake)$/i,
    '',
  );
  const shapes = reply === words.trim() ? SHAPES : [...SHAPES, INTO];
  const groups = shapes.map((shape) => shape.exec(reply)?.groups).find(Boolean);
  const { field = '' } = groups ?? {};
  const meant = (groups?.meant ?? reply).replace(THE_ONE, '$1');
  const said = (groups?.denied ?? '').replace(THE_ONE, '$1');
  // "To Iringa, not Fundi, and 170,000"
  const [, denied = said, more = ''] = GOES_ON.exec(said) ?? [];
  // "Benk sio NMB ni CRDB", "petty ya Tunduma ndiyo sahihi, sio Dar"
  const right = meant.replace(IT_IS, '').replace(IS_THE_RIGHT_ONE, '');
  return { meant: `${field} ${right} ${more}`.trim(), denied };
}
