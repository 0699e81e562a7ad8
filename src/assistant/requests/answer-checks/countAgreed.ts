import { withAnswerAtHand } from '@/assistant/turn/handOut';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';

/** "Jumla 36 eeh", "kumbe 36 tu", "so 164 in total?" */
const SAYS_COUNT =
  /^\W*(?:(?:sawa|ok|poa|duh|kumbe|kwa ?hiyo|so|basi|yaani|then)\W+)*(?:(?:jumla|total|zote|wote|yote|ni|ziko|wako|all|that['’]?s|it['’]?s)\s+)*(\d{1,4})(?:\s+(?:tu|only|eeh?|kumbe|basi|jumla|zote|in total|total|altogether|then|right|kweli))*\W*$/i;
/** "Lori safarini — QIM TRANSPORT: 10 · safarini 10" */
const HEADING = /^([^\n:]*?)(?:\s+—[^\n:]*)?:\s+(\d{1,4})(?=\s*(?:·|\n|$))/;

/** Somebody says how many that makes: as many as the last answer has told, or it and those like it before together. */
export function agreeOnCount({ words, session, options }: Turn): AssistantTurnResult | null {
  const said = Number(SAYS_COUNT.exec(words)?.[1] ?? Number.NaN);
  const replies = (options.conversationContext ?? []).flatMap(({ role, text }) => (role === 'assistant' ? text : []));
  const headings = replies.map((text) => HEADING.exec(text)).reverse();
  const counts: number[] = [];
  for (const heading of headings) {
    if (Number.isNaN(said) || !heading || heading[1] !== headings[0]?.[1]) break;
    counts.unshift(Number(heading[2]));
    const sum = counts.reduce((all, count) => all + count, 0);
    if (sum !== said) continue;
    if (counts.length === 1) return { message: `Ndiyo, ni ${sum}.`, session: withAnswerAtHand(session) };
    // All of them are spoken of now, and no longer the last.
    const conversationMemory = { ...session.conversationMemory, lastAsked: undefined };
    return { message: `Ndiyo: ${counts.join(' + ')} = ${sum}.`, session: { ...session, conversationMemory } };
  }
  return null;
}
