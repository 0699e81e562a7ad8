/*
 * Answers questions about the open bank statement from the draft alone, and changes nothing in it.
 * The draft's lines are turned into described lines, which carry a signed amount, a name and
 * whether the books have them. A row of tellers then reads the words in a fixed order, and the
 * first that returns text gives the answer; null means the question is not theirs. The same
 * described lines also make up the file that general questions are put to. Questions of who owes
 * what are turned away from both ways in, unless they name an amount.
 */
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { saysItCameBack } from '@/assistant/reconciliation/matching/reversedLines';
import { type BankReconDraft, type BankReconLine, isReconDraft } from '@/assistant/reconciliation/reconciliationTypes';
import { balancesAround, inOrderOfTime, lowestBalance } from '@/assistant/reconciliation/statement-file/statementRows';
import { linesByWords } from '@/assistant/reconciliation/which-line/lineFacts';
import { linesMeantIn, openLines, spoken } from '@/assistant/reconciliation/which-line/lineWords';
import type { Turn } from '@/assistant/turn/turn';
import { type OpenStatement, tellOfLinesAsked } from '@/assistant/uploads/questions/accountQuestions';
import { type DescribedLine, described } from '@/assistant/uploads/questions/describedLines';
import { entryText, summedUp } from '@/assistant/uploads/questions/fileEntries';
import { type OpenFile, tellOfFile } from '@/assistant/uploads/questions/fileQuestions';
import { formatWithCents } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { litresOf } from '@/records/documents/receipts/boughtCount';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';

/** "Ilikuwa minus kiasi gani mbaya zaidi?", "what was the lowest balance?" */
const ASKS_LOWEST =
  /\b(?:minus|negative|overdra\w+|salio|balance)\b.*\b(?:mbaya (?:zaidi|kabisa)|chini (?:zaidi|kabisa)|worst|lowest)\b|\b(?:worst|lowest)\b.*\b(?:balance|minus|overdra\w+)\b|\b(?:minus|negative|overdra\w+)\b.*\b(?:kiasi|ngapi|lini|how (?:much|long)|when|since)\b|\b(?:how (?:much|long)|when)\b.*\b(?:minus|negative|overdrawn)\b/i;

/**
 * Without a start day nothing is added; without an end day the sentence stops at the start, so an
 * overdraft that has not ended gets no "hadi".
 */
const tellOverdrawn = ({ since, until }: NonNullable<ReturnType<typeof lowestBalance>>) =>
  since ? ` Ilikuwa chini ya sifuri tangu ${since}${until ? ` hadi ${until}` : ''}.` : '';

/** "Nani wametulipa?", "which customers paid?", "tumelipwa na nani?" */
const WHO_PAID = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:nani|who(?: all)?|(?:ma|wa|m)?teja (?:gani|wapi|yupi)|(?:which|what) (?:customers?|clients?))
      (?:\s+(?:a|wa)(?:me|li)(?:sha)?(?:tu)?lipa|\s+(?:have |has |had )?(?:already )?paid(?: us)?)|
      tu(?:me|li)(?:sha)?lipwa na (?:nani|(?:wa|m)teja (?:gani|wapi|yupi))
    )(?!\p{L})
  `,
  'iu',
);
/** "Kabla ya kupost, …": when it is asked says nothing of what. */
const BEFORE_POSTING =
  /^\W*(?:kabla (?:ya )?\p{L}+(?: (?:hii|hizi|hiyo|statement|chochote))?|before (?:(?:we|you|i) )?\p{L}+(?: (?:it|this|them|anything))?)\s*,/iu;

const titleOf = ({ accountLabel }: BankReconDraft) => `statement ya ${accountLabel}`;
/**
 * One unclear line is enough to hold back the lowest, the opening and the line balances, since a
 * running balance rests on the lines around it. A statement with no lines counts as clear.
 */
const areClear = ({ uploadedLines }: BankReconDraft) => uploadedLines.every(({ unclear }) => !unclear);

function tellLowest(words: string, draft: BankReconDraft): string | null {
  const lowest = ASKS_LOWEST.test(words) && areClear(draft) ? lowestBalance(draft.uploadedLines) : null;
  return (
    lowest &&
    `Salio la chini kabisa, ${titleOf(draft)}: ${draft.currency} ${formatWithCents(lowest.balance)} (${lowest.date}).${tellOverdrawn(lowest)}`
  );
}

/**
 * A count of 1 or less leaves the field off altogether, so the line isn't described as a purchase
 * of litres.
 */
function litresIn({ narration, debit }: BankReconLine) {
  const litres = litresOf(narration, debit, false);
  return litres > 1 ? { litres } : {};
}

/**
 * Puts the lines in order of time and joins each to its finding by the id of the bank line. A line
 * is in the books when it has no finding and was not left out.
 */
function linesOf(draft: BankReconDraft): readonly DescribedLine[] {
  const { uploadedLines, findings, leftOut = [], currency } = draft;
  // What was left out is in no books, either.
  const out = new Set(leftOut.map(({ bankLine }) => bankLine?.id));
  const open = new Map(findings.map((finding) => [finding.bankLine?.id, finding]));
  // A line matched to invoices is called by the party of the first one and the numbers of them
  // all, as "Baobab · 12, 13"; any other keeps its narration. The question of which invoices a
  // deposit paid reads the numbers back out of this name.
  const nameOf = ({ id, narration }: BankReconLine) => {
    const [first, ...others] = open.get(id)?.invoices ?? [];
    return first ? `${first.party} · ${[first, ...others].map(({ number }) => number).join(', ')}` : narration;
  };
  // The amount is signed: a credit of 500 gives 500 and a debit of 200 gives -200. The tellers
  // below take "above zero" to mean money that came in.
  return inOrderOfTime(uploadedLines).map(({ line, balance }) => ({
    ...{ name: nameOf(line), words: spoken(line).words, day: line.date, amount: line.credit - line.debit, currency },
    isInBooks: !open.has(line.id) && !out.has(line.id),
    isUndone: draft.undone?.includes(line.id) === true,
    isReturn: saysItCameBack(line),
    isProven: line.isProven === true,
    ...litresIn(line),
    ...(areClear(draft) && { balance }),
  }));
}

/** Right below a statement, it is asked of whoever stands there. */
function tellWhoPaid(words: string, { title, isSpokenOf, lines }: OpenStatement): string | null {
  if (!isSpokenOf || !WHO_PAID.test(words)) return null;
  // Money that was undone or came back is no payment by a customer, though its amount is above
  // zero.
  const cameIn = lines.filter(({ amount = 0, isUndone, isReturn }) => amount > 0 && !isUndone && !isReturn);
  // The question itself is cut out first, so that only what is left, such as a day or a name,
  // narrows the lines.
  const meant = described(words.replace(WHO_PAID, ' '), cameIn)?.lines ?? [];
  return meant.length > 0 ? summedUp(`Kwenye ${title}`, meant, 'zilizoingia') : null;
}

const WHICH_INVOICES =
  /(?<!\p{L})(?:(?:ma)?(?:invoices?|ankara) (?:gani|ipi|zipi)|(?:which|what) invoices?)(?!\p{L})/iu;

/** "Baobab hiyo 6,300 ni ya invoice zipi?": a deposit that names them */
function tellWhichInvoices(words: string, { title, isSpokenOf, lines }: OpenStatement): string | null {
  // Only deposits whose name holds an invoice number can answer, so a line without one is never
  // listed.
  const paid = lines.filter(({ name, amount = 0 }) => amount > 0 && invoiceNumbersIn(name).length > 0);
  const meant = WHICH_INVOICES.test(words) ? described(words.replace(WHICH_INVOICES, ' '), paid) : null;
  if (!isSpokenOf || !meant?.isNamed || meant.lines.length === 0) return null;
  return [`Kwenye ${title}:`, ...meant.lines.map((line) => `• ${entryText(line)}`)].join('\n');
}

/** "Si tulifunga hii akaunti?", "wasn't this account closed?" */
const ASKS_IF_CLOSED =
  /(?=.*(?<!\p{L})(?:(?:hii|hiyo|this|that) (?:akaunti|account|acc)|(?:akaunti|account|acc) (?:hii|hiyo))(?!\p{L})(?! (?:ya|of)(?!\p{L})))(?=.*(?<!\p{L})(?:\p{L}{1,5}fung(?:a|wa)|closed?)(?!\p{L})).*\?/iu;

function tellWhetherClosed(words: string, { accountLabel, isClosed }: BankReconDraft): string | null {
  // A question of when, who or why wants more than yes or no, so it is left to others even if it
  // speaks of a closed account.
  if (!ASKS_IF_CLOSED.test(words) || /(?<!\p{L})(?:lini|when|nani|who|kwa ?nini|why)(?!\p{L})/iu.test(words))
    return null;
  return isClosed
    ? `Ndiyo, ${accountLabel} imefungwa kwenye vitabu.`
    : `Hapana, ${accountLabel} iko wazi kwenye vitabu.`;
}

/** "Tunawadai zipi?", "what do they still owe us?": the invoices tell it, and no bank. */
const ASKS_OF_DEBTS =
  /(?<!\p{L})(?:tuna(?:wa|m)dai|(?:wa|a)nadaiwa|(?:do|does|did)\s(?:\S+\s){1,5}?owe|still owes?)(?!\p{L})/iu;
/**
 * An amount keeps the question here, because it may point at a line of the statement.
 */
const asksOfDebts = (words: string) => ASKS_OF_DEBTS.test(words) && readNamedAmounts(words).length === 0;

/** A question that describes lines of the open statement is answered from these, whatever else it may look like. */
export function tellByFacts({ words: typed, session: { bankReconDraft: draft } }: Turn): string | null {
  if (!isReconDraft(draft) || asksOfDebts(typed)) return null;
  const words = typed.replace(BEFORE_POSTING, '').trim();
  const { currency, awaitingConfirmation: isSpokenOf } = draft;
  const statement = { title: titleOf(draft), currency, isSpokenOf, lines: linesOf(draft) };
  // Each teller is tried only when those before it gave null, so the order decides who answers
  // words that fit several. The question about lines in general comes last and takes what the
  // narrower ones leave.
  return (
    tellWhyMore(words, draft) ??
    tellLowest(words, draft) ??
    tellWhetherClosed(words, draft) ??
    tellWhoPaid(words, statement) ??
    tellWhichInvoices(words, statement) ??
    tellOfLinesAsked(words, statement)
  );
}

/** The statement that lies open, for questions. */
export function fileOf(draft: BankReconDraft): OpenFile {
  // The closing balance comes first in the pair. It is shown even when some line is unclear, but
  // the opening one is not; without a closing balance neither is given.
  const [closing, opening] = balancesAround(draft.uploadedLines).map(
    (balance) => `${draft.currency} ${formatWithCents(balance)}`,
  );
  return {
    title: titleOf(draft),
    // Nothing else was spoken of since.
    isSpokenOf: draft.awaitingConfirmation,
    isOfAccount: true,
    entries: linesOf(draft),
    ...(closing && { balances: { closing, ...(areClear(draft) && { opening }) } }),
  };
}

/** What any other question asks of the file. */
export const tellOf = ({ words, session: { bankReconDraft: draft } }: Turn): string | null =>
  isReconDraft(draft) && !asksOfDebts(words) ? tellOfFile(words, fileOf(draft)) : null;

const WHY = /(?<!\p{L})(?:mbona|kwa ?nini|why|how come)(?!\p{L})/iu;
const IS_MORE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      \p{L}*(?:zid|ongeze|pit)[aiou]\p{L}*|zaidi|kubwa|kuliko|tofauti|ha(?:i|zi|ya)(?:lingani|fanani)|more|bigger|larger|higher|
      over|above|exceeds?|differ\p{L}*|too much
    )(?!\p{L})
  `,
  'iu',
);

/** "Hiyo ya Kopa mbona inazidi invoice yao?": it came with the VAT, which invoices in shillings don't have. */
export function tellWhyMore(words: string, draft: BankReconDraft): string | null {
  // Both a "why" and a word for "more" are needed: "mbona inazidi" has the two, "mbona" alone does
  // not.
  if (!WHY.test(words) || !IS_MORE.test(words)) return null;
  const withVat = draft.findings.flatMap(({ bankLine, invoices = [] }) =>
    bankLine && invoices.some(({ hasVat }) => hasVat) ? { bankLine, invoices } : [],
  );
  const byWords = linesByWords(words, draft.uploadedLines, draft).map(({ number }) => number);
  // Words that point at one line count; those that fit two or more are dropped, as they don't tell
  // which is meant.
  const pointed = linesMeantIn(words, openLines(draft)).flatMap(({ lines: [line, another] }) => (another ? [] : line));
  const named = withVat.filter(({ bankLine: { number } }) => [...byWords, ...pointed].includes(number));
  const [asked, another] = named;
  // The answer explains one deposit, so none or two that fit give null and the next teller gets
  // the words.
  if (!asked || another) return null;
  // VAT is what was received beyond the invoice: 1,180,000 received on 1,000,000 shows 180,000.
  const texts = asked.invoices.map(
    ({ number, amount, received }) =>
      `${number}: ${formatWithCents(amount)} + VAT ${formatWithCents(received - amount)} = ${formatWithCents(received)}`,
  );
  return [`Mstari ${asked.bankLine.number} una VAT ya 18%, invoice haina:`, ...texts].join('\n');
}
