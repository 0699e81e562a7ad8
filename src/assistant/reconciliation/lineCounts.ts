/*
 * Turns the line numbers in a message into those of the report, since a user may be counting the
 * lines of the bank statement. inOurCount goes through the groups of numbers, lets countOf judge
 * by the amounts and names beside them, and replaces the statement's numbers with what onPaper
 * finds. If the count stays open, ask lists the candidates and the draft keeps the message as
 * askedCount, to be read again once the user picks a count. The returned draft must go into the
 * next call, or that answer and the remembered count are lost.
 */
import { formatWithCents } from '@/core/money/moneyText';

import { invoiceNumbersIn } from '@/records/invoices/invoiceReferences';
import { readNamedAmounts } from '../reading/namedAmounts';
import { LEAVES_OUT } from './lineFixes';
import { openLines, type Told } from './lineSaid';
import { spoken, tellsAmountOf } from './lineWords';
import { LINE_NUMBERS, lineToTakeIn } from './reconciliationCommands';
import { findingAt, keysByNumber, lineText } from './reconciliationReport';
import type { BankReconDraft, BankReconLine } from './reconciliationTypes';
import { tellOfSame } from './tellingWords';

/**
 * Undefined keeps the place of a number that has no line, so that both counts can be compared
 * position by position.
 */
type Lines = readonly (BankReconLine | undefined)[];

const NUMBERED = new RegExp(LINE_NUMBERS, 'gi');
const figuresIn = (list = ''): readonly number[] => list.match(/\d+/g)?.map(Number) ?? [];
export const lineNumbersIn = (words: string) => [...words.matchAll(NUMBERED)].flatMap(([, list]) => figuresIn(list));

const SAYS_WHAT = /(?:^|\s)(?:ni|is|was|ilikuwa)\s/i;
/**
 * The space is required, so that the comma in "25,000" doesn't end a clause.
 */
const CLAUSE_END = /[,.;]\s/;
const MOST_CHIPS = 3;

/** With our number of the line, and its amount: no other count fits that. */
const surely = (line: number, { debit, credit }: BankReconLine) =>
  `mstari ${line} (${formatWithCents(debit || credit)})`;
const SURELY = /(\b(?:mstari|line)\s+\d{1,3}) \([\d,.]+\)/gi;

type Count = 'ours' | 'paper' | 'unclear';

const plain = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '');

/** Whose count the numbers are of, by what is said beside them. */
function countOf(numbers: readonly number[], beside: string, draft: BankReconDraft): Count {
  const { uploadedLines, isByPaper } = draft;
  const keys = keysByNumber(draft);
  const ours: Lines = numbers.map((number) => uploadedLines.find(({ id }) => id === keys[number - 1]));
  const paper: Lines = numbers.map((number) => uploadedLines[number - 1]);
  const areOurs = numbers.every((number) => number <= keys.length);
  // A number beyond the statement can't be the statement's, and if both counts lead to the same
  // lines, there is nothing to decide.
  if (!paper.every(Boolean) || ours.every((line, at) => line === paper[at])) return 'ours';

  const tellsAmount = (lines: Lines) =>
    tellsAmountOf(
      beside,
      lines.flatMap((line) => (line ? spoken(line, 0) : [])),
      draft.currency,
    );
  if (tellsAmount(ours)) return 'ours';
  if (tellsAmount(paper)) return 'paper';
  // The amount is on the statement, but at neither of the numbered lines. In "mstari 2 ile 400,000
  // puuza", our second has 25,000, the statement's second 2,500,000, and 400,000 belongs to the
  // sixth, so the number or the amount is off.
  if (areOurs && readNamedAmounts(beside).length === 1 && tellsAmount(uploadedLines)) return 'unclear';

  // "Mstari 2 ni bank charge" says what it is, and names none of ours.
  const isName = !areOurs || LEAVES_OUT.test(beside);
  const names = isName ? beside : (beside.split(SAYS_WHAT)[0] ?? '');
  const invoices = invoiceNumbersIn(beside).map(plain);
  // The bank's words, and what the report has made of them.
  const textOf = ({ id, narration }: BankReconLine) =>
    plain(`${narration} ${draft.findings.find(({ bankLine }) => bankLine?.id === id)?.note}`);
  const isNamed = (line?: BankReconLine) =>
    line !== undefined &&
    (tellOfSame(names, spoken(line, 0).words) || invoices.some((number) => textOf(line).includes(number)));
  const isOfPaper = !ours.some(isNamed) && paper.some(isNamed);
  if (areOurs && !isOfPaper && !isByPaper) return 'ours';
  // Three signs point to the statement: a number beyond our list, words that name only its line,
  // and an earlier count by it. None of them means ours, one alone is unclear, and two settle it.
  // With three lines in the report, "mstari 6 puuza" has one sign, "mstari 2 na 4 puuza, ni cheque
  // ya Mshumaa" has two.
  return (isOfPaper && isByPaper) || (!areOurs && (isOfPaper || isByPaper)) ? 'paper' : 'unclear';
}

interface Counted {
  readonly words: string;
  readonly draft: BankReconDraft;
  /** Only its user knows which line is meant, or none that waits is. */
  readonly told?: Told;
}

const WHICH = 'Sijabadilisha kitu. Unahesabu kwa namba za orodha hii, au za statement?';
const WAITS_NOT = 'haisubiri: ipo kwenye vitabu, imeachwa, au imefutana na nyingine.';

/** The lines of the paper that have these numbers there, each with ours where it waits. */
function onPaper(numbers: readonly number[], draft: BankReconDraft) {
  const keys = keysByNumber(draft);
  return numbers.flatMap((number) => {
    const line = draft.uploadedLines[number - 1];
    const own = line ? keys.indexOf(line.id) + 1 : 0;
    const { date = '', narration = '', debit, credit } = line ?? {};
    const text = `${date}: ${narration.slice(0, 60)} — ${formatWithCents(debit || credit || 0)}`;
    // A number without a line is dropped, so the result can be shorter than the numbers. A null
    // own marks a line that no longer waits.
    return line ? [{ number, line, text, own: findingAt(draft, own) ? own : null }] : [];
  });
}

/** The lines that the numbers may mean, and those that the words beside them name. */
function ask(numbers: readonly number[], beside: string, draft: BankReconDraft): Told {
  const isLeftOut = LEAVES_OUT.test(beside);
  const named = openLines(draft).filter(
    (line) => tellsAmountOf(beside, [line], draft.currency) || (isLeftOut && tellOfSame(beside, line.words)),
  );
  const ours = [...new Set([...numbers, ...named.map(({ line }) => line)])].flatMap((own) => {
    const finding = findingAt(draft, own);
    return finding ? [{ own, line: finding.bankLine, text: lineText(finding, own - 1) }] : [];
  });
  // A line with the same number in both counts is listed once. One that is already among ours
  // keeps its text but loses its number, so it gets no second chip.
  const others = onPaper(numbers, draft)
    .filter(({ number, own }) => number !== own)
    .map(({ number, line, text, own }) => ({
      ...{ own: ours.some((each) => each.own === own) ? null : own, line },
      text: `Kwenye statement, ${number}: ${text} (${own ? `hapa ni mstari ${own}` : WAITS_NOT})`,
    }));
  const lines = [...ours, ...others];
  const order = isLeftOut ? 'puuza' : (beside.split(CLAUSE_END)[0]?.trim() ?? '');
  // The amount in the chip makes countOf settle on our count when it comes back as a message.
  const chips = order ? lines.flatMap(({ own, line }) => (own && line ? `${surely(own, line)} ${order}` : [])) : [];
  return {
    message: [WHICH, ...lines.map(({ text }) => text)].join('\n'),
    lines: lines.flatMap(({ own }) => own ?? []),
    suggestions: [...chips.slice(0, MOST_CHIPS), 'Onyesha mistari'],
  };
}

/**
 * The whole message must be the choice. Group 1 is filled only for the statement, so "za
 * statement" gives the paper's count and "orodha hii" ours.
 */
const CHOSEN =
  /^(?:(?:ndiy?o|ni|namba|kwa|za|ya|hizo|nahesabu|the|of|on|by|numbers?)[\s,]+)*(?:(statement|karatasi|paper|benki?|bank)|(?:orodha|list|hapa|ripoti|report|yako|zako|yours))(?:\s+(?:hii|yenyewe|yako|itself))?\W*$/i;

/** "Mstari 10 cash 400,000" is the tenth of the statement: people count its lines, or those that the report lists. */
export function inOurCount(heard: string, { askedCount, ...before }: BankReconDraft): Counted {
  // The question is open for one message only: askedCount is taken out of the draft here, whatever
  // the user says next.
  const answer = askedCount === undefined ? null : CHOSEN.exec(heard);
  const said = (answer && askedCount) ?? heard;
  const places = lineToTakeIn(said) ? [] : [...said.matchAll(NUMBERED)];
  let [words, end, draft]: [string, number, BankReconDraft] = ['', 0, before];
  for (const [at, { 0: group, 1: list, index }] of places.entries()) {
    const numbers = figuresIn(list);
    const behind = said.slice(index + group.length, places[at + 1]?.index);
    // Words before the first number belong to it, as in "puuza mstari 3". Later groups get only
    // what follows them, up to the next group.
    const beside = at === 0 ? `${behind} ${said.slice(0, index)}` : behind;
    const count = answer ? (answer[1] ? 'paper' : 'ours') : countOf(numbers, beside, draft);
    const meant = onPaper(numbers, draft);
    const waiting = meant.flatMap(({ own }) => own ?? []);
    // This also counts for the later groups of the same message, and choosing our list afterwards
    // doesn't reset it.
    if (count === 'paper') draft = { ...draft, isByPaper: true };
    if (count === 'paper' && waiting.length === 0) {
      const message = [`Hiyo ${WAITS_NOT}`, ...meant.map(({ text }) => text)].join('\n');
      return { words, draft, told: { message, suggestions: ['Onyesha mistari'] } };
    }
    // What doesn't wait is left out already.
    const isClear = count === 'ours' || waiting.length === numbers.length || LEAVES_OUT.test(beside);
    // The whole message is kept, not just this group, because the answer starts the reading again
    // from its beginning.
    if (count === 'unclear' || !isClear)
      return { words, draft: { ...draft, askedCount: said }, told: ask(numbers, beside, draft) };
    // Lines that no longer wait drop out of the rewritten list. "Mstari 6 na mstari 5" is a single
    // group and becomes "mstari 3 na 2".
    words += said.slice(end, index) + (count === 'paper' ? `mstari ${waiting.join(' na ')}` : group);
    end = index + group.length;
  }
  // The bracketed amounts go last, since countOf has to see them first.
  return { words: (words + said.slice(end)).replace(SURELY, '$1'), draft };
}
