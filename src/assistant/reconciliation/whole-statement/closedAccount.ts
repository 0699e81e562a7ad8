/*
 * Keeps the lines of a closed account's statement from being booked there, and moves them to
 * another account that the user names. While draft.isClosed is set, askWhereToBook meets any order
 * to post with a question, and bookElsewhere takes the message that names an account. That message
 * moves either the lines it picks out or the whole statement, or is met with a question about
 * which line is meant. Both moves build a new draft without isClosed and hand it to sumUpAgain,
 * whose message follows a line that tells where the booking goes.
 */
import { onlyRecord } from '@/assistant/imports/told/partsOfLine';
import { sharesWord } from '@/assistant/imports/told/sharesWord';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { findAccount } from '@/assistant/money/names/accounts';
import { readRecordNames } from '@/assistant/money/order-frame/recordNames';
import { readAnswer } from '@/assistant/reading/yes-no/readAnswer';
import { type Answering, holding } from '@/assistant/reconciliation/answering/answering';
import { sumUpAgain, wantsLines } from '@/assistant/reconciliation/posting/postMissing';
import {
  isBankReconPostCommand,
  isPostNamedCommand,
  ordersAll,
  SUM_UP,
} from '@/assistant/reconciliation/reconciliationCommands';
import { apart } from '@/assistant/reconciliation/reconciliationReport';
import {
  type BankReconDraft,
  type BankReconLine,
  type BankReconLineFix,
  findingKey,
} from '@/assistant/reconciliation/reconciliationTypes';
import { sortedOf } from '@/assistant/reconciliation/several-lines/sortedLines';
import { hasFact } from '@/assistant/reconciliation/which-line/lineFacts';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { factsIn } from '@/assistant/uploads/told/factsIn';
import { fieldText } from '@/core/json/jsonRecord';

/** Money still reaches such an account, and the company books nothing there any more. */
export const CLOSED =
  '⚠️ Akaunti hii imefungwa kwenye vitabu, kwa hiyo siweki kitu humo. Mistari yake iwekwe kwenye akaunti gani? Sema mfano "weka kwenye operations".';

export async function isClosed(accountId: string, token: string): Promise<boolean> {
  const account = (await loadBanks(token)).find(({ id }) => fieldText(id) === accountId);
  // An account that isn't in the list counts as open, because undefined is not 'inactive'.
  return account?.status === 'inactive';
}

/** "Post zote", before anybody has said where. */
export const askWhereToBook: Answering = ({ command, draft, turn }) => {
  // A bare yes and the summing-up command count as orders too, so with a closed account they get
  // the question instead of null.
  const isOrder =
    [wantsLines(command, draft), ordersAll(command), isBankReconPostCommand(command)].includes(true) ||
    isPostNamedCommand(turn.words) ||
    command === SUM_UP ||
    readAnswer(command) === 'yes';
  if (!draft.isClosed || !isOrder) return null;
  // Where its money went is the likeliest answer.
  const names = new Set(draft.findings.flatMap(({ transfer }) => transfer?.label.split(' · ').at(-1) ?? []));
  // The draft is held with isClosed still on it, so a further order to post gets the same
  // question. Two transfers labelled "Benki · Operations" give one suggestion, "Weka kwenye
  // Operations".
  return {
    message: CLOSED,
    session: holding(turn, draft),
    suggestions: [...names].map((name) => `Weka kwenye ${name}`),
  };
};

/**
 * Gives the size of a line whichever way the money went: debit 0 and credit 480,000 gives 480,000.
 */
const amountOf = ({ debit, credit }: BankReconLine) => debit || credit;

/**
 * "Weka tu ile 480,000 iliyoingia fuel float": only this line is booked there. What left the closed account for that one has
 * come in there.
 */
async function bookThese(
  lines: readonly BankReconLine[],
  account: Pick<BankReconDraft, 'accountId' | 'accountLabel'>,
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  // True for a line whose finding pairs it with a transfer to the very account that was named.
  const hasCome = ({ id }: BankReconLine) =>
    draft.findings.some(({ bankLine, transfer }) => bankLine?.id === id && transfer?.id === account.accountId);
  // The same movement is seen from the other side there: debit 480,000 and credit 0 becomes debit
  // 0 and credit 480,000. Lines without such a transfer keep their sides.
  const uploadedLines = lines.map((line) => (hasCome(line) ? { ...line, debit: 0, credit: line.debit } : line));
  // This reads the sides after the swap, so it marks both the swapped lines and those that were
  // credits from the start.
  const said = uploadedLines
    .filter(({ credit }) => credit > 0)
    .map(({ id, number }): [string, BankReconLineFix] => [id, { lineIndex: number, kind: 'came_in' }]);
  // Taking isClosed out ends the questions: askWhereToBook and bookElsewhere both return null for
  // a draft without it.
  const { isClosed: _, ...open } = draft;
  // The account must be spread after the old draft to replace its id and label. Findings, left-out
  // lines and earlier answers belong to the closed account's statement, so they start afresh with
  // the chosen lines alone.
  const next = { ...open, ...account, uploadedLines, findings: [], leftOut: [], said: Object.fromEntries(said) };
  const summary = await sumUpAgain(next, turn);
  // With five lines in the draft and one chosen, the message says that the other 4 are booked
  // nowhere, as the new draft no longer holds them.
  const others = draft.uploadedLines.length - lines.length;
  const left = others > 0 ? ` Mingine ${others} ya akaunti iliyofungwa haiwekwi popote.` : '';
  const head = `🏦 Mstari ${lines.map(({ number }) => number).join(', ')} tu unawekwa kwenye ${account.accountLabel}.${left}`;
  return { ...summary, message: apart(head, summary.message) };
}

/**
 * Without the g flag, test() keeps no position between messages. The lookarounds stop a word such
 * as "all" from being found inside a longer one.
 */
const OF_ALL =
  /(?<!\p{L})(?:zote|yote|vyote|mistari|hela|pesa|statement|akaunti|all|everything|lines|money|account)(?!\p{L})/iu;
/** "Hiyo … iingize", "book that one" */
const OF_ONE = /(?<!\p{L})(?:u?i(?:ingiz|wek|andik|rekod|post|chapish)\p{L}*|hiyo|ile|hii|that|this|it|one)(?!\p{L})/iu;
/** "… iingize kwanza": before the others. "Ya kwanza" is the first line. */
const BEFORE_OTHERS = /(?<!\b(?:[ywlz]a|the))\s+(?:kwanza|first)(?!\p{L})/giu;

/** "Hiyo pancha iingize": the lines that have the words of an order, in whatever language. */
function linesCalled(words: string, draft: BankReconDraft): readonly BankReconLine[] {
  const now = sortedOf(words.replace(BEFORE_OTHERS, ''), draft)?.now ?? 'all';
  // 'all' means that no line was singled out. It gives an empty list here, which bookElsewhere
  // reads as either unclear or the whole statement.
  const lines = draft.uploadedLines.filter(({ number }) => now !== 'all' && now.includes(number));
  const called = lines.filter(({ narration }) => sharesWord(words, narration));
  // Words of the narration only narrow the choice; if none of the lines shares one, the lines
  // picked by the order stand.
  return called.length > 0 ? called : lines;
}

/** Nothing is summed up before its user has said which of them he means. */
function askWhichToBook(label: string, draft: BankReconDraft, turn: Turn): AssistantTurnResult {
  const account = label.split(' · ').at(-1) ?? label;
  const lines = draft.uploadedLines.map(({ number, narration }) => `  ${number}. ${narration}`);
  const question = `Mstari upi uwekwe kwenye ${account}? Sema mfano "mstari 2 uwekwe ${account}", au "zote ziwekwe ${account}".`;
  // The draft goes back unchanged and still closed, so that bookElsewhere can read the reply.
  return { message: [question, ...lines].join('\n'), session: holding(turn, draft), suggestions: [] };
}

/**
 * "Hela yote imehamia operations, weka huko": the lines of a closed account are booked on the one that is named, on the day on which
 * their money reached it. What has moved it there is no payment then.
 */
export async function bookElsewhere(turn: Turn, draft: BankReconDraft): Promise<AssistantTurnResult | null> {
  if (!draft.isClosed || turn.words.includes('?')) return null;
  const { facts } = factsIn(turn.words, await readRecordNames(turn), []);
  const named = facts.flatMap((fact) =>
    fact.is === 'party' && !fact.isDenied && fact.named.account ? [fact.named.account.records] : [],
  );
  const record = onlyRecord(named);
  const account = record && findAccount([record.row], '');
  // Amounts are carried over without conversion, so an account in another currency is refused, as
  // is the closed account itself.
  if (!account || account.id === draft.accountId || account.currency !== draft.currency) return null;
  const isOfAll = OF_ALL.test(turn.words);
  const amounts = facts.flatMap((fact) => (fact.is === 'figure' && !fact.isDenied ? fact.value : []));
  // A word for all switches off line and truck references, but not amounts: "hela yote" with a
  // figure still picks the lines of that figure.
  const naming = facts.filter(({ is }) => !isOfAll && (is === 'line' || is === 'truck'));
  const surely = draft.uploadedLines.filter(
    (line) => amounts.includes(amountOf(line)) || naming.some((fact) => hasFact(fact, turn.words, line, draft)),
  );
  // The looser reading by words is tried only when no amount, line or truck has settled it and
  // nothing was said of all.
  const these = surely.length > 0 || isOfAll ? surely : linesCalled(turn.words, draft);
  // "Hiyo" points at one line, so finding none or several leads to a question. Without such a
  // word, no match means the whole statement and several matches are booked together.
  const isUnclear = surely.length === 0 && !isOfAll && these.length !== 1 && OF_ONE.test(turn.words);
  if (isUnclear) return askWhichToBook(account.label, draft, turn);
  const there = { accountId: account.id, accountLabel: account.label };
  if (these.length > 0) return bookThese(these, there, draft, turn);
  const moved = draft.findings.filter(({ transfer }) => transfer?.id === account.id);
  // The last finding that moved money to the named account gives the day. If its line is dated the
  // 5th, a line of the 3rd is booked on the 5th too; with no such finding, lines keep their own
  // dates.
  const day = moved.at(-1)?.bankLine?.date;
  // The transfers into the named account would otherwise count as payments out of it, so each is
  // marked as ignored under its finding's key.
  const ignored = moved.map((finding): [string, BankReconLineFix] => [
    findingKey(finding),
    { lineIndex: finding.bankLine?.number ?? 0, kind: 'ignored' },
  ]);
  const { isClosed: _, ...open } = draft;
  // The ignored marks are spread last and so win over earlier answers for the same finding, while
  // other answers stay.
  const next: BankReconDraft = {
    ...open,
    ...there,
    uploadedLines: draft.uploadedLines.map((line) => ({ ...line, date: day ?? line.date })),
    said: { ...draft.said, ...Object.fromEntries(ignored) },
    leftOut: [...(draft.leftOut ?? []), ...moved],
  };
  const summary = await sumUpAgain(next, turn);
  return { ...summary, message: apart(`🏦 Mistari inawekwa kwenye ${account.label}.`, summary.message) };
}
