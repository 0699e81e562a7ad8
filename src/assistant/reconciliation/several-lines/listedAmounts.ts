/*
 * Turns a message that lists amounts with what each was for into commands, one for each bank line
 * found. The words are cut into clauses, and a clause with a single amount that fits a single line
 * gives a command for that line. The clauses left over may only name a truck or the account;
 * anything else among them voids the whole list.
 */
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { amountsInDigits, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { type Lines, linesByAmount, tellsWhatIs } from '@/assistant/reconciliation/which-line/lineWords';
import { namesAccount } from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { PUTS_IN } from '@/assistant/uploads/line-orders/bookingOrders';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

/**
 * A comma or stop ends a clause only with a space behind it, so 45,000 stays whole. Words like
 * "na" end one only where a digit follows after at most twelve other characters: "posho na 30,000
 * parking" is cut, "fundi na spea" is not.
 */
const ENDS = /[.;:!]\s+|,\s+|\s+(?:na|and|halafu|then)\s+(?=\D{0,12}\d)/i;
const JOINS = /^(?:\W|(?:ni|ya|za|wa|kwa|ile|hiyo|the|was|is|for|of)\s)+|(?:\W|\s(?:ni|ya|za|kwa|for|of))+$/gi;

interface Listed {
  readonly line: number;
  readonly what: string;
}

/** "45,000 fundi wa breki": the only line with this amount, and what stands beside it. */
function listedIn(clause: string, lines: Lines): Listed | null {
  const [amount, another] = readNamedAmounts(clause);
  const [line, other] = linesByAmount(clause, lines);
  // With two amounts or two fitting lines it is open which is meant, so the clause counts as not
  // listed.
  if (!amount || another || line === undefined || other !== undefined) return null;
  const what = `${clause.slice(0, amount.from)} ${clause.slice(amount.to)}`.trim();
  const isOrder = leaves(what) || what.search(PUTS_IN) >= 0 || tellsWhatIs(what);
  return /\p{L}{3}/u.test(what) && !isOrder ? { line, what: what.replace(JOINS, '') } : null;
}

/**
 * "Hizi ni za T 928 DVC. 45,000 fundi wa breki, elfu 10 parking": people list what each amount was for, and may name the truck of
 * all of them once. As commands; none where a clause says something else.
 */
export function amountsListed(words: string, lines: Lines, draft: BankReconDraft): readonly string[] {
  if (hasQuestionWord(words)) return [];
  // A piece without letters would otherwise stand among the others and void the list.
  const clauses = amountsInDigits(words)
    .split(ENDS)
    .filter((clause) => /\p{L}/u.test(clause));
  const listed = clauses.map((clause) => ({ clause, found: listedIn(clause, lines) }));
  const found = listed.flatMap((each) => each.found ?? []);
  const others = listed.flatMap((each) => (each.found ? [] : each.clause));
  const [truck = '', another] = new Set(others.flatMap(platesIn));
  const isBeside = (clause: string) => platesIn(clause).length > 0 || namesAccount(clause, draft);
  const areSeveral = found.length > 1 && new Set(found.map(({ line }) => line)).size === found.length;
  if (!areSeveral || another || !others.every((clause) => isBeside(clause) && !leaves(clause))) return [];
  return found.map(({ line, what }) => {
    // A truck named beside one amount goes before the truck of all.
    const isOfAll = truck !== '' && platesIn(what).length === 0;
    return `mstari ${line} ni ${what}${isOfAll ? ` ya ${formatSystemTruckPlate(truck)}` : ''}`;
  });
}
