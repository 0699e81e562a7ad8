import { JOINING } from '@/assistant/language/commandWords';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { linesOut } from '@/assistant/reconciliation/line-fixes/lineFixes';
import { LEAVES_OUT } from '@/assistant/reconciliation/line-fixes/readLineFix';
import { findingAt } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft, BankReconFinding } from '@/assistant/reconciliation/reconciliationTypes';
import { toldOfEach } from '@/assistant/reconciliation/several-lines/toldOfEach';
import { isOfFile, namesAccount } from '@/assistant/reconciliation/whole-statement/saidOfStatement';
import { leftOutIn } from '@/assistant/uploads/line-orders/linesLeftOut';
import { linesAlone } from '@/assistant/uploads/line-orders/sortedLines';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { ASKS_SUM } from '@/assistant/uploads/questions/linesAskedFor';
import { SENTENCES } from '@/assistant/uploads/which-line/eachClause';
import { LEAST_AMOUNT } from '@/assistant/uploads/which-line/spokenLine';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';
import { normTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import {
  asksAboutLines,
  type Lines,
  linesByAmount,
  linesMeantIn,
  openLines,
  orderIn,
  spoken,
  tellsAmountOf,
  tellsWhatIs,
  unclearLine,
  withoutVerb,
} from './lineWords';

const ALL = /\b(?:zote|yote|all|both|(?:the )?two|mbili)\b/i;

/** "Fee zote ni bank charges": of all lines that have the first words. */
function ofAllSuch(words: string, lines: Lines): string | null {
  if (!ALL.test(words)) return null;
  const orderOf = orderIn(words);
  const [first] = linesMeantIn(withoutVerb(words).replace(ALL, ' '), lines).flatMap(({ lines: named, rest }) => {
    const order = orderOf(rest);
    return order ? `mstari ${named.join(' na ')} ${order}` : [];
  });
  return first ?? null;
}

const isMoreThanDay = ({ name }: { readonly name: string }) => withoutDays(name) !== '';

/** "730,000 ya ofisi ni …": what else names a line that is known by its amount. */
const NAMED_BESIDE =
  /^(?:(?!(?:nusu|sehemu|half|part|baadhi|some|na|and)\s)\p{L}+\s+){1,6}?(?=(?:ni|sio|si|is|was|ilikuwa)\s)/iu;

/** What is said of a single line. Its name may end sooner or later: the first reading has most of it. */
function ofOneLine(words: string, lines: Lines, orderOf: (rest: string) => string | null): string | null {
  const named = linesMeantIn(words, lines);
  // "Ya kopa ni HC-0361, alilipa tarehe 13": the day is told of the line that has a name.
  const byName = named.filter(isMoreThanDay);
  const found = (byName.length > 0 ? byName : named).flatMap((each) => {
    const {
      lines: [line, another],
      rest,
      isPointed,
    } = each;
    const isOne = line !== undefined && another === undefined;
    // "Bank yao leo ilikuwa na foleni" is told of the bank, and of no line of that day.
    const mayBeNamedBeside = isPointed && isMoreThanDay(each);
    const order = isOne && (orderOf(rest) ?? (mayBeNamedBeside ? orderOf(rest.replace(NAMED_BESIDE, '')) : null));
    return order ? { line, order, isPointed } : [];
  });
  const pointed = found.filter(({ isPointed }) => isPointed);
  // "Cash ya Mushi ni malipo ya Kopa, QT-0294" is said of Mushi's line, though another one is Kopa's.
  const told = found.filter(({ order }) => tellsWhatIs(order));
  const [first, ...others] = [pointed, told].find(({ length }) => length > 0) ?? found;
  return first && others.every(({ line }) => line === first.line) ? `mstari ${first.line} ${first.order}` : null;
}

/** "Ya cash ni Ziwa Grain, invoice QT-0204" goes on about the same line, though another one is an invoice's. */
export const NAMES_INVOICE = /\b(?:invoice|ankara)\s+(?=\p{L}{1,6}[- ]?\d)/iu;

/** "…, ni matairi ya T 105 DYL" tells more of the line before it. */
const PARTS = /\s*[,;]\s+(?!(?:ni|ilikuwa|is|was|it'?s)\s)|(?<=\p{L}{2}|\d)\.\s+(?=\p{L})|\s+(?:na|and)\s+/iu;

/** "Luku ilitoka 14 okt na ya maji ilitoka 18 okt": something else is said of each of them. */
function ofEach(words: string, lines: Lines): string | null {
  const parts = words.split(PARTS).map((part) => part.replace(NAMES_INVOICE, ''));
  if (parts.length < 2 || !parts.every((part) => linesMeantIn(part, lines).some(isMoreThanDay))) return null;
  const orders = parts.map((part) => ofOneLine(withoutVerb(part), lines, orderIn(part)));
  const areSeveral = new Set(orders.map((order) => numbersIn(order ?? '').join())).size > 1;
  return areSeveral && orders.every(Boolean) ? orders.join(' na ') : null;
}

/** "Badilisha maelezo ya luku iwe umeme", "change the date of luku to 14 Oct" */
const SETS_FIELD = new RegExp(
  wrapped`
    ^(?:(?:badilisha|rekebisha|weka|andika|change|set|make|fix)\s+)?(?:the\s+)?(maelezo|notes?|tarehe|date)\s+
    (?:ya|za|of|for|on)\s+(.+?)\s+(?:i?iwe|yawe|kuwa|ni|to|as|should be)\s+(.+)$
  `,
  'i',
);

const withFieldBehind = (words: string) => words.replace(SETS_FIELD, '$2 $1 $3');

/** "Maji na luku ziache": each of them names a line. */
function ofSeveral(words: string, lines: Lines): string | null {
  const parts = withoutVerb(words).split(/\s*,\s*|\s+(?:na|and)\s+/);
  const others = parts.slice(0, -1).map((part) => linesAlone(part, lines));
  const last = ofOneLine(parts.at(-1) ?? '', lines, orderIn(words));
  const [, line, order] = /^mstari (\d+) (.*)$/.exec(last ?? '') ?? [];
  const areNamed = others.length > 0 && others.every((each) => each.length > 0);
  return line && areNamed ? `mstari ${[...others.flat(), line].join(' na ')} ${order}` : null;
}

const PUTS_IN = /\b(?:i|zi|ya)?(?:wek[ae]|ingiz[ae]|posti?|rekodi|book|enter|record)\b/i;
const ALSO = /\b(?:pia|sasa|tu|basi|also|too|now|as well)\b/gi;
const RESTORES = /\b(?:(?:i|zi)?rudish\w+|restore|put back|bring back|take back)\b/i;

/** "Irudishe luku", "boss kasaini, weka na hampers": a line that was left out is wanted again. */
export function lineWantedBack(words: string, draft: BankReconDraft): string | null {
  const lines = linesOut(draft).flatMap(({ bankLine }) => (bankLine ? spoken(bankLine) : []));
  const wanted = words.split(REASON).flatMap((clause) => {
    const verb = [RESTORES, PUTS_IN].find((each) => each.test(clause));
    const name = verb && clause.replace(verb, ' ').replace(ALSO, ' ');
    const isOfWaiting = verb === PUTS_IN && linesMeantIn(clause, openLines(draft)).length > 0;
    return name && !isOfWaiting ? linesAlone(name, lines) : [];
  });
  const [line, another] = new Set(wanted);
  return line && !another && !hasQuestionWord(words) ? `rudisha mstari ${line}` : null;
}

/** "Kabla ya hiyo" points at no line. */
const WONDERS = /\b(?<!\bya\s)(?:hiyo|hii|ile|that|this)\b/i;

/** "Na hiyo sms fee ni ya nini?": the line is shown. How much somebody has paid may be told by several. */
export function lineAskedFor(words: string, draft: BankReconDraft): string | null {
  const isAbout = WONDERS.test(words) && !ASKS_SUM.test(words) && asksAboutLines(words) && !namesAccount(words, draft);
  const [named] = isAbout ? linesMeantIn(words, openLines(draft)) : [];
  return named?.lines.length === 1 ? `mstari ${named.lines[0]} ni nini?` : null;
}

const REASON = /[,;.]\s+|\s+(?:kwa sababu|kwani|maana|because|since|as)\s+/i;
const ORDERS_MONEY =
  /^(?:ok\s+|sawa\s+|pia\s+|na\s+)*(?:ni(?:me|li)\w+|toa|lipa|tuma|andika|rekodi|ongeza|pay|send|withdraw|add|record)\s/i;
/** "Halafu toa 45,000 petty cash, chai ya wageni" */
export const startsAnew = (words: string) => ORDERS_MONEY.test(words.replace(JOINING, ''));

/** "Hiyo 260,000 ya mapazia usiipost, benki wanarudisha": whatever else is said of the line, it is left out. */
function leftOutFor(words: string, lines: Lines): string | null {
  const left = leftOutIn(words, lines);
  return left && !left.question ? `mstari ${left.lines.join(' na ')} iache` : null;
}

const numbersIn = (command: string) =>
  [...command.matchAll(/mstari ([\d na,]+)/g)].flatMap(([, all]) => all?.match(/\d+/g)?.map(Number) ?? []);

/** "Hiyo fee weka kama bank charge" */
const BOOKED_AS = new RegExp(
  wrapped`
    \b(?:i|zi|ya)?(?:wek[ae]|andik[ae]|ingiz[ae]|rekodi|posti?|book(?: it)?|record(?: it)?)\s+(?:kama|as)\s+
    (?:an?\s+)?(?=
      (?:
        bank|charges?|fees?|tozo|ada|makato|deposits?|withdraw\w*|malipo|matumizi|gharama|uhamisho|transfer|topup|
        mafuta|diesel
      )\b
    )
  `,
  'gi',
);

/** "Yusuph pia posho", "Hamisi also parking" */
const ALSO_IS = /(?<=\p{L}\s)(?:pia|naye|nayo|also)\s+(\p{L}+)/giu;

/** "Dawasa = maji ya ofisi" */
export const withKindSaid = (words: string) =>
  words
    .replace(BOOKED_AS, 'ni ')
    .replace(/\s=\s/g, ' ni ')
    .replace(ALSO_IS, (said, kind: string) => (costKindIn(kind) === null ? said : `ni ${kind}`));

/** "Ile ya Zuberi ni ya petty cash, na mstari 1 na 2 zimefutana": what is told of lines that don't wait is said of no other. */
export function ofWaitingLines(words: string, draft: BankReconDraft): string {
  const waiting = openLines(draft).map(({ line }) => line);
  const [first = '', ...others] = withoutLeftOutAgain(words, draft).split(/,\s+(?:na\s+)?(?=mstari\s+\d)/i);
  const told = others.filter((clause) => numbersIn(clause.toLowerCase()).some((line) => waiting.includes(line)));
  return [first, ...told].join(', ');
}

const EXCEPTION =
  /[\s,]+(?:isipokuwa|kasoro|ila|bila|except(?: for)?|apart from|but not|without)\s+([^,;.]+)(?=\W*$|[,;.])/iu;

/** "Weka zote isipokuwa hiyo ya Malima", where Malima's was left out before: nobody books it anyway. */
function withoutLeftOutAgain(words: string, draft: BankReconDraft): string {
  const [said = '', name = ''] = EXCEPTION.exec(words) ?? [];
  const out = (draft.leftOut ?? []).flatMap(({ bankLine }) => (bankLine ? spoken(bankLine) : []));
  const isOut = name !== '' && linesMeantIn(name, out).length > 0 && linesMeantIn(name, openLines(draft)).length === 0;
  return isOut ? words.replace(said, '') : words;
}

/** "Ya umoja ni malipo ya HC-0375": with the number of the only line that says so. No line that is named is passed over. */
export function withLineSaid(said: string, draft: BankReconDraft): string | null {
  if (isOfFile(said, draft)) return null;
  const each = ofSentences(said, draft);
  const command = each.length > 1 ? each.join(' na ') : (commandFor(said, draft) ?? each[0]);
  return !command || passesOver(said, command, draft) || leavesOther(said, command, draft) ? null : command;
}

/** "Parking ni ya T 103 DQC", where the books have that line as another truck's */
export function withOtherTruckSaid(words: string, draft: BankReconDraft): string | null {
  const [truck, another] = platesIn(words).map(normTruckPlate);
  if (!truck || another) return null;
  const findings = draft.uploadedLines.flatMap((bankLine): readonly BankReconFinding[] => {
    const about = draft.bookedAs?.[bankLine.id] ?? '';
    const booked = plateNamedIn('', about);
    return booked && booked !== truck ? [{ status: 'unmatched_bank', bankLine, about, note: '' }] : [];
  });
  return withLineSaid(words, { ...draft, findings });
}

/** "Mstari 7 ni cash ya Dar. LUKU ni umeme": what several sentences tell, each of another line. */
export function withEachSentence(said: string, draft: BankReconDraft): string | null {
  const each = ofSentences(said, draft);
  return each.length > 1 && !passesOver(said, each.join(), draft) ? each.join(' na ') : null;
}

/** "K Banda ni nani? Aah, ile 4,600 ni ya HC-0307": whoever asks about a line, and then tells what it is, asks nothing. */
export function withoutOwnQuestion(words: string, draft: BankReconDraft): string {
  const end = words.lastIndexOf('? ') + 1;
  const told = words.slice(end).trim();
  const [line, another] = end > 0 ? numbersIn(withLineSaid(told, draft) ?? '') : [];
  const asked = line && !another ? linesMeantIn(words.slice(0, end), openLines(draft)) : [];
  return asked.some(({ lines: [first, more] }) => first === line && more === undefined) ? told : words;
}

/** "Ile fee ya dola 30 toa" doesn't leave out a fee of 5,900 shillings. */
function leavesOther(words: string, command: string, draft: BankReconDraft): boolean {
  const lines = openLines(draft).filter(({ line }) => numbersIn(command).includes(line));
  // "20m ni uhamisho. Mishahara 48m iache": what is left out stands beside the verb.
  const order = words.split(SENTENCES).find((sentence) => LEAVES_OUT.test(sentence)) ?? '';
  const hasAmount = readNamedAmounts(order).some(({ value, currency }) => (value ?? 0) >= LEAST_AMOUNT || currency);
  return LEAVES_OUT.test(command) && hasAmount && !tellsAmountOf(order, lines, draft.currency);
}

/** Of several lines that a text names by their amounts, the command has only some. */
function passesOver(words: string, command: string, draft: BankReconDraft): boolean {
  const named = linesByAmount(words, openLines(draft));
  const amounts = new Set(named.map((line) => openLines(draft).find((each) => each.line === line)?.amount));
  const isShort = amounts.size > 1 && !named.every((line) => numbersIn(command).includes(line));
  return isShort || tellsOfOther(words, command, draft);
}

/** "Mizani ni sawa, wakala ni ya ofisi": a later clause says what another line is. */
function tellsOfOther(words: string, command: string, draft: BankReconDraft): boolean {
  const [, ...later] = words.split(/[,;.]\s+/);
  return later.some((clause) =>
    linesMeantIn(clause, openLines(draft)).some(
      ({ lines: [line = 0, another], rest }) =>
        line > 0 &&
        another === undefined &&
        /^\s*(?:ni|is|was|ilikuwa)\s/i.test(rest) &&
        !numbersIn(command).includes(line),
    ),
  );
}

/** "Mstari 7, ile cheki ya 2m ni cash ya Dar" */
const TELLS_NUMBERED =
  /^\W*(?:mstari|line)\s+\d+,?\s+(?:(?:ni|ilikuwa|is|was)\s|(?:ile|hiyo|the|that)\s.*\s(?:ni|is)\s)/i;

/** "Tuendelee na statement. Ile ya 1,000,000 ni ya maji": what the sentences tell of lines, each of another one. */
function ofSentences(said: string, draft: BankReconDraft): readonly string[] {
  const told = said.split(SENTENCES).map((sentence) => ({
    sentence,
    command: TELLS_NUMBERED.test(sentence) ? sentence : commandFor(sentence, draft),
  }));
  const saysNothing = ({ sentence }: (typeof told)[number]) =>
    !/\d/.test(sentence) && !hasQuestionWord(sentence) && !startsAnew(sentence) && !LEAVES_OUT.test(sentence);
  const commands = told.flatMap(({ command }) => command ?? []);
  const lines = commands.flatMap(numbersIn);
  const areOfOthers = new Set(lines).size === lines.length;
  return areOfOthers && told.every((each) => each.command !== null || saysNothing(each)) ? commands : [];
}

function commandFor(said: string, draft: BankReconDraft): string | null {
  const [words, lines] = [withFieldBehind(said.replace(/(?<=\p{L}{3})['’]s\b/gu, '')), openLines(draft)];
  return (
    ofAllSuch(words, lines) ??
    ofEach(words, lines) ??
    toldOfEach(words, lines) ??
    ofOneLine(withoutVerb(words), lines, orderIn(words)) ??
    ofSeveral(words, lines) ??
    ofWaiting(words, lines, draft) ??
    leftOutFor(words, lines)
  );
}

/** Of several lines that may be meant, the only one that waits for an answer. */
function ofWaiting(words: string, lines: Lines, draft: BankReconDraft): string | null {
  const { lines: meant = [], order = '' } = unclearLine(words, lines) ?? {};
  const [line, another] = meant.filter((each) => {
    const finding = findingAt(draft, each);
    return finding?.isDoubtful && !finding.invoices && !finding.supplier && !finding.transfer;
  });
  return line && !another ? `mstari ${line} ${order}` : null;
}

/** "Ya Godfrey na ya Malima ni za ofisi" */
const TELLS_WHAT_FOR = /(?<!\p{L})(?:ni|ilikuwa|zilikuwa|is|are|was|were)\s+(?:ya|za|kwa ajili ya|for|of)\s/iu;
/** "Hakuna kitu cha gari humu", "benki imetuma leo": a remark changes no line, whatever word it shares with one. */
export const isRemark = (words: string) => !mayChangeLine(words) && !TELLS_WHAT_FOR.test(words);
