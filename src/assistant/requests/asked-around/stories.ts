import { tellsSomething } from '../question-frame/clauses';
import { any, TELL_HIM, WORD, whole } from './asking';

/** A question behind something that is only told. */
export interface BehindStory {
  readonly asked: string;
  readonly around: string;
  /** Behind a mere comma it may go on with what the story tells: "alituma location, ilionesha yuko wapi". */
  readonly isSentence?: boolean;
}

/** "Ana kifurushi", "siioni kwenye menu", "naandaa zawadi", "hali ni ngumu" */
const TELLS_MORE = new RegExp(
  whole(
    `${any('a, wa, ku, u, i, zi, ya, li')}na`,
    String.raw`(?:si|ha)\p{L}{3,}i`,
    String.raw`na\p{L}{4,}a`,
    String.raw`\p{L}+ ni \p{L}+`,
  ),
  'iu',
);
const tells = (words: string) => tellsSomething(words) || TELLS_MORE.test(words);
/** "Saidi loaded T 160 DXJ": a sentence of its own, whatever its verb is. */
/** "…, hebu niangalizie …" begins one as well. */
const BEGINS_REQUEST = new RegExp(String.raw`^${any('hebu, naomba, so, kwa hiyo, please, tafadhali, can you')}\s`, 'i');
const isWholeSentence = (words: string, end: string) => end.startsWith('.') && words.trim().split(/\s+/).length > 3;

const THEREFORE = /^(?:so|now|but|kwa hiyo|hivyo|basi|sasa|lakini|ila)\s+/i;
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

const ENDS_OF_STORY = /[.;!:]\s+|,\s+|\s+(?=(?:so|kwa hiyo|hivyo)\s)/g;

/** "Kuna foleni kubwa mpakani. Hebu niambie …", "the yard is full, so which trucks …": each place where a story may end. */
export function behindStories(words: string, isAsking: (words: string) => boolean): readonly BehindStory[] {
  const told = [...words.matchAll(ENDS_OF_STORY)].flatMap(({ index, 0: gap }) => {
    const around = words.slice(0, index);
    const asked = withoutTherefore(words.slice(index + gap.length));
    const isTold = tells(around) || isWholeSentence(around, gap);
    return isTold && !isAsking(around.replace(NOT_ASKED_HERE, ''))
      ? [{ asked, around, isSentence: /^[.;!]/.test(gap) || BEGINS_REQUEST.test(words.slice(index + gap.length)) }]
      : [];
  });
  const prepared = [{ asked: words, around: '' }, ...told].flatMap(({ asked, around }) =>
    behindPreparation(asked).map((behind) => ({ ...behind, around: `${around} ${behind.around}` })),
  );
  return [...told, ...prepared].filter(({ asked }) => isAsking(asked));
}

/** "…, ni nani huyo?", "…, which one is it?", "…, could you tell me the name" */
const WHO_IS_IT = new RegExp(
  String.raw`\s*[,.;–-]\s*(?:${[
    String.raw`ni\s+(?:${any('akina nani, nani, yupi, ipi, lipi, zipi, yapi, namba gani, namba ipi')})(?:\s+h\p{L}+o)?`,
    // "…, nimpe jina gani?"
    String.raw`${TELL_HIM}\s+(?:jina\s+)?(?:gani|nani|lipi|la nani)`,
    String.raw`(?:who|which|what)(?:\s+${WORD})?\s+(?:is|are)\s+(?:it|that|he|she|they|those)`,
    String.raw`(?:(?:could|can) you (?:please )?(?:tell|give) me|naomba|nitajie|niambie|nipe)\s+(?:(?:the|his|her)\s+)?(?:name|jina)(?:\s+lake)?`,
  ].join('|')})[\s.?!]*$`,
  'iu',
);
const ASKS_PERSON = /(?<!\p{L})(?:nani|yupi|who|customer|driver|owner|name|jina)(?!\p{L})/iu;
/** "Kumshukuru …", "to speak with …", "asks for …": whom or what it is done to, stands behind it. */
const DONE_TO = new RegExp(
  String.raw`(?<!\p{L})(?:ku(?!bwa|husu|liko)\p{L}{3,}|to\s+${WORD}|with|to|for|kwa|kuna|there is)\s+(?:(?:the|our)\s+)?(?=\S+\s+\S)`,
  'giu',
);
/** "Kumpa zawadi mteja ambaye …": whoever is described by what follows him. */
const DESCRIBED = new RegExp(
  String.raw`(?<=\s)(?=(?:${any('mteja, supplier, dereva, gari, lori, mmiliki, customer, driver, truck, owner, invoice, ankara, order, oda')})\s+(?:${WORD}\s+){0,4}?(?:amba\p{L}+|a[ns]\p{L}{3,}|who|which|that|whose)\s)`,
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
