import { formatWithCents } from '@/core/money/moneyText';

import { removeDates } from '../reading/readReplyDate';
import { findCommandForFewestLines, findMentionedLines, type SpokenLine } from '../uploads/spokenLine';
import { EXCLUSION_WORDS, parseBankReconLineFixCommand } from './lineFixes';
import {
  buildSpokenLine,
  createLineCommandReader,
  hasOnlyPointingWords,
  isLineQuestion,
  removeExclusionVerb,
} from './lineWords';
import { isPostAllMissingCommand, splitLineFix } from './reconciliationCommands';
import {
  findingsForBankChargePost,
  findNumberedFinding,
  formatFinding,
  numberedFindingKeys,
  reviewableFindings,
} from './reconciliationReport';
import { type BankReconDraft, type BankReconFinding, type BankReconLineFix, findingKey } from './reconciliationTypes';
import { scoreAccountMention } from './scoreAccountMention';

const MOST_CHIPS = 4;
const NOTHING_WAITS = 'Mstari huu hautarekodiwa tena: tayari upo kwenye vitabu, au kuna mstari mwingine unaoufuta.';

const wordsOf = (text: string) => [...new Set(text.toLowerCase().match(/[\p{L}\d]{4,}/gu))];

function namesAccount(words: string, { accountLabel }: BankReconDraft): boolean {
  const label = wordsOf(accountLabel);
  return wordsOf(words).filter((word) => label.includes(word)).length > 1;
}

/** "Hii ni ya leo" (this is today's) is about the whole file, not about a line. */
const isOfFile = (words: string, draft: BankReconDraft) =>
  namesAccount(words, draft) || hasOnlyPointingWords(removeDates(words).replace(/\bni\b/gi, ' '));

const COURTESY = /\b(?:ndi[oy]o?|yes|ok|okay|sawa|haya|ya|ni|hiyo|hii|the|of|it'?s|akaunti|account)\b|[^\p{L}\d]+/giu;

/** "Ya ops, ndio" (the ops one, yes) only says whose statement this is, which is known by now. */
export function isOnlyAccountName(words: string, { accountLabel }: BankReconDraft): boolean {
  const said = words.replace(COURTESY, ' ').trim();
  return said !== '' && scoreAccountMention({ account_name: accountLabel }, said) >= 2 * said.split(' ').length;
}

const TAKES_UP =
  /^(?:(?:haya|sasa|ok|okay|sawa|basi|now|then|na)[\s,]+)*(?:(?:tu)?endele[ae] na|rudi kwenye|weka|ingiza|rekodi|post|enter)\s+(?=\D*$)/i;
const OF_STATEMENT = /\b(?:statement|taarifa|miamala|mpesa|advices?)\b/i;

/** "Sasa weka zile za Kilimo" (now enter the Kilimo ones) returns to the statement after another task. */
export function isReturnToStatement(words: string, { accountLabel, fileName }: BankReconDraft): boolean {
  const names = wordsOf(`${accountLabel} ${fileName}`);
  return TAKES_UP.test(words) && (OF_STATEMENT.test(words) || wordsOf(words).some((word) => names.includes(word)));
}

type Lines = readonly SpokenLine[];

/** With these words, "all except the supplier" finds lines whose text doesn't say "supplier". */
function kindWords({ near, invoices, transfer }: BankReconFinding): string {
  if (near === 'supplier') return 'supplier suppliers topup';
  if (invoices) return 'invoice invoices customer customers mteja wateja';
  return transfer ? 'uhamisho transfer transfers' : '';
}

/** The lines that wait, with the numbers that users see. */
function openLines(draft: BankReconDraft): Lines {
  const findings = new Map(reviewableFindings(draft.findings).map((finding) => [findingKey(finding), finding]));
  return numberedFindingKeys(draft).flatMap((key, at) => {
    const finding = findings.get(key);
    const line = finding?.bankLine;
    if (!line) return [];
    const own = buildSpokenLine(line, at + 1);
    return { ...own, words: `${own.words} ${kindWords(finding)}` };
  });
}

const ALL = /\b(?:zote|yote|all|both|(?:the )?two|mbili)\b/i;

/** "Fee zote ni bank charges" (all fees are bank charges) is about all lines with the word "fee". */
function ofAllSuch(words: string, lines: Lines): string | null {
  if (!ALL.test(words)) return null;
  const orderOf = createLineCommandReader(words);
  const [first] = findMentionedLines(removeExclusionVerb(words).replace(ALL, ' '), lines).flatMap(
    ({ lines: named, rest }) => {
      const order = orderOf(rest);
      return order ? `mstari ${named.join(' na ')} ${order}` : [];
    },
  );
  return first ?? null;
}

const EXCEPT = /\b(?:isipokuwa|kasoro|ila|except(?: for)?|bila|but not|all but)\s+(?=\D)/i;
const POSTS =
  /^(?:ok\s+|sawa\s+)?(?:weka|iweke|ziweke|ingiza|rekodi|chapisha|posti?|book|enter|record|put|save)\s+(?=\S)/i;
const ONLY = /\b(?:only|just|tu|pekee|kwanza|first|na|and|ndio|yake|yao|zake|zao)\b/gi;

/** Finds lines if the text only names them, as in "ya mlima na twiga" (the Mlima and the Twiga one). */
function linesAlone(words: string, lines: Lines): readonly number[] {
  const parts = words
    .replace(ONLY, (word) => (/^(?:na|and)$/i.test(word) ? ',' : ' '))
    .split(/\s*,\s*/)
    .filter((part) => part.trim());
  const named = parts.map((part) => findMentionedLines(part, lines).find(({ rest }) => hasOnlyPointingWords(rest)));
  return named.every(Boolean) ? [...new Set(named.flatMap((each) => each?.lines ?? []))] : [];
}

/** Returns the exception in "post all except the garage", if no line matches it. */
export function findUnknownException(words: string, draft: BankReconDraft): string | null {
  const except = EXCEPT.exec(words);
  const isOrder = except !== null && isPostAllMissingCommand(words.slice(0, except.index).trim());
  const left = isOrder ? words.slice(except.index + except[0].length) : '';
  return left !== '' && !/\d/.test(left) && readPartialPostCommand(words, draft) === null ? left : null;
}

/** Puts numbers in place of names, as in "weka zote isipokuwa ya mlima" (post all except the Mlima one). */
export function readPartialPostCommand(words: string, draft: BankReconDraft): string | null {
  const lines = openLines(draft);
  const except = EXCEPT.exec(words);
  if (except && isPostAllMissingCommand(words.slice(0, except.index).trim())) {
    const left = linesAlone(words.slice(except.index + except[0].length), lines);
    return left.length > 0 ? `weka zote isipokuwa ${left.join(' na ')}` : null;
  }
  const verb = POSTS.exec(words);
  const wanted = verb ? linesAlone(words.slice(verb[0].length), lines) : [];
  return wanted.length > 0 ? `weka mstari ${wanted.join(' na ')} tu` : null;
}

const isMoreThanDay = ({ name }: { readonly name: string }) => removeDates(name) !== '';

/** More words for a line that is known by its amount, such as "ya ofisi" (the office's) in "730,000 ya ofisi ni …". */
const NAMED_BESIDE =
  /^(?:(?!(?:nusu|sehemu|half|part|baadhi|some)\s)\p{L}+\s+){1,3}?(?=(?:ni|sio|si|is|was|ilikuwa)\s)/iu;

/** Reads what is said about a single line. If it isn't clear where the line's name ends, the longest name counts. */
function ofOneLine(words: string, lines: Lines, orderOf: (rest: string) => string | null): string | null {
  const named = findMentionedLines(words, lines);
  // In "ya kopa ni HC-0361, alilipa tarehe 13" (the Kopa one is HC-0361, he paid on the 13th), the day doesn't name
  // another line.
  const byName = named.filter(isMoreThanDay);
  const found = (byName.length > 0 ? byName : named).flatMap(({ lines: [line, another], rest, isPointed }) => {
    const isOne = line !== undefined && another === undefined;
    const order = isOne && (orderOf(rest) ?? (isPointed ? orderOf(rest.replace(NAMED_BESIDE, '')) : null));
    return order ? { line, order, isPointed } : [];
  });
  const pointed = found.filter(({ isPointed }) => isPointed);
  const [first, ...others] = pointed.length > 0 ? pointed : found;
  return first && others.every(({ line }) => line === first.line) ? `mstari ${first.line} ${first.order}` : null;
}

/**
 * "Luku ilitoka 14 okt na ya maji ilitoka 18 okt" (electricity went out on 14 Oct, water on 18 Oct) says something else
 * about each line.
 */
function ofEach(words: string, lines: Lines): string | null {
  const parts = words.split(/\s*[,;]\s+|\s+(?:na|and)\s+/);
  if (parts.length < 2 || !parts.every((part) => findMentionedLines(part, lines).some(isMoreThanDay))) return null;
  const orders = parts.map((part) => ofOneLine(removeExclusionVerb(part), lines, createLineCommandReader(part)));
  return orders.every(Boolean) ? orders.join(' na ') : null;
}

/** "Badilisha maelezo ya luku iwe umeme" (change the notes of luku to electricity) changes one value of a line. */
const SETS_FIELD =
  /^(?:(?:badilisha|rekebisha|weka|andika|change|set|make|fix)\s+)?(?:the\s+)?(maelezo|notes?|tarehe|date)\s+(?:ya|za|of|for|on)\s+(.+?)\s+(?:i?iwe|yawe|kuwa|ni|to|as|should be)\s+(.+)$/i;

const withFieldBehind = (words: string) => words.replace(SETS_FIELD, '$2 $1 $3');

/** "Maji na luku ziache" (leave out water and electricity) says the same about several lines. */
function ofSeveral(words: string, lines: Lines): string | null {
  const parts = removeExclusionVerb(words).split(/\s*,\s*|\s+(?:na|and)\s+/);
  const others = parts.slice(0, -1).map((part) => linesAlone(part, lines));
  const last = ofOneLine(parts.at(-1) ?? '', lines, createLineCommandReader(words));
  const [, line, order] = /^mstari (\d+) (.*)$/.exec(last ?? '') ?? [];
  const areNamed = others.length > 0 && others.every((each) => each.length > 0);
  return line && areNamed ? `mstari ${[...others.flat(), line].join(' na ')} ${order}` : null;
}

const RESTORES = /\b(?:(?:i|zi)?rudish\w+|restore|put back|bring back|take back)\b/i;

/** "Irudishe luku" (bring luku back) is about a line that was left out. */
export function readRestoreCommand(words: string, { leftOut = [] }: BankReconDraft): string | null {
  const lines = leftOut.flatMap(({ lineIndex, finding: { bankLine } }) =>
    bankLine ? buildSpokenLine(bankLine, lineIndex) : [],
  );
  const [line, another] = RESTORES.test(words) ? linesAlone(words.replace(RESTORES, ' '), lines) : [];
  return line && !another ? `rudisha mstari ${line}` : null;
}

const WONDERS = /\b(?:hiyo|hii|ile|that|this)\b/i;

/** "Na hiyo sms fee ni ya nini?" (and what's that SMS fee for?) is answered with the line. */
export function readLineQuestion(words: string, draft: BankReconDraft): string | null {
  const isAbout = WONDERS.test(words) && isLineQuestion(words) && !namesAccount(words, draft);
  const [named] = isAbout ? findMentionedLines(words, openLines(draft)) : [];
  return named?.lines.length === 1 ? `mstari ${named.lines[0]} ni nini?` : null;
}

/**
 * Puts a number in place of a line's name, as in "ya umoja ni malipo ya HC-0375" (the Umoja one is a payment for
 * HC-0375).
 */
export function replaceNameByLineNumber(said: string, draft: BankReconDraft): string | null {
  if (isOfFile(said, draft)) return null;
  const [words, lines] = [withFieldBehind(said.replace(/(?<=\p{L}{3})['’]s\b/gu, '')), openLines(draft)];
  return (
    ofAllSuch(words, lines) ??
    ofEach(words, lines) ??
    ofOneLine(removeExclusionVerb(words), lines, createLineCommandReader(words)) ??
    ofSeveral(words, lines) ??
    ofWaiting(words, lines, draft)
  );
}

function leftOutBy(words: string, draft: BankReconDraft): readonly BankReconLineFix[] {
  const [, excepted] = readPartialPostCommand(words, draft)?.split(' isipokuwa ') ?? [];
  const order = excepted ? `mstari ${excepted} puuza` : (replaceNameByLineNumber(words, draft) ?? '');
  const fix = parseBankReconLineFixCommand(order);
  const isLeftOut = fix?.kind === 'ignored' && !fix.ref;
  return isLeftOut
    ? [fix.lineIndex, ...(splitLineFix(order)?.others ?? [])].map((lineIndex) => ({ ...fix, lineIndex }))
    : [];
}

/**
 * Finds the lines to leave out in the message with a file, such as "usiweke ya insurance" (don't enter the insurance
 * one).
 */
export function readExclusionFixes(said: string, draft: BankReconDraft): readonly BankReconLineFix[] {
  return said.split(/[.;!]\s+/).flatMap((sentence) => {
    const left = leftOutBy(sentence, draft);
    return left.length > 0 ? left : sentence.split(/,\s+/).flatMap((clause) => leftOutBy(clause, draft));
  });
}

const unclearLine = (words: string, lines: Lines) =>
  findCommandForFewestLines(removeExclusionVerb(words), lines, createLineCommandReader(words));

/** If several lines fit, chooses the only one that needs an explanation. */
function ofWaiting(words: string, lines: Lines, draft: BankReconDraft): string | null {
  const { lines: meant = [], order = '' } = unclearLine(words, lines) ?? {};
  const [line, another] = meant.filter((each) => {
    const finding = findNumberedFinding(draft, each);
    return finding?.isDoubtful && !finding.invoices && !finding.supplier && !finding.transfer;
  });
  return line && !another ? `mstari ${line} ${order}` : null;
}

interface Told {
  readonly message: string;
  readonly suggestions: readonly string[];
}

/** Asks which line is meant if several fit. If the books already have it, there's nothing to do. */
export function askWhichLine(words: string, draft: BankReconDraft): Told | null {
  if (isOfFile(words, draft)) return null;
  const lines = openLines(draft);
  const unclear = unclearLine(words, lines);
  if (unclear) {
    const meant = unclear.lines.flatMap((line) => {
      const finding = findNumberedFinding(draft, line);
      return finding ? formatFinding(finding, line - 1) : [];
    });
    return {
      message: ['Ni mstari upi?', ...meant].join('\n'),
      suggestions: unclear.lines.slice(0, MOST_CHIPS).map((line) => `mstari ${line} ${unclear.order}`),
    };
  }
  const open = new Set(lines.map((each) => each.words));
  const settled = draft.uploadedLines.map(buildSpokenLine).filter((each) => !open.has(each.words));
  const [named] = findMentionedLines(removeExclusionVerb(words), settled).filter(
    ({ rest, lines: some }) => some.length <= MOST_CHIPS && createLineCommandReader(words, false)(rest),
  );
  if (!named) return null;
  const texts = named.lines.flatMap((line) => {
    const { date, narration, debit, credit } = draft.uploadedLines[line] ?? {};
    return narration ? `• ${date}: ${narration.slice(0, 60)} — ${formatWithCents(debit || credit || 0)}` : [];
  });
  return { message: [NOTHING_WAITS, ...texts].join('\n'), suggestions: ['Onyesha mistari'] };
}

const OF_CHARGES =
  /\b(?:bank(?:i)?|charges?|fees?|tozo|makato|ada|za|ya|the|zote|all|out|tu|kwanza|for now)\b|[^\p{L}\d]+/giu;

/** "Tozo ziache" (leave out the fees) is about all lines with bank charges. */
export function readExcludeChargesCommand(words: string, draft: BankReconDraft): string | null {
  const rest = words.replace(EXCLUSION_WORDS, ' ');
  const isOfCharges = rest !== words && rest.replace(OF_CHARGES, '') === '' && rest.trim() !== '';
  const charges = new Set(findingsForBankChargePost(draft.findings).map(findingKey));
  const numbers = numberedFindingKeys(draft).flatMap((key, at) => (charges.has(key) ? at + 1 : []));
  return isOfCharges && numbers.length > 0 ? `mstari ${numbers.join(' na ')} puuza` : null;
}
