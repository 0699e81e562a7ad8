import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { wrapped } from '@/core/text/wrapped';
import { endsInRelative, tellsSomething } from '../question-frame/clauses';
import { any, TELL_HIM, WISHES, WORD, whole } from './asking';

/** A question behind something that is only told. */
export interface BehindStory {
  readonly asked: string;
  readonly around: string;
  /** Behind a mere comma it may go on with what the story tells: "alituma location, ilionesha yuko wapi". */
  readonly isSentence?: boolean;
  /** What the story already asks for, less closely. */
  readonly seen?: string;
}

/** "Ana kifurushi", "siioni kwenye menu", "naandaa zawadi", "hali ni ngumu" */
const TELLS_MORE = new RegExp(
  whole(
    `${any('a, wa, ku, u, i, zi, ya, li')}na`,
    String.raw`(?:si|ha)\p{L}{2,}i`,
    String.raw`na\p{L}{4,}a`,
    String.raw`\p{L}+ ni \p{L}+`,
  ),
  'iu',
);
/** "Safari ambazo hazijaisha, ipi …": they are what is asked about. */
const tells = (words: string) => !endsInRelative(words) && (tellsSomething(words) || TELLS_MORE.test(words));
/** "…, hebu niangalizie …" begins a sentence of its own. */
const BEGINS_REQUEST = new RegExp(
  String.raw`^${any('hebu, naomba, so, kwa ?hiyo, please, tafadhali, can you')}\s`,
  'i',
);
const CONCLUDES = new RegExp(String.raw`^${any('so(?! far), kwa ?hiyo, hivyo, basi')}\s`, 'i');
const isLong = (words: string) => words.trim().split(/\s+/).length > 3;
/** "Saidi loaded T 160 DXJ. …", "the owner argues about fuel, so …": it tells something, whatever its verb is. */
const isWholeSentence = (words: string, end: string, next: string) =>
  (end.startsWith('.') || CONCLUDES.test(next)) && isLong(words);

const THEREFORE = /^(?:so|now|but|kwa ?hiyo|hivyo|basi|sasa(?! hivi)|lakini|ila)\s+/i;
const withoutTherefore = (words: string) => words.replace(THEREFORE, '');

/** "Kabla sijakubali wanadaiwa kiasi gani", "before I promise anything how many …" */
const FIRST = new RegExp(
  String.raw`^\W*(?:kabla\s+(?:si|hatu)ja\p{L}+|before\s+(?:i|we)\s+${WORD})[\s,]+(?=\S+\s+\S)`,
  'iu',
);
const MOST_BEHIND_VERB = 3;

/** What stands behind "before I …": how many words belong to that, only what is left tells. */
function behindPreparation(words: string): readonly BehindStory[] {
  const [first = ''] = FIRST.exec(words) ?? [];
  if (!first) return [];
  const rest = words.slice(first.length).split(/\s+/);
  return rest.slice(0, MOST_BEHIND_VERB).map((_, at) => ({
    asked: rest.slice(at).join(' '),
    around: `${first}${rest.slice(0, at).join(' ')}`,
  }));
}

/** "Hajaambiwa alipe ngapi", "wanapanga nani aongezewe": somebody doesn't know it or talks it over, and nobody asks it here. */
const NOT_ASKED_HERE = new RegExp(
  `${whole(
    `${any('ha, hawa, si, hatu, a, wa, ni, tu')}${any('ja, na, me, li, ')}${any('ju[ai], ambiw[ai], kumbuk[ai], fahamu, elew[ai], pang[ai], jadili, amu[ai], bishan[ai], sahau')}`,
    String.raw`(?:doesn|don|didn)['’]?t\s+(?:know|remember)`,
    'forgot|not sure|arguing|deciding|wondering',
    // "Hajaona hela yoyote"
    String.raw`${any('ha, hawa, si, hatu')}ja\p{L}+(?=\s+\p{L}+\s+${any('yoyote, yeyote, lolote, chochote, wowote')})`,
  )}[^.!?;]*`,
  'giu',
);
/** What is left asks something, if anything does. */
export const withoutUnknown = (words: string) => words.replace(NOT_ASKED_HERE, '');

/** "Nataka kuona kwanza tumetumia ngapi. …": what somebody wants to see, the question behind it puts more closely. */
const WANTS_TO_SEE = new RegExp(
  String.raw`${whole(String.raw`${any('na, nina, tuna')}taka\s+ku${any('jua, ona, angalia, fahamu')}`, String.raw`(?:i|we)\s+(?:want|need|have)\s+to\s+(?:know|see)`)}\s+(?<seen>[^.!?;,]*)$`,
  'iu',
);

const ENDS_OF_STORY = /[.;!:]\s+|,\s+|\s+(?=(?:so(?! far\b)|kwa ?hiyo|hivyo)\s)/g;

type IsAsking = (words: string) => boolean;

/** What is asked behind one place where a story may end; null where the part before it asks something itself. */
function behindStory(around: string, gap: string, next: string, isAsking: IsAsking): BehindStory | null {
  const isTold = tells(around) || isWholeSentence(around, gap, next);
  if (!isTold || isAsking(withoutUnknown(around).replace(WANTS_TO_SEE, ''))) return null;
  const { seen = '' } = WANTS_TO_SEE.exec(around)?.groups ?? {};
  const isSentence = /^[.;!]/.test(gap) || BEGINS_REQUEST.test(next);
  return { asked: withoutTherefore(next), around, isSentence, ...(isAsking(seen) && { seen }) };
}

/** "Kuna foleni kubwa mpakani. Hebu niambie …", "the yard is full, so which trucks …": each place where a story may end. */
export function behindStories(words: string, isAsking: IsAsking): readonly BehindStory[] {
  const told = [...words.matchAll(ENDS_OF_STORY)].flatMap(
    ({ index, 0: gap }) => behindStory(words.slice(0, index), gap, words.slice(index + gap.length), isAsking) ?? [],
  );
  const prepared = [{ asked: words, around: '' }, ...told].flatMap(({ asked, around }) =>
    behindPreparation(asked).map((behind) => ({ ...behind, around: `${around} ${behind.around}` })),
  );
  return [...told, ...prepared].filter(({ asked }) => isAsking(asked));
}

/** "… but I don't remember", "… lakini sikumbuki" */
const FORGOT = wrapped`
  \s+(?:but|lakini|ila)\s+(?:
    i\s+(?:(?:do not|don['’]?t|can['’]?t|cannot)\s+(?:know|remember|recall)|forgot|have forgotten)|
    si(?:kumbuki|jui|mjui|mkumbuki)|nime(?:m)?sahau
  )\s+
`;

/** "…, ni nani huyo?", "…, which one is it?", "…, could you tell me the name" */
const WHO_IS_IT = new RegExp(
  String.raw`(?:\s*[,.;–-]\s*|${FORGOT})(?:${[
    String.raw`ni\s+(?:${any('akina nani, nani, yupi, ipi, lipi, zipi, yapi, namba gani, namba ipi')})(?:\s+h\p{L}+o)?`,
    // "…, ni invoice namba gani?"
    String.raw`ni\s+(?:${any('invoice, ankara, order, oda')})\s+(?:(?:namba\s+)?gani|ipi)`,
    // "…, nimpe jina gani?"
    String.raw`${TELL_HIM}\s+(?:jina\s+)?(?:gani|nani|lipi|la nani)`,
    String.raw`(?:who|which|what)(?:\s+${WORD})?\s+(?:is|are)\s+(?:it|that|he|she|they|those)`,
    String.raw`(?:who|which(?: one)?)\s+(?:it|that|he|she|they)\s+(?:is|are|was)`,
    String.raw`(?:(?:could|can) you (?:please )?(?:tell|give) me|naomba|nitajie|niambie|nipe)\s+(?:(?:the|his|her)\s+)?(?:name|jina)(?:\s+lake)?`,
  ].join('|')})[\s.?!]*$`,
  'iu',
);
const ASKS_PERSON = /(?<!\p{L})(?:nani|yupi|who|customer|driver|owner|name|jina)(?!\p{L})/iu;
/** "Kumshukuru …", "ameniomba …", "to speak with …", "asks for …": whom or what it is done to, stands behind it. */
const DONE_TO = new RegExp(
  String.raw`(?:${WISHES}|(?<!\p{L})(?:ku(?!bwa|husu|liko)\p{L}{3,}|to\s+${WORD}|with|to|for|kwa|kuna|there is))\s+(?:(?:the|our)\s+)?(?=\S+\s+\S)`,
  'giu',
);
/** "Kumpa zawadi mteja ambaye …": whoever is described by what follows him. */
const DESCRIBED = new RegExp(
  wrapped`
    (?<=\s)(?=
      (?:
        ${any('mteja, supplier, dereva, gari, lori, mmiliki, customer, driver, truck, owner, invoice, ankara, order, oda')}
      )\s+(?:${WORD}\s+){0,4}?(?:amba\p{L}+|a[ns]\p{L}{3,}|who|which|that|whose)\s
    )
  `,
  'giu',
);

/** "Nataka kumshukuru mteja ambaye hatumdai, ni nani huyo?": what is asked for, only the story describes. */
export function describedInStory(words: string): readonly BehindStory[] {
  const [tail = ''] = WHO_IS_IT.exec(words) ?? [];
  const story = words.slice(0, words.length - tail.length);
  if (!tail || !tells(story)) return [];
  return [...story.matchAll(DONE_TO), ...story.matchAll(DESCRIBED)].map(({ index, 0: done }) => ({
    asked: `${story.slice(index + done.length)} ${ASKS_PERSON.test(tail) ? 'ni nani?' : 'ni ipi?'}`,
    around: story.slice(0, index),
  }));
}

/** "…, zimelipwa", "… I mean those of Kopa", "… but only in dollars": it goes on with what is asked. */
const GOES_ON = new RegExp(
  [
    String.raw`^(?:ha)?(?:i|zi|ya|li|vi|ki)(?:me|li|na|ja|ta|po|ko)\p{L}*`,
    String.raw`^(?:i mean|yaani|na?maanisha|the ones?|those|[ywz]a)(?!\p{L})`,
    whole(any('bila, isipokuwa, sio, siyo, tu, pekee, not, except, without, only, but, lakini, ila')),
  ].join('|'),
  'iu',
);

/** "Which trucks are at the border? The agent sends messages all day", "nitajie madereva wasio na lori, kuna kazi ya yard" */
export function beforeStory(words: string, isAsking: IsAsking): BehindStory | null {
  const [end] = [...words.matchAll(/[.;,?]\s+/g)].slice(-1);
  if (!end) return null;
  const [asked, around] = [words.slice(0, end.index + 1), words.slice(end.index + end[0].length)];
  const isTold = tells(around) || (asked.endsWith('?') && isLong(around));
  // "Which ones were paid? I need this month."
  const hasDays = periodPlacesIn(around).length > 0 && periodPlacesIn(asked).length === 0;
  return isTold && !hasDays && !GOES_ON.test(around) && !isAsking(around) && isAsking(asked) ? { asked, around } : null;
}
