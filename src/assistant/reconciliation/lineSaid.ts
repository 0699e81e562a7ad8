import { formatWithCents } from '@/core/money/moneyText';

import { hasQuestionWord } from '../language/questionTests';
import { readNamedAmounts } from '../reading/namedAmounts';
import { linesNamedIn, orderForSome, type SpokenLine } from '../uploads/spokenLine';
import { scoreAccount } from './accountSaid';
import { LEAVES_OUT } from './lineFixes';
import { ordersAll } from './reconciliationCommands';
import { keysByNumber, reviewableFindings } from './reconciliationReport';
import { type BankReconDraft, type BankReconLine, findingKey } from './reconciliationTypes';

const MOST_CHIPS = 4;
const NOTHING_WAITS = 'Hiyo haisubiri: ipo kwenye vitabu, au imefutana na nyingine. Haitawekwa tena.';

/** They only point at the line: "na hiyo ya …", "ile cash ya …", "the … one". */
const POINTS =
  /^(?:(?:na|and|hapana|no|hiyo|hii|ile|zile|ya|wa|za|the|one|ones|that|from|cash|pesa|hela|malipo|payments?|muamala|miamala|deposits?|transfers?|lines?|mistari|two|both|mbili|pia)[\s,]+)*/i;
/** What may be said of a line that is named by its words: else they belong to another request. */
const SAYS = new RegExp(
  `^(?:${[
    String.raw`(?:ni|is|are|was|were|ilikuwa|zilikuwa|sio|siyo|si|not)\s+\S`,
    // "Ilienda Tunduma", "imeshawekwa", "walirudishiwa"
    String.raw`(?:i|zi|ya|li|u|tu|wa|a)(?:li|me)(?!nganish)\w{3,}|(?:came|went|had|got|paid|belongs?|should|must)\b`,
    String.raw`(?:ha[iy]\w*ja(?:rekodiwa|wekwa|post\w*)|iweke)\b`,
    String.raw`(?:(?:weka\s+)?(?:tarehe|date|maelezo|notes?)|(?:ya|i|u)?andik\w+|already)\b`,
    String.raw`(?:[iy]|zi|ya)(?:po|ko|mo)\s+(?:tayari|kwenye|already)\b`,
    String.raw`${LEAVES_OUT.source}(?:\s+(?:kwanza|tu|for now|out))?(?:,|\W*$)`,
  ].join('|')})`,
  'i',
);
/** "Sijui ni ya nini, iache kwanza" */
const LEFT_AT_END = new RegExp(
  String.raw`${LEAVES_OUT.source}(?:\s+(?:kwanza|tu|pia|hiyo|for now|out|too|as well))*\W*$`,
  'i',
);
const LEAVES = /^(?:usi\w+|toa|ondoa|acha|puuza|ignore|skip|leave)\s+(?=(?:hiyo|ile|hii|ya|the|that)\s)/i;

const wordsOf = (text: string) => [...new Set(text.toLowerCase().match(/[\p{L}\d]{4,}/gu))];

function namesAccount(words: string, { accountLabel }: BankReconDraft): boolean {
  const label = wordsOf(accountLabel);
  return wordsOf(words).filter((word) => label.includes(word)).length > 1;
}

const COURTESY = /\b(?:ndi[oy]o?|yes|ok|okay|sawa|haya|ya|ni|hiyo|hii|the|of|it'?s|akaunti|account)\b|[^\p{L}\d]+/giu;

/** "Ya ops, ndio", "petty cash Dar": whose statement it is, which is known by now. */
export function namesOnlyAccount(words: string, { accountLabel }: BankReconDraft): boolean {
  const said = words.replace(COURTESY, ' ').trim();
  return said !== '' && scoreAccount({ account_name: accountLabel }, said) >= 2 * said.split(' ').length;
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

const wordsOfLine = ({ day, words, amount }: SpokenLine) =>
  `${day}: ${words.slice(0, 60)} — ${formatWithCents(amount)}`;

const spoken = ({ narration, debit, credit, date }: BankReconLine, line: number): SpokenLine => ({
  ...{ line, words: narration, amount: debit || credit, truck: '', day: date },
});

/** The lines that wait, by their numbers. */
function openLines(draft: BankReconDraft): Lines {
  const findings = new Map(reviewableFindings(draft.findings).map((finding) => [findingKey(finding), finding]));
  return keysByNumber(draft).flatMap((key, at) => {
    const line = findings.get(key)?.bankLine;
    return line ? spoken(line, at + 1) : [];
  });
}

/** What is said of a line behind the words that name it. */
function orderIn(words: string, mayBeAnywhere = true): (rest: string) => string | null {
  const verb = LEAVES.exec(words)?.[0] ?? '';
  return (rest) => {
    const about = `${rest} ${verb}`.replace(POINTS, '').trim();
    if (SAYS.test(about)) return about;
    return mayBeAnywhere && LEFT_AT_END.test(about) && readNamedAmounts(about).length === 0 ? 'iache' : null;
  };
}

const withoutVerb = (words: string) => words.replace(LEAVES, '');
const ALL = /\b(?:zote|yote|all|both|(?:the )?two|mbili)\b/i;

/** "Fee zote ni bank charges": of all lines that have the first words. */
function ofAllSuch(words: string, lines: Lines): string | null {
  if (!ALL.test(words)) return null;
  const orderOf = orderIn(words);
  const [first] = linesNamedIn(withoutVerb(words).replace(ALL, ' '), lines).flatMap(({ lines: named, rest }) => {
    const order = orderOf(rest);
    return order ? `mstari ${named.join(' na ')} ${order}` : [];
  });
  return first ?? null;
}

const EXCEPT = /\b(?:isipokuwa|kasoro|ila|except(?: for)?|bila|but not|all but)\s+(?=\D)/i;
const POSTS =
  /^(?:ok\s+|sawa\s+)?(?:weka|iweke|ziweke|ingiza|rekodi|chapisha|posti?|book|enter|record|put|save)\s+(?=\S)/i;
const ONLY = /\b(?:only|just|tu|pekee|kwanza|first|na|and|ndio|yake|yao|zake|zao)\b/gi;

/** Lines that are named by nothing but their words: "ya mlima na twiga". */
function linesAlone(words: string, lines: Lines): readonly number[] {
  const parts = words
    .replace(ONLY, (word) => (/^(?:na|and)$/i.test(word) ? ',' : ' '))
    .split(/\s*,\s*/)
    .filter((part) => part.trim());
  const named = parts.map((part) =>
    linesNamedIn(part, lines).find(({ rest }) => `${rest} `.replace(POINTS, '').trim() === ''),
  );
  return named.every(Boolean) ? [...new Set(named.flatMap((each) => each?.lines ?? []))] : [];
}

/** "Weka zote isipokuwa ya mlima", "book only the baobab one": with the numbers of these lines. */
export function postsSome(words: string, draft: BankReconDraft): string | null {
  const lines = openLines(draft);
  const except = EXCEPT.exec(words);
  if (except && ordersAll(words.slice(0, except.index).trim())) {
    const left = linesAlone(words.slice(except.index + except[0].length), lines);
    return left.length > 0 ? `weka zote isipokuwa ${left.join(' na ')}` : null;
  }
  const verb = POSTS.exec(words);
  const wanted = verb ? linesAlone(words.slice(verb[0].length), lines) : [];
  return wanted.length > 0 ? `weka mstari ${wanted.join(' na ')} tu` : null;
}

/** What is said of a single line. Its name may end sooner or later: the first reading has most of it. */
function ofOneLine(words: string, lines: Lines, orderOf: (rest: string) => string | null): string | null {
  const found = linesNamedIn(words, lines).flatMap(({ lines: [line, another], rest, isPointed }) => {
    const order = line === undefined || another !== undefined ? null : orderOf(rest);
    return order ? { line, order, isPointed } : [];
  });
  const pointed = found.filter(({ isPointed }) => isPointed);
  const [first, ...others] = pointed.length > 0 ? pointed : found;
  return first && others.every(({ line }) => line === first.line) ? `mstari ${first.line} ${first.order}` : null;
}

/** "Maji na luku ziache": each of them names a line. */
function ofSeveral(words: string, lines: Lines): string | null {
  const parts = withoutVerb(words).split(/\s*,\s*|\s+(?:na|and)\s+/);
  const others = parts.slice(0, -1).map((part) => linesAlone(part, lines));
  const last = ofOneLine(parts.at(-1) ?? '', lines, orderIn(words));
  const [, line, order] = /^mstari (\d+) (.*)$/.exec(last ?? '') ?? [];
  const areNamed = others.length > 0 && others.every((each) => each.length > 0);
  return line && areNamed ? `mstari ${[...others.flat(), line].join(' na ')} ${order}` : null;
}

const WONDERS = /\b(?:hiyo|hii|ile|that|this)\b/i;

/** "Na hiyo sms fee ni ya nini?": the line is shown. */
export function lineAskedFor(words: string, draft: BankReconDraft): string | null {
  const isAbout = WONDERS.test(words) && asksAboutLines(words) && !namesAccount(words, draft);
  const [named] = isAbout ? linesNamedIn(words, openLines(draft)) : [];
  return named?.lines.length === 1 ? `mstari ${named.lines[0]} ni nini?` : null;
}

/** Whoever wants a line left out asks nothing, whatever else is wondered about it. */
export function asksAboutLines(words: string): boolean {
  return hasQuestionWord(words) && (words.includes('?') || !LEFT_AT_END.test(words));
}

/** "Ya umoja ni malipo ya HC-0375": with the number of the only line that says so. */
export function withLineSaid(words: string, draft: BankReconDraft): string | null {
  // "Hii ni mpesa ya petty cash Tunduma" tells of the whole file.
  if (namesAccount(words, draft)) return null;
  const lines = openLines(draft);
  return ofAllSuch(words, lines) ?? ofOneLine(withoutVerb(words), lines, orderIn(words)) ?? ofSeveral(words, lines);
}

interface Told {
  readonly message: string;
  readonly suggestions: readonly string[];
}

/** What is said of several lines alike is asked about; of one that the books have, there is nothing to do. */
export function askWhichLine(words: string, draft: BankReconDraft): Told | null {
  if (namesAccount(words, draft)) return null;
  const lines = openLines(draft);
  const unclear = orderForSome(withoutVerb(words), lines, orderIn(words));
  if (unclear) {
    const meant = lines.filter(({ line }) => unclear.lines.includes(line));
    return {
      message: ['Ni mstari upi?', ...meant.map((each) => `${each.line}. ${wordsOfLine(each)}`)].join('\n'),
      suggestions: unclear.lines.slice(0, MOST_CHIPS).map((line) => `mstari ${line} ${unclear.order}`),
    };
  }
  const settled = draft.uploadedLines
    .map(spoken)
    .filter((each) => !lines.some(({ words: open }) => open === each.words));
  const [named] = linesNamedIn(withoutVerb(words), settled).filter(
    ({ rest, lines: some }) => some.length <= MOST_CHIPS && orderIn(words, false)(rest),
  );
  if (!named) return null;
  const texts = settled.filter(({ line }) => named.lines.includes(line)).map((each) => `• ${wordsOfLine(each)}`);
  return { message: [NOTHING_WAITS, ...texts].join('\n'), suggestions: ['Onyesha mistari'] };
}
