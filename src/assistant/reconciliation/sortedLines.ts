import { hasQuestionWord } from '../language/questionTests';
import { withLineNumbers } from '../uploads/lineOrdinals';
import { linesNamedIn } from '../uploads/spokenLine';
import { LEAVES_OUT } from './lineFixes';
import { linesAlone, openLines, withLineSaid } from './lineSaid';
import { ordersAll } from './reconciliationCommands';
import type { BankReconDraft } from './reconciliationTypes';

/** What shall be booked now, and what has to wait. */
export interface SortedLines {
  readonly now: readonly number[] | 'all';
  readonly later: readonly number[];
  /** What else is said of single lines, as commands. */
  readonly told: readonly string[];
  /** Nobody knows which lines have to wait by these words. */
  readonly unknown: readonly string[];
}

const WAITS =
  /\b(?:bado|(?:i|zi|u|ya)?subiri\w*|(?:i|zi|u|ya)?ngoj(?:a|e)\w*|baadaye|(?:put |on )?hold(?: on)?|(?:can |must |should |to )?wait|later|not yet)\b/gi;
const OUT = new RegExp(`${WAITS.source}|${LEAVES_OUT.source}`, 'gi');
const PUTS =
  /\bi?linganisha(?:\s+salio)?(?:\s+(?:kwa|ya|za|la))?\b|\b(?:tu|u)?(?:i|zi|ya)?(?:wek[ae]|ingi(?:z[ae]|e)|rekodi|chapishe?a?|posti?)\b|\b(?:book|enter|record|save|put|add)\b|\b(?:(?:(?:i|zi|ya)[kpm]o|(?:is|are|looks?)) )?(?:sawa|fine|ok|okay|good|right)\b/gi;
const FOR_NOW =
  /\b(?:kwanza|kidogo|for now|tu|only|just|sasa|now|ndio|ndiyo|yes|in|pia|also|too|(?:till|until|hadi|mpaka)\s+\S+)\b/gi;
/** "1, 2 and 4" is one list. */
const CLAUSES =
  /[;.]\s+|,?\s+(?:ila|lakini|but|except|halafu|kisha|then)\s+|,\s+(?!(?:mstari\s+)?\d{1,3}(?:\s*(?:,|&|na\b|and\b)|\s*$))/i;
const OTHERS =
  /^(?:(?:za|ya|the|hizo|all)\s+)*(?:zote|yote|all|everything|(?:ny|z)ingine|others?|rest|zili(?:zo)?baki\w*|ili(?:yo)?baki\w*)(?:\s+(?:zote|all|of them|ones?))*$/i;
/** "Sijui ni ya nani", "huyo simjui" */
const UNKNOWN =
  /\bsi(?:ja|ku|ki|m|i|zi|wa|ya)*(?:jui|fahamu|elew[ai]|kumbuk[ai]|tambui?)\b|\bsina uhakika\b|\b(?:don'?t|do not|not) (?:know|sure|remember|recogni[sz]e)\b|\b(?:nani|nini|who|what)\b/i;
const ORDERS_OTHERS = /\b(?:(?:ny|z)ingine|(?:zili|ili)(?:zo|yo)?baki\w*|(?:the|all) (?:others?|rest))\b/i;
/** "Bado haijarekodiwa" waits for nothing. */
const NOT_BOOKED = /\bha(?:i|zi|ya)ja\w+/i;

function linesIn(clause: string, draft: BankReconDraft): readonly number[] {
  const open = openLines(draft);
  const parts = clause.split(/\s*(?:,|&|\bna\b|\band\b)\s*/i).filter((part) => part.trim());
  const found = parts.map((part) => {
    const number = /^(?:(?:mi?stari|lines?|the|ya|wa|namba)\s+)*(\d{1,3})$/i.exec(part.trim())?.[1];
    const isLine = open.some(({ line }) => line === Number(number));
    return number ? (isLine ? [Number(number)] : []) : linesAlone(part, open);
  });
  return found.every(({ length }) => length > 0) ? [...new Set(found.flat())] : [];
}

/** "Huyo Kalenga simjui": the only line that a clause is about, whatever it says. */
function lineDoubted(clause: string, draft: BankReconDraft): readonly number[] {
  const [first, ...others] = linesNamedIn(clause, openLines(draft)).filter(({ lines }) => lines.length === 1);
  const [line] = first?.lines ?? [];
  return line && others.every(({ lines }) => lines.includes(line)) ? [line] : [];
}

/** "Weka 1 na 2, fee subiri", "zote sawa ila ya Kopa ngoja": null where the words say anything else. */
export function sortedLines(words: string, draft: BankReconDraft): SortedLines | null {
  const isOfRest = ORDERS_OTHERS.test(words) && words.search(PUTS) >= 0 && !words.includes('?');
  if (NOT_BOOKED.test(words) || (!isOfRest && (words.search(OUT) < 0 || hasQuestionWord(words)))) return null;
  let now: SortedLines['now'] = [];
  const later: number[] = [];
  const told: string[] = [];
  const unknown: string[] = [];
  for (const clause of withLineNumbers(words).split(CLAUSES)) {
    const isOut = clause.search(OUT) >= 0;
    const name = clause
      .replace(isOut ? OUT : PUTS, ' ')
      .replace(FOR_NOW, ' ')
      .replace(/\s+/g, ' ')
      .replace(/^[\s,]+|[\s,.!]+$/g, '');
    const isOfOthers = OTHERS.test(name);
    if (!isOut && clause.search(PUTS) < 0) {
      const doubted = isOfRest && UNKNOWN.test(clause) ? lineDoubted(clause, draft) : [];
      const command = doubted.length > 0 ? null : withLineSaid(clause, draft);
      if (command) told.push(command);
      else if (doubted.length > 0) later.push(...doubted);
      else if (/\d/.test(clause)) unknown.push(clause.trim());
      continue;
    }
    const lines = isOfOthers ? [] : linesIn(name, draft);
    if (!isOut && (isOfOthers || ordersAll(clause))) now = 'all';
    else if (!isOut && now !== 'all') now = [...now, ...lines];
    else if (isOut && lines.length > 0) later.push(...lines);
    else if (isOut && !isOfOthers && name) unknown.push(clause.trim());
  }
  const isOrder = now === 'all' || now.length > 0;
  // What is said of single lines in other words, others understand better.
  if (later.length === 0 && words.search(OUT) < 0) return null;
  if (words.search(OUT) >= 0 && words.search(WAITS) < 0 && (!isOrder || now === 'all' || unknown.length > 0))
    return null;
  return isOrder || (later.length > 0 && unknown.length === 0) ? { now, later, told, unknown } : null;
}
