import { beginsWithCommand } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { isOnlyWorkOpen } from '@/assistant/turn/draftSlots';
import type { AssistantSession } from '@/assistant/turn/session';
import { linesNamedIn } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import { linesOpen } from './linesOpen';

/** "Then leave it, …", "basi achana nayo", "ok skip that one", "usiiweke", "itoe kwenye list" */
const LEAVES_IT = new RegExp(
  wrapped`
    ^\W*(?:(?:basi|ok(?:ay)?|sawa|haya|then|so|well|alright|fine|hapana|no|please|tafadhali)[\s,.]+)*
    (?:
      (?:(?:hiyo|hii|ile|huyo|huo|hilo)\s+(?:pia\s+)?)?(?:
        (?:i|li|mu?|u)(?:ache|ruke|toe|ondoe)|usi(?:i|li|mu?)(?:wek|post|ingiz|andik|rekod|hesab)\p{L}*
      )|
      acha(?:\s+(?:hiyo|hii|ile|huyo))?|achana na(?:yo|ye|\s+hiyo)|
      (?:acha|ruka|toa|ondoa|futa)\s+(?:hiyo|hii|ile|huyo|huo)(?:\s+(?:mstari|line|moja))?|
      (?:leave|skip|drop|forget|ignore|remove|exclude)\s+(?:it|that|this|him|her)(?:\s+(?:one|line|row|out|aside|alone))*|
      take\s+(?:it|that|this|him|her)(?:\s+(?:one|line|row))?\s+(?:out|off)|
      (?:don['’]?t|do not)\s+(?:post|book|enter|include|add|record)\s+(?:it|that|this)(?:\s+one)?
    )
    (?:\s+(?:basi|then))?
    (?:\s+(?:(?:kwenye|katika|from|off|out of|of|on)\s+)?(?:the\s+|hii\s+|hiyo\s+)?(?:list|orodha|faili|file|sheet|hapo|humo|there))?
    (?:\s+(?:basi|then|tu|kwanza|nje|please|for now|kwa sasa|now))*(?=\W*$|[,.;–—-]\s|\s+(?:(?:ni|tu)ta|i['’ ]|we['’ ]|kwa sababu|because|until|mpaka))
  `,
  'iu',
);
/** It names one of several, and no file. */
const ONE_OF_THEM =
  /(?<!\p{L})(?:(?:that|this)\s+(?:one|line|row)|huo\s+mstari|(?:hiyo|hii|ile)\s+(?:line|moja))(?!\p{L})/iu;
/** "…, nitawauliza", "…, I will ask them why it was there" */
const IS_REASON =
  /^\W*(?:(?:kwanza|halafu|then)\s+)?(?:(?:ni|tu)ta\p{L}{3,}|(?:i|we)(?:['’]ll| will| must| have to))\s*[^\d?]*$/iu;

/** "Futa faili hii", "drop the whole list, it's the wrong one" */
const LETS_FILE_GO = new RegExp(
  wrapped`
    ^\W*(?:(?:basi|ok(?:ay)?|sawa|haya|then|so|no|hapana)[\s,.]+)*
    (?:futa|acha|achana na|ondoa|drop|delete|forget|cancel|discard|remove|leave)\s+(?:(?:hii|hiyo|hilo|hili|the|this|that|whole|entire)\s+)*
    (?:faili|file|orodha|list|sheet|statement)(?:\s+(?:hii|hiyo|hilo|hili|yote|lote|nzima|zima))*(?:\W*$|[,;.–—-]\s[^\d?]*$)
  `,
  'iu',
);

/** "Sawa, hiyo ni posho yake", "ok that was parking" */
const TELLS_OF_IT =
  /^\W*(?:(?:basi|ok(?:ay)?|sawa|haya|asante|thanks|then|so)[\s,.]+)*(?:hiyo|hii|ile|huyo|that|it|this)(?:['’]s|\s+(?:ni|ilikuwa|is|was))\s+(?=\p{L})/iu;

/** "Nimewapigia simu, ni Nyota", "ndo huyo. ila yake sio posho, ni parking": its clause has no subject but the line */
const TELLS_WHAT = new RegExp(
  wrapped`
    ^(?:[^\d?]*?[,;.]\s+)?(?:(?:ila|lakini|but|na|so|kumbe|basi|ah+|ok|(?:wa|a)me(?:sema|niambia)|(?:they|he|she) (?:said|says?|told me))\s+)*
    (?:(?:hiyo|hii|ile|yake|hela|pesa|that|it|this)\s+)*
    (?=(?:(?:si|sio|siyo|not)\s[^,;]+[,;]\s*(?:ni|bali|it['’]?s)|ni|ilikuwa|it['’]?s|it is|it was)\s+(?!(?:sawa|sahihi|kweli|poa|safi|vizuri|v?n?zuri|hiv[yi]o?|lazima|bora|muhimu|shida|kazi|fine|ok|right|true|correct|good|kwa sababu|because)(?!\p{L}))\p{L})
  `,
  'iu',
);

/** "Nyota wametuma hiyo", "it was Nyota who paid it" */
const TELLS_WHO =
  /^\W*(?:(?:ni|it was|it['’]?s)\s+)?(\p{L}[\p{L}&' ]+?)\s+(?:(?:ndi?o|who)\s+)?(?:(?:wa|a)(?:me|li)(?:i|zi)?(?:tum|lip|wek|ingiz)\p{L}+|sent|paid)(?:\s+(?:hiyo|hizo|ile|hii|hela|pesa|it|that|this))+\W*$/iu;

/** "Angalia kama ipo", "check if he's there" */
const HAS_IT_LOOKED_UP = /(?<!\p{L})(?:angalia|hakikisha|check|see)\s.*(?<!\p{L})(?:kama|if|whether)(?!\p{L})/iu;
const asks = (said: string) => said.includes('?') || hasQuestionWord(said) || HAS_IT_LOOKED_UP.test(said);

/** What is told right below a question about one line, and names no other. */
function toldOfAsked(typed: string, lineAsked: number, session: AssistantSession): string | null {
  const said = typed.replace(TELLS_WHO, 'ni ya $1');
  const [before] = TELLS_WHAT.exec(said) ?? [];
  const isOther = linesNamedIn(said, linesOpen(session)).some(
    // "Leave out the wheel alignment, it's not done yet": words behind "it's" may be new, and those before it name their own line.
    ({ lines, isPointed, name }) => (isPointed || before?.includes(name)) && !lines.includes(lineAsked),
  );
  const isAsked = asks(said) || readAnswer(said) !== null;
  if (before === undefined || isOther || isAsked || beginsWithCommand(said)) return null;
  return `mstari ${lineAsked} ${said.slice(before.length).replace(/^it(?:['’]?s| is| was)\s/i, 'ni ')}`;
}

/** The only one of several open lines that is named: by its place, truck, day or amount, or else by the most words. */
function onlyLineNamed(said: string, session: AssistantSession): number | null {
  const lines = linesOpen(session);
  const named = linesNamedIn(said, lines);
  const pointed = named.filter(({ isPointed }) => isPointed);
  const [least] = (pointed.length > 0 ? pointed : named).toSorted(
    (one, other) => one.lines.length - other.lines.length || other.name.length - one.name.length,
  );
  const [line, another] = least?.lines ?? [];
  return line !== undefined && another === undefined && lines.length > 1 ? line : null;
}

/** The only one of several open lines that a question names: "ok and 113 DPH, is it on a trip?" */
export function lineAskedAbout(said: string, session: AssistantSession): number | null {
  if (!isOnlyWorkOpen(session) || !asks(said)) return null;
  const numbered = Number(/(?<!\p{L})(?:mstari|line)\s*#?(\d{1,3})(?!\d)/iu.exec(said)?.[1]);
  return linesOpen(session).some(({ line }) => line === numbered) ? numbered : onlyLineNamed(said, session);
}

/** "Ok leave that one. Which customers paid?", where nobody knows which of several lines is meant: the file stays, and so does what is asked behind it. */
export function leavesUnknownLine(said: string, session: AssistantSession) {
  const [order = ''] = (isOnlyWorkOpen(session) && LEAVES_IT.exec(said)) || [];
  return ONE_OF_THEM.test(order) && linesOpen(session).length > 1
    ? { order: order.trim(), rest: said.slice(order.length).replace(/^\W+/, '') }
    : null;
}

/** Below a question about one line, "leave it" and "that's his allowance" are said of that line. Only who names the file, or all of it, lets go of it. */
export function withLineAsked(said: string, session: AssistantSession): string {
  const { lineAsked } = session;
  if (!isOnlyWorkOpen(session)) return said;
  if (LETS_FILE_GO.test(said)) return 'ghairi';
  if (lineAsked === null) return said;
  if (TELLS_OF_IT.test(said) && !hasQuestionWord(said)) return said.replace(TELLS_OF_IT, `mstari ${lineAsked} ni `);
  const [order] = LEAVES_IT.exec(said) ?? [];
  if (!order) return toldOfAsked(said, lineAsked, session) ?? said;
  const rest = said.slice(order.length);
  return `mstari ${lineAsked} iache${IS_REASON.test(rest) ? '' : rest}`;
}
