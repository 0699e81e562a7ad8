import { periodPlacesIn } from '@/assistant/language/periods/askedPeriod';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { withoutDays } from '@/assistant/reading/amounts-days/readReplyDate';
import { ordersAll } from '@/assistant/reconciliation/reconciliationCommands';
import { countOf } from '@/assistant/reconciliation/reconciliationReport';
import type { BankReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { scoreAccount } from '@/assistant/reconciliation/statement-file/accountSaid';
import { onlyPoints } from '@/assistant/reconciliation/which-line/lineWords';
import { saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';
import { choosesLines } from '@/assistant/uploads/line-orders/sortedLines';
import { mayChangeLine } from '@/assistant/uploads/line-orders/unheard';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';
import { wrapped } from '@/core/text/wrapped';

const wordsOf = (text: string) => [...new Set(text.toLowerCase().match(/[\p{L}\d]{4,}/gu))];

export function namesAccount(words: string, { accountLabel }: BankReconDraft): boolean {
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
export const isOfFile = (words: string, draft: BankReconDraft) =>
  (PRESENTS_FILE.test(words) && !mayChangeLine(words) && !namesLineNumber(words)) ||
  namesAccount(words, draft) ||
  onlyPoints(withoutDays(words).replace(/\b(?:ni|tu|pekee|only|just)\b/gi, ' '));

const NAMES_FILE = /(?<!\p{L})(?:stmt|statement|taarifa|miamala|daftari|sheet)(?!\p{L})/iu;

const LIMITS = /(?<!\p{L})(?:tu|pekee|only|just)(?!\p{L})/iu;

/** "Stmt ya operations ya juzi na jana. Weka zilizobaki", "daftari la leo, weka": which file it is, chooses none of its lines. */
export function withoutTitle(words: string, draft: BankReconDraft): string {
  const [title = '', ...others] = words.split(/(?<=\p{L}{2}|\d)[.,;]\s+/u);
  const isOfWhole = !choosesLines(title) && !namesLineNumber(title) && !LIMITS.test(title);
  const isTitle = isOfWhole && (NAMES_FILE.test(title) || isOfFile(title, draft));
  return isTitle && others.length > 0 ? others.join('. ') : words;
}

const SHOWS_FILE = /^\W*(?:hii|hizi|hiyo|this|these|it)(?:['’]s|\s+(?:ni|ndi[yz]?o|is|are))\s/i;

const OF_ANY_ACCOUNT = /^(?:cash|petty|bank|benki|commercial|savings)$/;

/**
 * "Hii ni fuel float mpaka leo asubuhi, hizo za station zote ni diesel", "hii ni ya collections mpaka jana": whose statement it is
 * says nothing of its lines.
 */
export function withoutFileShown(words: string, draft: BankReconDraft): string {
  const [shown = ''] = words.split(/[.,;]\s+/);
  const own = wordsOf(draft.accountLabel).filter((word) => !OF_ANY_ACCOUNT.test(word));
  const isNamed = wordsOf(shown).some((word) => own.includes(word)) || namesAccount(shown, draft);
  const isShown = SHOWS_FILE.test(shown) && isNamed && readNamedAmounts(shown).length === 0;
  return isShown ? words.slice(shown.length).replace(/^\W+/, '') : words;
}

/** "Zimeshatoka benki", "paid already" */
const HAS_LEFT = new RegExp(
  wrapped`
    ^\W*(?:(?:hizi|hizo|zote|yote|all|these|they)\s+)*
    (?:(?:i|zi|ya)(?:me|li)(?:sha)?(?:toka|lipwa|tumwa)|(?:(?:have|has|were|are)\s+)?(?:already\s+)?(?:left|gone out|been paid|paid|sent))
    (?:\s+(?:zote|yote|kwenye|benki|the|bank|tayari|already))*\W*$
  `,
  'iu',
);
/** "Hela zilizoingia kutoka kwa wateja", "what customers have paid us" */
const HAS_COME = new RegExp(
  wrapped`
    ^\W*(?:(?:hizi|hizo|zote|yote|hela|pesa|fedha|malipo|all|these|money|payments?)\s+)*
    (?:(?:i|zi|ya)(?:me|li)(?:sha|yo|zo)?ingia|(?:that\s+)?(?:came in|received))
    (?:\s+(?:zote|kutoka|toka|kwa|from|the|our|wateja|customers|benki|bank|tayari|already))*\W*$
  `,
  'iu',
);

/** "List ya Upendo": whose it is */
const IS_OF = /^\W*(?:list|orodha|daftari|sheet|faili|file)\s+(?:[yzl]a|of)\s+\p{L}+\W*$/iu;

/** Which way the money went is said again of a list in which all of it went so, or whose list it is: that changes no line. */
export function withoutSideAgain(words: string, { uploadedLines }: BankReconDraft): string {
  const isSo = (clause: string) =>
    IS_OF.test(clause) ||
    (HAS_LEFT.test(clause) && uploadedLines.every(({ credit }) => credit === 0)) ||
    (HAS_COME.test(clause) && uploadedLines.every(({ debit }) => debit === 0));
  const clauses = words.split(/(?<=\p{L})[,;.]\s+/u);
  const others = clauses.filter((clause) => !isSo(clause));
  return others.length < clauses.length ? others.join(', ') : words;
}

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
export function namesOnlyAccount(words: string, { accountLabel }: Pick<BankReconDraft, 'accountLabel'>): boolean {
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

/** "Ya 25", "the 7th" */
const BARE_DAY = /(?<!\p{L})(?:ya|za|wa|tar\p{L}*|siku|of|from|the)\s+\d{1,2}(?:st|nd|rd|th)?(?![\d\p{L}]|[.,/]\d)/giu;
/** "… na 29", "…, 8 na 9", "… mpaka 27": behind a day, others */
const OTHER_DAYS =
  /(?:(?<!\p{L})(?:for|kwa|of|[yz]a|from|the|week|wiki)\s+)*•(?:(?:[\s,&–-]|•|na|and|to|till|until|mpaka|hadi)+(?:tar\p{L}*\s+)?\d{1,2}(?:st|nd|rd|th)?(?![\d\p{L}]|[.,/]\d))*/giu;

/** "Hii ya 25 mpaka 27", "operations tarehe 28 na 29": what is said beside the days. */
export const withoutItsDays = (words: string, { uploadedLines }: BankReconDraft): string =>
  periodPlacesIn(words)
    .filter(({ period }) => uploadedLines.some(({ date }) => period.from <= date && date <= period.to))
    .reduceRight((rest, { from, to }) => `${rest.slice(0, from)}•${rest.slice(to)}`, words)
    .replace(BARE_DAY, '•')
    .replace(OTHER_DAYS, ' ');
