import { wrapped } from '@/core/text/wrapped';

import { hasQuestionWord } from '../language/questionTests';
import { linesNamedIn } from '../uploads/spokenLine';
import { isOnlyWorkOpen } from './draftSlots';
import { linesOpen } from './linesOpen';
import type { AssistantSession } from './session';

/** "Then leave it, …", "basi achana nayo", "ok skip that one", "usiiweke" */
const LEAVES_IT = new RegExp(
  wrapped`
    ^\W*(?:(?:basi|ok(?:ay)?|sawa|haya|then|so|well|alright|fine|hapana|no)[\s,.]+)*
    (?:
      (?:i|li|mu?|u)(?:ache|ruke|toe|ondoe)|acha(?:\s+(?:hiyo|hii|ile|huyo))?|achana na(?:yo|ye|\s+hiyo)|
      (?:ruka|toa|ondoa)\s+(?:hiyo|hii|ile)|usi(?:i|li|mu?)(?:wek|post|ingiz|andik|rekod|hesab)\p{L}*|
      (?:leave|skip|drop|forget|ignore|remove|exclude)\s+(?:it|that|this|him|her)(?:\s+(?:one|out|aside|alone))*|
      (?:don['’]?t|do not)\s+(?:post|book|enter|include|add|record)\s+(?:it|that|this)(?:\s+one)?
    )
    (?:\s+(?:basi|then|tu|kwanza|nje|please|for now|kwa sasa|now))*(?=\W*$|[,.;–—-]\s|\s+(?:(?:ni|tu)ta|i['’ ]|we['’ ]|kwa sababu|because|until|mpaka))
  `,
  'iu',
);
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

/** The only one of several open lines that a question names: "ok and 113 DPH, is it on a trip?" */
export function lineAskedAbout(said: string, session: AssistantSession): number | null {
  if (!isOnlyWorkOpen(session) || !(said.includes('?') || hasQuestionWord(said))) return null;
  const lines = linesOpen(session);
  const numbered = Number(/(?<!\p{L})(?:mstari|line)\s*#?(\d{1,3})(?!\d)/iu.exec(said)?.[1]);
  if (lines.some(({ line }) => line === numbered)) return numbered;
  const named = linesNamedIn(said, lines);
  const pointed = named.filter(({ isPointed }) => isPointed);
  const [least] = (pointed.length > 0 ? pointed : named).toSorted(
    (one, other) => one.lines.length - other.lines.length,
  );
  const [line, another] = least?.lines ?? [];
  return line !== undefined && another === undefined && lines.length > 1 ? line : null;
}

/** Below a question about one line, "leave it" and "that's his allowance" are said of that line. Only who names the file, or all of it, lets go of it. */
export function withLineAsked(said: string, session: AssistantSession): string {
  const { lineAsked } = session;
  if (!isOnlyWorkOpen(session)) return said;
  if (LETS_FILE_GO.test(said)) return 'ghairi';
  if (lineAsked === null) return said;
  if (TELLS_OF_IT.test(said) && !hasQuestionWord(said)) return said.replace(TELLS_OF_IT, `mstari ${lineAsked} ni `);
  const [order] = LEAVES_IT.exec(said) ?? [];
  if (!order) return said;
  const rest = said.slice(order.length);
  return `mstari ${lineAsked} iache${IS_REASON.test(rest) ? '' : rest}`;
}
