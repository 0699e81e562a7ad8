import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';

import { beginsWithCommand, JOINING } from '../language/commandWords';
import { hasQuestionWord } from '../language/questionTests';
import { readNamedAmounts } from '../reading/namedAmounts';
import { dayPlacesIn, MONTHS, withoutDays } from '../reading/readReplyDate';
import { tellsOwnPayment } from '../statements/besideWork';
import { SENTENCES } from '../uploads/eachClause';
import { namesLineNumber } from '../uploads/lineOrdinals';
import { ASKS_SUM } from '../uploads/linesAskedFor';
import { saysPutIn } from '../uploads/saysPutIn';
import { linesAlone } from '../uploads/sortedLines';
import { LEAST_AMOUNT, orderForSome, type SpokenLine } from '../uploads/spokenLine';
import { mayChangeLine } from '../uploads/unheard';
import { scoreAccount } from './accountSaid';
import { whySettled } from './lineFixes';
import {
  asksAboutLines,
  linesMeantIn,
  onlyPoints,
  orderIn,
  spoken,
  tellsAmountOf,
  tellsWhatIs,
  withoutVerb,
} from './lineWords';
import { LEAVES_OUT } from './readLineFix';
import { ordersAll } from './reconciliationCommands';
import { countOf, findingAt, lineText, reviewableInOrder } from './reconciliationReport';
import type { BankReconDraft, BankReconFinding } from './reconciliationTypes';
import { isOfAnyPayment, tellOfSame } from './tellingWords';
import { toldOfEach } from './toldOfEach';

const MOST_CHIPS = 4;
const MONTH = new RegExp(`^(?:${MONTHS})$`, 'u');

const NOT_UNDERSTOOD = 'Sijaelewa unachosema kuhusu:';
const NOTHING_CHANGED =
  'Sijabadilisha kitu. Ni nini? Mfano "mstari 2 ni mafuta ya generator", "mstari 2 ilikuwa tarehe 14", au "mstari 2 puuza".';
/** "Twiga wamelipa 2m leo" tells of other money than the line. */
const TELLS_PAYMENT = /\b(?:wa|tu|a|ni)(?:me)(?:lip|tum|let|wek|chuku|top)\w*/i;

const wordsOf = (text: string) => [...new Set(text.toLowerCase().match(/[\p{L}\d]{4,}/gu))];

function namesAccount(words: string, { accountLabel }: BankReconDraft): boolean {
  const label = wordsOf(accountLabel);
  return wordsOf(words).filter((word) => label.includes(word)).length > 1;
}

/** "Hii ndo statement", "here is the statement", "bank wameleta hii", "imekuja barua ya benki" */
const PRESENTS_FILE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:hii|hiyo|hizi|hizo|this|these|here|angalia|tazama|cheki|see|check|look at)(?:\s\S+){0,2}?\s
      (?:statement|taarifa|faili|file|barua|letter|list|orodha)|
      (?:\p{L}*me(?:leta|tuma|pata|pokea|kuja)|sent(?: us)?|got|received)\s(?:hii|hizi|this|these|(?:the |a )?(?:barua|letter|statement|faili|file))
    )(?!\p{L})
  `,
  'iu',
);

/**
 * "Hii ni mpesa ya petty cash Tunduma" and "hii ni ya leo" tell of the whole file, and so does "mishahara imetoka, hii ndo
 * statement".
 */
const isOfFile = (words: string, draft: BankReconDraft) =>
  (PRESENTS_FILE.test(words) && !mayChangeLine(words) && !namesLineNumber(words)) ||
  namesAccount(words, draft) ||
  onlyPoints(withoutDays(words).replace(/\b(?:ni|tu|pekee|only|just)\b/gi, ' '));

const COURTESY = /\b(?:ndi[oy]o?|yes|ok|okay|sawa|haya|ya|ni|hiyo|hii|the|of|it'?s|akaunti|account)\b|[^\p{L}\d]+/giu;

/** "Ingiza zote za petty cash", of the statement of petty cash, orders all of it. */
export function ordersAllOfAccount(words: string, draft: BankReconDraft): boolean {
  const label = new Set(draft.accountLabel.toLowerCase().match(/[\p{L}\d]{3,}/gu));
  const rest = words.replace(/[\p{L}\d]+/gu, (word) => (label.has(word.toLowerCase()) ? ' ' : word));
  return namesAccount(words, draft) && ordersAll(rest);
}

/** "Iweke basi", "record that one", where the books lack a single line */
export function ordersOnlyOne(words: string, { findings }: BankReconDraft): boolean {
  const said = words
    .replace(/(?<!\p{L})i(?=wek|ingiz|rekod|andik|post|hifadh)/giu, 'zi')
    .replace(/\b(?:that|this|the) one\b/i, 'this');
  return countOf(findings, 'unmatched_bank') === 1 && saysPutIn(said);
}

/** "Ya ops, ndio", "petty cash Dar": whose statement it is, which is known by now. */
export function namesOnlyAccount(words: string, { accountLabel }: BankReconDraft): boolean {
  const said = words.replace(COURTESY, ' ').match(/\S+/g) ?? [];
  return said.length > 0 && scoreAccount({ account_name: accountLabel }, said.join(' ')) >= 2 * said.length;
}

const TAKES_UP =
  /^(?:(?:haya|sasa|ok|okay|sawa|basi|now|then|na)[\s,]+)*(?:(?:tu)?endele[ae] na|rudi kwenye|weka|ingiza|rekodi|post|enter)\s+(?=\D*$)/i;
const OF_STATEMENT = /\b(?:statement|taarifa|miamala|mpesa|advices?)\b/i;

/** "Sasa weka zile za Kilimo", after something else was booked: what still waits is shown before any of it is booked. */
export function takesStatementUp(words: string, { accountLabel, fileName }: BankReconDraft): boolean {
  const names = wordsOf(`${accountLabel} ${fileName}`);
  return TAKES_UP.test(words) && (OF_STATEMENT.test(words) || wordsOf(words).some((word) => names.includes(word)));
}

type Lines = readonly SpokenLine[];

/** "All except the supplier": what a line is stands in none of its words. */
function kindWords({ status, near, invoices, transfer }: BankReconFinding): string {
  if (status === 'bank_charge') return 'bank benki charge charges fee fees ada makato tozo';
  if (near === 'supplier') return 'supplier suppliers topup';
  if (invoices) return 'invoice invoices customer customers mteja wateja';
  return transfer ? 'uhamisho transfer transfers' : '';
}

/** The lines that wait, by their numbers. */
export function openLines(draft: BankReconDraft): Lines {
  return reviewableInOrder(draft.findings).flatMap((finding) => {
    if (!finding.bankLine) return [];
    const own = spoken(finding.bankLine);
    const side = finding.bankLine.credit > 0 ? 'zinazoingia zilizoingia incoming' : 'zinazotoka zilizotoka outgoing';
    return { ...own, words: `${own.words} ${kindWords(finding)} ${finding.about ?? ''} ${side}` };
  });
}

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
  const found = (byName.length > 0 ? byName : named).flatMap(({ lines: [line, another], rest, isPointed }) => {
    const isOne = line !== undefined && another === undefined;
    const order = isOne && (orderOf(rest) ?? (isPointed ? orderOf(rest.replace(NAMED_BESIDE, '')) : null));
    return order ? { line, order, isPointed } : [];
  });
  const pointed = found.filter(({ isPointed }) => isPointed);
  // "Cash ya Mushi ni malipo ya Kopa, QT-0294" is said of Mushi's line, though another one is Kopa's.
  const told = found.filter(({ order }) => tellsWhatIs(order));
  const [first, ...others] = [pointed, told].find(({ length }) => length > 0) ?? found;
  return first && others.every(({ line }) => line === first.line) ? `mstari ${first.line} ${first.order}` : null;
}

/** "Ya cash ni Ziwa Grain, invoice QT-0204" goes on about the same line, though another one is an invoice's. */
const NAMES_INVOICE = /\binvoice\s+(?=\p{L}{1,6}[- ]?\d)/iu;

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

const RESTORES = /\b(?:(?:i|zi)?rudish\w+|restore|put back|bring back|take back)\b/i;

/** "Irudishe luku": a line that was left out is wanted again. */
export function lineWantedBack(words: string, { leftOut = [] }: BankReconDraft): string | null {
  const lines = leftOut.flatMap(({ bankLine }) => (bankLine ? spoken(bankLine) : []));
  // "Nimebadili mawazo, irudishe ya Gurudumu"
  const order = words.split(REASON).find((clause) => RESTORES.test(clause)) ?? '';
  const [line, another] = order ? linesAlone(order.replace(RESTORES, ' '), lines) : [];
  return line && !another ? `rudisha mstari ${line}` : null;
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
const startsAnew = (words: string) => ORDERS_MONEY.test(words.replace(JOINING, ''));

/** The fewest lines that an amount, a day or their place points to, where nothing else points elsewhere. */
function linesPointedTo(words: string, lines: Lines): readonly number[] {
  const pointed = linesMeantIn(words, lines).filter(({ isPointed }) => isPointed);
  const [least] = pointed.map((each) => each.lines).toSorted((a, b) => a.length - b.length);
  const isSure = least && pointed.every((each) => least.every((line) => each.lines.includes(line)));
  return isSure ? least : [];
}

const OUT = /\b(?:out|off|kwanza|for now|please|tafadhali)\b/gi;

/** "Advance ya Mussa": the only line that has any of these words, where no other one has the rest. */
function lineByAnyWord(words: string, lines: Lines): readonly number[] {
  if (/\d/.test(words)) return [];
  const lettersIn = (text: string): readonly string[] => text.toLowerCase().match(/\p{L}{3,}/gu) ?? [];
  const named = lettersIn(words).flatMap((word) => {
    const having = lines.filter((line) => lettersIn(line.words).includes(word)).map(({ line }) => line);
    return having.length > 0 && !isOfAnyPayment(word) ? [having] : [];
  });
  const [first = []] = named;
  const shared = first.filter((line) => named.every((each) => each.includes(line)));
  return shared.length === 1 ? shared : [];
}

/** "Hiyo 260,000 ya mapazia usiipost, benki wanarudisha": whatever else is said of the line, it is left out. */
function leftOutFor(words: string, lines: Lines): string | null {
  // "Toa ile 180,000" points at a line, "toa 180,000 petty cash Dar" orders a withdrawal.
  if (startsAnew(words) && withoutVerb(words.replace(JOINING, '')) === words.replace(JOINING, '')) return null;
  const clauses = words.split(REASON);
  const order = clauses.find((clause) => LEAVES_OUT.test(clause)) ?? '';
  const named = linesAlone(order.replace(LEAVES_OUT, ' ').replace(OUT, ' '), lines);
  const found = [named, linesPointedTo(order, lines), lineByAnyWord(order.replace(LEAVES_OUT, ' '), lines)];
  const [line, another] = startsAnew(words) ? [] : (found.find(({ length }) => length > 0) ?? []);
  const others = clauses.filter((clause) => clause !== order);
  const all = line && !another ? [line] : linesByEach(order, lines);
  const isSure = others.every((clause) => linesPointedTo(clause, lines).every((each) => all.includes(each)));
  return all.length > 0 && isSure ? `mstari ${all.join(' na ')} iache` : null;
}

const PUTS_IN = /\b(?:i|zi|ya)?(?:wek[ae]|ingiz[ae]|posti?|rekodi|book|enter|record)\b/i;

/** "Ile ya 48m na ile 385,000 usiguse": each amount names a line of its own. */
function linesByEach(words: string, lines: Lines): readonly number[] {
  const pointed = linesMeantIn(words, lines).filter(({ isPointed, lines: named }) => isPointed && named.length === 1);
  const named = [...new Set(pointed.flatMap((each) => each.lines))];
  return !PUTS_IN.test(words) && named.length === readNamedAmounts(words).length ? named : [];
}

/** The lines of which a text tells the amount. */
function linesByAmount(words: string, lines: Lines): readonly number[] {
  const said = readNamedAmounts(words).flatMap(({ value }) => value ?? []);
  return lines.flatMap(({ line, amount }) => (amount >= LEAST_AMOUNT && said.includes(amount) ? line : []));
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
  const [first = '', ...others] = words.split(/,\s+(?:na\s+)?(?=mstari\s+\d)/i);
  const told = others.filter((clause) => numbersIn(clause.toLowerCase()).some((line) => waiting.includes(line)));
  return told.length < others.length ? [first, ...told].join(', ') : words;
}

/** "Ya umoja ni malipo ya HC-0375": with the number of the only line that says so. No line that is named is passed over. */
export function withLineSaid(said: string, draft: BankReconDraft): string | null {
  if (isOfFile(said, draft)) return null;
  const each = ofSentences(said, draft);
  const command = each.length > 1 ? each.join(' na ') : (commandFor(said, draft) ?? each[0]);
  return !command || passesOver(said, command, draft) || leavesOther(said, command, draft) ? null : command;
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

const unclearLine = (words: string, lines: Lines) => orderForSome(withoutVerb(words), lines, orderIn(words));

/** Of several lines that may be meant, the only one that waits for an answer. */
function ofWaiting(words: string, lines: Lines, draft: BankReconDraft): string | null {
  const { lines: meant = [], order = '' } = unclearLine(words, lines) ?? {};
  const [line, another] = meant.filter((each) => {
    const finding = findingAt(draft, each);
    return finding?.isDoubtful && !finding.invoices && !finding.supplier && !finding.transfer;
  });
  return line && !another ? `mstari ${line} ${order}` : null;
}

export interface Told {
  readonly message: string;
  /** Of which something was said. */
  readonly lines?: readonly number[];
  readonly suggestions: readonly string[];
}

function textsOf(lines: readonly number[], draft: BankReconDraft): readonly string[] {
  return lines.flatMap((line) => {
    const finding = findingAt(draft, line);
    return finding ? lineText(finding) : [];
  });
}

/** "Hela aliyoleta Mushi …", before what is told of it */
const TOLD_OF = /^(.+?)\s(?:ni|is|was|ilikuwa|\p{L}{1,2}(?:na|li)lip\p{L}+|paid|pays)\s/iu;

/** The lines that have a word of their own in what a text tells something of. */
function linesToldOf(words: string, { findings }: BankReconDraft): readonly number[] {
  const [, subject = ''] = TOLD_OF.exec(words) ?? [];
  return findings.flatMap(({ bankLine }) =>
    bankLine && !beginsWithCommand(words) && tellOfSame(subject, bankLine.narration) ? bankLine.number : [],
  );
}

export function askWhatWasSaid(lines: readonly number[], draft: BankReconDraft): Told {
  return {
    message: [NOT_UNDERSTOOD, ...textsOf(lines, draft), NOTHING_CHANGED].join('\n'),
    lines,
    suggestions: [...lines.slice(0, MOST_CHIPS).map((line) => `mstari ${line} puuza`), 'Onyesha mistari'],
  };
}

/** "Ya Godfrey na ya Malima ni za ofisi" */
const TELLS_WHAT_FOR = /(?<!\p{L})(?:ni|ilikuwa|zilikuwa|is|are|was|were)\s+(?:ya|za|kwa ajili ya|for|of)\s/iu;
/** "Hakuna kitu cha gari humu", "benki imetuma leo": a remark changes no line, whatever word it shares with one. */
export const isRemark = (words: string) => !mayChangeLine(words) && !TELLS_WHAT_FOR.test(words);

const DAYS =
  /(?<!\p{L})(?:ya|za|wa|tar\p{L}*|siku|of|from|the)\s+(\d{1,2})(?:\s*(?:mpaka|hadi|to|till|until|–|-)\s*(?:tar\p{L}*\s+)?(\d{1,2}))?(?![\d\p{L}]|[.,/]\d)/giu;

/** "Hii ya 25 mpaka 27", of a statement from the 25th to the 27th, only says which one it is. */
export function withoutOwnPeriod(words: string, { uploadedLines }: BankReconDraft): string {
  const days = uploadedLines.map(({ date }) => date).sort();
  const [first, last] = [days[0], days.at(-1)].map((day) => Number(day?.slice(8)));
  return words.replace(DAYS, (said, from: string, to = from) =>
    Number(from) === first && Number(to) === last ? ' ' : said,
  );
}

/** "Leo nimechoka sana": the day that all lines have names none of them. */
const withoutOwnDay = (words: string, { uploadedLines }: BankReconDraft) =>
  dayPlacesIn(words)
    .filter(({ day }) => uploadedLines.every(({ date }) => date === day))
    .reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), words);

/** Something is said of lines that wait, and nobody knows what: they stay as they are, and their user hears of it. */
function notUnderstood(words: string, lines: Lines, draft: BankReconDraft): Told | null {
  if (startsAnew(words) || TELLS_PAYMENT.test(words) || isRemark(words)) return null;
  const [only, another] = linesPointedTo(words, lines);
  const ofAmount = only && !another ? [only] : [...new Set(linesByAmount(words, lines))];
  const meant = ofAmount.length > 0 ? ofAmount : linesToldOf(words, draft);
  return meant.length > 0 ? askWhatWasSaid(meant, draft) : null;
}

/** "Imekuja barua ya benki, sijui tufanyeje": a story says of no line what it is, whatever word it shares with some. */
const SAYS_WHAT =
  /(?<!\p{L})(?:ni|si|sio|siyo|iwe|ziwe|ilikuwa|zilikuwa|is|are|was|were|not|as|kama|for|kwa|\p{L}*wek\p{L}+|\p{L}+(?:lip|end|ingi|tok|rud)\p{L}+|went|paid|put|book|came)(?!\p{L})/iu;
const tellsOfLine = (words: string) => mayChangeLine(words) || SAYS_WHAT.test(words);

/** "Leo ni mshahara" tells what the money of that day was, and "leo imerudi" doesn't. */
const DAY_IS = /(?<!\p{L})(?:leo|jana|juzi|today|yesterday|\d)\s+(?:ni|ilikuwa|zilikuwa|is|was|are|were)\s/iu;
/** "Tulizama kidogo jana, leo imerudi": when something happened names no line where nothing else does. */
const tellsOnlyWhen = (words: string, lines: Lines) =>
  isRemark(words) && !DAY_IS.test(words) && linesMeantIn(withoutDays(words), lines).length === 0;

/** They join, or point at the file as it is. */
const BESIDE_NAMES =
  /^(?:ni|nd[io]*o|h(?:ii|iyo|izi|izo|uu)|(?:z?i|ya|wa)le|[ywzl]a|(?:z|y|w)etu|mwezi|mwaka|zote|yote|tu|the|this|that|these|those|is|are|was|were|of|for|our|all|just|only|month|year)$/u;
/** "Hii ni ya mishahara ya december", "SAL DEC 26 ndo mishahara": it has no word that the lines don't have. */
function saysWhatTheyHave(said: string, lines: Lines): boolean {
  const theirs = new Set(lines.flatMap(({ words }) => words.toLowerCase().match(/[\p{L}\d]+/gu) ?? []));
  const words = said.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
  const isMonth = (word: string) => MONTH.test(word) && theirs.has(word.slice(0, 3));
  return words.every((word) => BESIDE_NAMES.test(word) || theirs.has(word) || isMonth(word));
}

/** What is said of several lines alike is asked about; of one that the books have, there is nothing to do. */
export function askWhichLine(said: string, draft: BankReconDraft): Told | null {
  const words = withoutOwnDay(said, draft);
  if (isOfFile(words, draft)) return null;
  const lines = openLines(draft);
  if (tellsOnlyWhen(words, lines) || saysWhatTheyHave(words, lines)) return null;
  const told = linesToldOf(words, draft);
  const unclear =
    tellsOfLine(words) && unclearLine(words, told.length > 0 ? lines.filter(({ line }) => told.includes(line)) : lines);
  if (unclear) {
    return {
      message: ['Ni mstari upi?', ...textsOf(unclear.lines, draft)].join('\n'),
      lines: unclear.lines,
      suggestions: unclear.lines.slice(0, MOST_CHIPS).map((line) => `mstari ${line} ${unclear.order}`),
    };
  }
  const unknown = notUnderstood(words, lines, draft);
  if (unknown) return unknown;
  const open = new Set(lines.map(({ line }) => line));
  // "Nimetoa cash 90,000 …" is money of its own, whatever words a line shares with it.
  if (tellsOwnPayment(words)) return null;
  const settled = draft.uploadedLines.map(spoken).filter(({ line }) => !open.has(line));
  const [named] = linesMeantIn(withoutVerb(words), settled).filter(
    ({ rest, lines: some }) => some.length <= MOST_CHIPS && orderIn(words, false)(rest),
  );
  const byAmount = LEAVES_OUT.test(words) && !startsAnew(words) ? linesByAmount(words, settled) : [];
  const meant = named?.lines ?? byAmount;
  if (meant.length === 0) return null;
  const texts = meant.map((line) => whySettled(draft, line));
  return { message: texts.join('\n'), suggestions: ['Onyesha mistari'] };
}
