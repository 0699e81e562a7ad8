import { withSaid } from '@/assistant/reconciliation/line-fixes/explainedLines';
import { dayOfLine } from '@/assistant/reconciliation/line-fixes/lineDetails';
import { sumUpAgain } from '@/assistant/reconciliation/posting/postMissing';
import { apart } from '@/assistant/reconciliation/reconciliationReport';
import { type BankReconDraft, findingKey } from '@/assistant/reconciliation/reconciliationTypes';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { leaves } from '@/assistant/uploads/line-orders/sortedLines';
import { matters } from '@/assistant/uploads/which-line/eachClause';
import { businessDay } from '@/core/time/businessTime';

/** "Kwa zote", "for all of them", "mistari yote": whoever is meant by that is no single line. */
const OF_ALL =
  /(?<!\p{L})(?:(?:kwa|for|of|on|ya|za|use|tumia)\s+)?(?:(?:mistari|miamala|malipo|hela|pesa|the|lines?|payments?|money)\s+)?(?:zote|yote|all|everything|each(?: one)?|every (?:line|payment))(?:\s+(?:of\s+)?(?:hizi|hizo|haya|them|these|those|the|lines|payments|money))*(?!\p{L})/giu;
/** "Zote ni za tarehe 29" tells the day, and "post zote za tarehe 29" chooses lines. */
const ARE_OF = /(?<!\p{L})(ni|are|were|zilikuwa|ziwe)\s+(?:[zy]a|from|of)(?!\p{L})/giu;
const USES = /(?<!\p{L})(?:use|tumia|settled)(?!\p{L})/giu;
/** "Weka zote leo" orders them today, and dates none of them. */
const ORDERS =
  /^\W*(?:(?:zote|yote|all|sawa|ok|basi)\s+)*(?:weka|post|put|book|enter)(?!\p{L})(?!.*(?:\d|tarehe|siku|date))/iu;
/** "Ndo siku hela iliingia benki" is why. */
const CLAUSES = /[,;.]\s+|\s+(?:kwa sababu|kwa kuwa|maana|because|since)\s+/i;

/** "Tarehe weka 29 zote", "they all came in on the 29th": the day that is said of all lines, and nothing else. */
export function dayOfAll(words: string): string | null {
  if (words.includes('?')) return null;
  const told = words.split(CLAUSES).map((clause) => {
    const besides = clause.replace(OF_ALL, ' ').replace(ARE_OF, '$1').replace(USES, ' ').replace(/\s+/g, ' ').trim();
    const isOfAll = clause.search(OF_ALL) >= 0 && !ORDERS.test(clause);
    return { clause, day: isOfAll ? dayOfLine(besides) : null };
  });
  const [only, another] = told.filter(({ day }) => day !== null);
  const changesMore = told.some((each) => each !== only && (matters(each.clause) || leaves(each.clause)));
  return only && !another && !changesMore ? only.day : null;
}

/** The bank's lines that aren't in the books yet get the day on which their money moved, and are summed up with it. */
export async function dateAll(turn: Turn, draft: BankReconDraft): Promise<AssistantTurnResult | null> {
  const day = dayOfAll(turn.words);
  const lines = draft.findings.filter(({ bankLine }) => bankLine);
  if (!day || day > businessDay() || lines.length === 0) return null;
  const said = lines.reduce(
    (known, finding) =>
      withSaid(known, findingKey(finding), { lineIndex: finding.bankLine?.number ?? 0, kind: 'dated', day }),
    draft.said,
  );
  const summary = await sumUpAgain({ ...draft, said }, turn, draft.orderedFirst);
  return { ...summary, message: apart(`✓ Tarehe ya mistari ${lines.length}: ${day}.`, summary.message) };
}
