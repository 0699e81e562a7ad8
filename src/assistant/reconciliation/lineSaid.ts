import { commandForLine } from '../uploads/spokenLine';
import { keysByNumber, reviewableFindings } from './reconciliationReport';
import { type BankReconDraft, findingKey } from './reconciliationTypes';

/** They only point at the line: "na hiyo ya …", "the … one". */
const POINTS = /^(?:(?:na|and|hapana|no|hiyo|hii|ile|ya|wa|za|the|one|that|from)[\s,]+)*/i;
/** What may be said of a line that is named by its words: else they belong to another request. */
const SAYS =
  /^(?:(?:ni|is|was|ilikuwa|sio|siyo|si|not)\s+\S|(?:imeingia|iliingia|imetoka|ilitoka|came in|went out|ha[iy]\w*ja(?:rekodiwa|wekwa|post\w*)|iweke)\b|(?:usi\w+|iache|acha|itoe|iondoe|toa|ondoa|puuza|ipuuze|ignore|skip|leave)(?:\s+(?:kwanza|tu|for now))?(?:,|\W*$))/i;
const LEAVES = /^(?:usi\w+|toa|ondoa|acha|puuza|ignore|skip|leave)\s+(?=(?:hiyo|ile|hii|ya|the|that)\s)/i;

const wordsOf = (text: string) => [...new Set(text.toLowerCase().match(/[\p{L}\d]{4,}/gu))];

function namesAccount(words: string, { accountLabel }: BankReconDraft): boolean {
  const label = wordsOf(accountLabel);
  return wordsOf(words).filter((word) => label.includes(word)).length > 1;
}

const TAKES_UP =
  /^(?:(?:haya|sasa|ok|okay|sawa|basi|now|then|na)[\s,]+)*(?:(?:tu)?endele[ae] na|rudi kwenye|weka|ingiza|rekodi|post|enter)\s+(?=\D*$)/i;
const OF_STATEMENT = /\b(?:statement|taarifa|miamala|mpesa|advices?)\b/i;

/** "Sasa weka zile za Kilimo", after something else was booked: what still waits is shown before any of it is booked. */
export function takesStatementUp(words: string, { accountLabel, fileName }: BankReconDraft): boolean {
  const names = wordsOf(`${accountLabel} ${fileName}`);
  return TAKES_UP.test(words) && (OF_STATEMENT.test(words) || wordsOf(words).some((word) => names.includes(word)));
}

/** "Ya umoja ni malipo ya HC-0375": with the number of the only line that says so. */
export function withLineSaid(words: string, draft: BankReconDraft): string | null {
  // "Hii ni mpesa ya petty cash Tunduma" tells of the whole file.
  if (namesAccount(words, draft)) return null;
  const findings = new Map(reviewableFindings(draft.findings).map((finding) => [findingKey(finding), finding]));
  const lines = keysByNumber(draft).flatMap((key, at) => {
    const line = findings.get(key)?.bankLine;
    if (!line) return [];
    return { line: at + 1, words: line.narration, amount: line.debit || line.credit, truck: '', day: line.date };
  });
  const verb = LEAVES.exec(words)?.[0] ?? '';
  return commandForLine(words.slice(verb.length), lines, (rest) => {
    const about = `${rest} ${verb}`.replace(POINTS, '').trim();
    return SAYS.test(about) ? about : null;
  });
}
