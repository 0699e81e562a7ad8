import { rateSaid } from '@/assistant/reconciliation/booked-as/namedPayments';
import { askWhatLineIs, takeInLine, whySettled } from '@/assistant/reconciliation/line-fixes/lineFixes';
import { parseBankReconLineFixCommand, saysWhatLineIs } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { fixLine, fixLines } from '@/assistant/reconciliation/line-fixes/settleLines';
import { postMissingLines, sumUpAgain, wantsLines } from '@/assistant/reconciliation/posting/postMissing';
import { lineFixIn, lineToTakeIn } from '@/assistant/reconciliation/reconciliationCommands';
import {
  apart,
  bankReconSuggestions,
  findingAt,
  lineText,
  namesOther,
} from '@/assistant/reconciliation/reconciliationReport';
import {
  type BankReconDraft,
  findingKey,
  isReconDraft,
  type Proposal,
} from '@/assistant/reconciliation/reconciliationTypes';
import { EXCEPT, fixesIn, linesLeftOut } from '@/assistant/reconciliation/several-lines/severalLines';
import { readSides } from '@/assistant/reconciliation/several-lines/sidesSaid';
import { asksAboutLines } from '@/assistant/reconciliation/which-line/lineWords';
import type { AssistantTurnResult } from '@/assistant/turn/turn';
import { type Answering, type Heard, holding } from './answering';

/** "Rudisha mstari 2 na uipost" */
const POSTS_IT = /\b(?:na|kisha|and|then)\s+(?:u?ipost\w*|u?iweke|post|weka)\b/i;
/** "Weka mstari 1 tu", "post line 2 na 3" */
const POSTS_SOME =
  /^(?:weka|post|posti|rekodi)\s+(?:mstari|mistari|lines?)\s*#?\s*(\d{1,3}(?:\s*(?:,|&|na|and)\s*\d{1,3})*)(?:\s+(?:tu|pekee|peke yake|only|kwanza))*\W*$/i;

/** What is said of lines while all of them are summed up changes the summary. */
async function explained(
  { turn, proposal, orderedFirst }: Heard,
  fixed: Promise<AssistantTurnResult>,
): Promise<AssistantTurnResult> {
  const told = await fixed;
  const next = told.session.bankReconDraft;
  if (!(orderedFirst ?? proposal?.areAll) || !isReconDraft(next)) return told;
  const ordered = proposal?.areSome && proposal;
  const again = await sumUpAgain(next, { ...turn, session: told.session }, orderedFirst, ordered);
  return { ...again, message: apart(told.message.split('\n')[0] ?? '', again.message) };
}

/** Whoever names a line that doesn't wait may count otherwise. */
function withSettledTold(
  draft: BankReconDraft,
  numbers: readonly number[],
  told: AssistantTurnResult,
): AssistantTurnResult {
  const texts = numbers.filter((number) => !findingAt(draft, number)).map((number) => whySettled(draft, number));
  return texts.length > 0 ? { ...told, message: apart(texts.join('\n'), told.message) } : told;
}

const onlyThese = (findings: BankReconDraft['findings']): Proposal => ({
  isCharges: false,
  areSome: true,
  lines: findings.map(findingKey),
});

/** Says what the line is that was asked about. */
export const answerAboutLine: Answering = (heard) => {
  const { askedLine, draft, turn } = heard;
  const answer =
    askedLine && saysWhatLineIs(turn.words) && parseBankReconLineFixCommand(`mstari ${askedLine} ${turn.words}`);
  return answer ? explained(heard, fixLine(answer, draft, turn)) : null;
};

/** The numbers of the lines of which nobody knows which way the money went. */
function unclearNumbers(draft: BankReconDraft): readonly number[] {
  return draft.findings.flatMap(({ status, bankLine }) => (status === 'unclear' && bankLine ? bankLine.number : []));
}

/** At which rate dollars went, which way money went, or what several lines are. */
export const explainSeveral: Answering = (heard) => {
  const { draft, turn, orderedFirst } = heard;
  const rate = rateSaid(turn.words, draft);
  if (rate) return sumUpAgain({ ...draft, rate }, turn, orderedFirst);
  const sides = readSides(turn.words, unclearNumbers(draft));
  const [first, ...others] = [...sides].map(([lineIndex, kind]) => ({ lineIndex, kind }));
  if (first) return explained(heard, fixLines([first, ...others], draft, turn));
  const [one, ...more] = fixesIn(turn.words);
  return one && more.length > 0 ? explained(heard, fixLines([one, ...more], draft, turn)) : null;
};

/** "Weka zote isipokuwa mstari 3" */
export const postAllBut: Answering = async ({ command, draft, turn }) => {
  const leftOut = wantsLines(command, draft) ? linesLeftOut(turn.words) : [];
  if (leftOut.length === 0) return null;
  const unknown = leftOut.filter((left) => !draft.uploadedLines.some(({ number }) => number === left));
  // It may be any of them that shall wait.
  if (unknown.length > 0) {
    const message = unknown.map((number) => whySettled(draft, number)).join('\n');
    return { message, session: holding(turn, draft), suggestions: bankReconSuggestions(draft) };
  }
  const wanted = draft.findings.filter(({ bankLine }) => !bankLine || !leftOut.includes(bankLine.number));
  const posted = await postMissingLines(command.replace(EXCEPT, ''), draft, turn, onlyThese(wanted));
  return withSettledTold(draft, leftOut, posted);
};

/** "Rudisha mstari 2" */
export const takeLineBack: Answering = async ({ draft, turn }) => {
  const number = lineToTakeIn(turn.words);
  if (!number) return null;
  const { draft: next, message } = takeInLine(draft, number);
  const finding = POSTS_IT.test(turn.words) && findingAt(next, number);
  if (!finding) return { message, session: holding(turn, next), suggestions: bankReconSuggestions(next) };
  const posted = await postMissingLines('ilinganisha salio', next, turn, onlyThese([finding]));
  return { ...posted, message: apart(message, posted.message) };
};

export const postSome: Answering = async ({ draft, turn }) => {
  const wanted = POSTS_SOME.exec(turn.words)?.[1]?.match(/\d+/g)?.map(Number) ?? [];
  const some = wanted.flatMap((number) => findingAt(draft, number) ?? []);
  if (some.length === 0) return null;
  return withSettledTold(draft, wanted, await postMissingLines('ilinganisha salio', draft, turn, onlyThese(some)));
};

/** "Mstari 3 ni malipo ya invoice INV-3017"; of a line that is only named, it is asked what it is. */
export const explainLine: Answering = (heard) => {
  const { draft, turn } = heard;
  // "Mstari 2 ni ya nani?" is shown the line.
  const fix = asksAboutLines(turn.words) ? null : parseBankReconLineFixCommand(turn.words);
  const line = lineFixIn(turn.words);
  if (fix) {
    const others = (line?.others ?? []).map((lineIndex) => ({ ...fix, lineIndex }));
    return explained(heard, fixLines([fix, ...others], draft, turn));
  }
  if (!line) return null;
  const named = findingAt(draft, line.lineIndex);
  // "Ile 3,000 ilienda wapi?": the line tells it.
  if (named && namesOther(named) && asksAboutLines(turn.words))
    return { message: lineText(named), session: holding(turn, draft), suggestions: ['Post zote', 'Onyesha mistari'] };
  const session = holding(turn, { ...draft, askedLine: line.lineIndex });
  return { ...askWhatLineIs(draft, line.lineIndex), session };
};
