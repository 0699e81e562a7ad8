import { isVerb } from '@/assistant/requests/said-with/askedWords';
import { wrapped } from '@/core/text/wrapped';

/** What a message turns down, and what it puts in its place: each reaches to the end of its own clause. */
export interface Denial {
  /** "Ya Mwanza"; empty where the whole answer is turned down: "sio hiyo", "hapana". */
  readonly out: string;
  /** Empty where nothing takes its place. */
  readonly meant: string;
  /** "Fungo, sio Ngowi": what is meant is said first, and may only be limited by the other. */
  readonly isMeantFirst: boolean;
}

const WISHES = wrapped`
  (?:
    (?:(?:ni)?na|nili(?:kuwa\s+na)?|nime|tuna|tuli)?(?:maanisha|ulizia|taka|sema)(?:\s+(?:tu|kusema|kuona))?|naomba|nipe|u?nionyeshe|
    i(?:['’]m|\s+was)?\s+(?:only\s+|just\s+)?(?:mean|meant|said|want|wanted|need|needed|asked\s+(?:for|about)|asking\s+(?:for|about))|
    bali|badala\s+yake|instead|(?:give|send|show)\s+me|(?:weka|bakiza|keep)(?=\s+(?:[ywzl]a|the)\s)
  )
`;
/** "Hapana nilitaka …", "sikumaanisha Twiga namaanisha Baobab": a wish begins a clause, and so does "…, sio Ngowi". */
const CLAUSE_ENDS = new RegExp(
  wrapped`
    (?<=[,.;!?–—])\s+|\s+[–-]\s+|
    \s+(?=${WISHES}\s)|
    (?<!\b(?:amba\w+|that|which|who|are|is|was|were|do|does|did|but|and|na|ila|lakini|zote|yote|all)),?\s+(?=(?:na\s+|and\s+)?(?:sio|siyo|not)\s)
  `,
  'i',
);
const OPENS = wrapped`
  ^\W*(?:(?:hapana|no|nope|nah|a+h*|o+h*|mh+|samahani|sorry|boss|bosi|bwana|kaka|dada|basi|actually|ni|it['’]s|its(?=\s+(?:the|those|not|for|about)\s)|just|only|ila|lakini|but|na|and)\b[\s,.!–—-]*)+
`;
const OPENING = new RegExp(OPENS, 'i');
const SAYS_NO = /\b(?:hapana|no|nope|nah)\b/i;
const IS_WRONG = /^(?:wrong(?:\s+\p{L}+)?|ume(?:kosea|nielewa vibaya)|(?:sio|si)\s+sahihi)$/iu;
const DENIES_FIRST = new RegExp(
  wrapped`
    ^(?:
      sio|siyo|si|not|wala|
      (?:si(?:ku|ja)|hatuku)(?:maanisha|taka|uliz(?:i?a)|sema|omba)(?:\s+kuhusu)?|
      (?:si|hatu)(?:taki|hitaji)|i\s+(?:did|do)(?:n['’]?t|\s+not)\s+(?:mean|want|need|ask\s+(?:for|about)|say)
    )\s+(.+)$
  `,
  'i',
);
/** "Hiyo", "all of them", "kweli": it names nothing that could be left out. */
const THE_ANSWER = wrapped`
  ^(?:(?:
    hi[yz]o|hi[iz]i?|hilo|hili|hayo|haya|huyo|hao|hivyo|hapo|ile|zile|lile|yale|yule|wale|yenyewe|zote|yote|wote|
    kweli|sahihi|sawa|that|this|those|these|it|them|all|of|the|ones?|what|right|so|true|correct|bwana|boss|bosi|tu|hizo
  )\W*)+$
`;
const IS_THE_ANSWER = new RegExp(THE_ANSWER, 'i');
/** "Mengine?", "what else?" */
const IS_OTHERS =
  /^(?:(?:na|kuna|vipi|nipe|nataka|what|where|who|which|are|is|anything|any|show|the|ile|zile|yale|wale|je|about)\s+)*(?:mengine|nyingine|zingine|lingine|wengine|mwingine|yaliyobaki|zilizobaki|others?|rest|else)(?:\s+(?:ones?|je|ni(?:\s+(?:zipi|yapi|nani))?|left))*\W*$/i;

/** "T 636 DEX usiihesabu, ilikuwa na matatizo": it says why, and means nothing else. */
const TELLS_WHY =
  /^(?:kwa sababu|maana|because|it was|(?:i|zi|ya|li|a|wa|u)(?:li|me|na)(?!yo|zo|lo|ye|o)\p{L}{2,})\b/iu;

const trimmed = (words: string) => words.replace(/[\s,.;!–—-]+$/, '').trim();

/** "Only the trucks, no trailers" */
const WITHOUT_ANY = /^\W*(?:and\s+)?no\s+(\p{L}{3,}(?:\s+\p{L}+)?)\W*$/iu;
const WISH = new RegExp(`^${WISHES}\\s+`, 'i');
const IS_QUESTION = /\?\s*$/;

/** What a clause turns down: "si lilikuwa na safari?" asks for a yes, and "sio ya Kopa?" whether it is his. */
function outOf(clause: string, at: number, next: string): string | null {
  if (IS_QUESTION.test(clause)) return null;
  const [, lacking] = at > 0 ? (WITHOUT_ANY.exec(clause) ?? []) : [];
  if (lacking) return lacking;
  const said = trimmed(clause.replace(OPENING, ''));
  // "Hapana nilitaka safari zake", "wrong month, I meant October"
  if (WISH.test(next) && (said === '' ? SAYS_NO.test(clause) : IS_WRONG.test(said))) return '';
  const out = DENIES_FIRST.exec(said)?.[1];
  if (!out || (/^si\s/i.test(said) && isVerb(/^\p{L}+/u.exec(out)?.[0].toLowerCase() ?? ''))) return null;
  return IS_THE_ANSWER.test(out) ? '' : out;
}

/** What is meant, without "sorry" and "I meant" before it. */
export function withoutWish(clause: string): string {
  const said = clause.replace(OPENING, '').replace(WISH, '');
  return said === clause ? said : withoutWish(said);
}

export function denialIn(words: string): Denial | null {
  const clauses = words
    .trim()
    .split(CLAUSE_ENDS)
    .filter((clause) => /[\p{L}\d]/u.test(clause));
  const outs = clauses.map((clause, at) => outOf(clause, at, clauses[at + 1]?.replace(OPENING, '') ?? ''));
  const at = outs.findIndex((out) => out !== null);
  const out = outs[at];
  if (typeof out !== 'string') return null;
  const before = trimmed(clauses.slice(0, at).map(withoutWish).join(' '));
  const behind = clauses.slice(at + 1).join(' ');
  if (before) return behind ? null : { out, meant: before, isMeantFirst: true };
  const isAside = !IS_QUESTION.test(behind) && TELLS_WHY.test(behind);
  if (isAside || IS_OTHERS.test(behind.replace(OPENING, ''))) return { out, meant: '', isMeantFirst: false };
  return { out, meant: withoutWish(behind), isMeantFirst: false };
}
