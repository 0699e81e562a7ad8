/*
 * Takes what a user has said of bank statement lines, writes it into the reconciliation draft and
 * starts a payment where the words call for one. fixLines orders several fixes and hands each to
 * fixLine with the session that the one before it left. fixLine holds the words against what the
 * bank shows, then answers with a question, has the whole statement matched anew, or passes the
 * fix to settleLine. settleLine may open a supplier top-up or an invoice payment and marks its
 * line with inHand and before, by which paymentInHand.ts later knows the payment and can put the
 * line back. All of this lives in session.bankReconDraft, and since sessions are copied and not
 * changed in place, a later step must go on from the session it was given back.
 */
import { moduleTitle } from '@/assistant/actions/moduleAccess';
import { readList } from '@/assistant/imports/books/books';
import {
  type NamedSupplier,
  supplierInTitle,
  supplierInWords,
  supplierNamed,
} from '@/assistant/imports/suppliers/namedSuppliers';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { formatTzsVatPairExplainer, netInvoiceAmountFromBankGross } from '@/assistant/money/invoice-payment/bankVat';
import { invoicePayment } from '@/assistant/money/invoice-payment/invoicePayment';
import { unpaidInvoicesFor } from '@/assistant/money/invoice-payment/unpaidInvoices';
import { supplierTopup } from '@/assistant/money/topup/supplierTopup';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { withSameTruck } from '@/assistant/reading/names/truckSaidAgain';
import { namesOrder, transferSaid } from '@/assistant/reconciliation/booked-as/ownTransfers';
import { shareOf } from '@/assistant/reconciliation/booked-as/paidInvoices';
import { withPartySaid } from '@/assistant/reconciliation/booked-as/partySaid';
import { withTruckSaid } from '@/assistant/reconciliation/booked-as/trucksNamed';
import { bankLineAmount } from '@/assistant/reconciliation/matching/matchStatement';
import {
  apart,
  bankReconSuggestions,
  findingAt,
  lineText,
  reviewableInOrder,
} from '@/assistant/reconciliation/reconciliationReport';
import { runReconciliation } from '@/assistant/reconciliation/reconciliationRun';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLine,
  type BankReconLineFix,
  findingKey,
  isReconDraft,
} from '@/assistant/reconciliation/reconciliationTypes';
import type { AssistantSession } from '@/assistant/turn/session';
import type { AssistantTurnResult, Turn } from '@/assistant/turn/turn';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { withoutPlate } from '@/records/documents/columns/rowWords';
import { costKindIn } from '@/records/expenses/costKind';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { supplierDisplayName } from '@/records/matching/suppliers';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { isForRun, withSaid, withSaidSide } from './explainedLines';
import { amountOfLine, dayMoved, dayNear, saysOnlyPart, tellsPart } from './lineDetails';
import { applyBankReconLineFix, briefly } from './lineFixes';
import { withHandOpen } from './paymentInHand';
import { NAMES_NO_MODULE } from './readLineFix';

const IN_BOOKS = 'sasa umelingana na vitabu, hakuna cha kuweka.';
const BANK_SAYS =
  'Kiasi cha benki hakibadiliki. Kama sehemu yake tu ndiyo ya kitu hicho, acha mstari huu na uandike kila sehemu peke yake.';
const MOST_ASKED = 3;
const ONE_BY_ONE = 'Eleza mstari mmoja mmoja: kila mmoja una malipo yake.';
/**
 * The kinds from which settleLine can start a payment: an invoice, or a top-up for the other two.
 * A kind that learns to start one belongs here too, or fixLines may run it too early.
 */
const PAYMENTS: readonly BankReconLineFix['kind'][] = ['invoice_payment', 'supplier_payment', 'about'];
const OTHERS_FOLLOW = '✓ Sasa inajulikana pesa ya mistari yote ilienda upande gani.';
export const SLIP_CLOSED = 'Cash withdraw ya slip imefungwa: ni pesa hiyo hiyo.';

/** Several lines of which something was said. Each payment is a conversation of its own, and the others wait for its end. */
export async function fixLines(
  fixes: readonly [BankReconLineFix, ...BankReconLineFix[]],
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const [fix, ...others] = fixes;
  // A missing ref counts as the same ref, so "2 na 3" said to be invoice payments without a number
  // are refused as well. One invoice or one amount can't be shared out between lines by guessing,
  // while one cost or one reason to leave out may well hold for several.
  const areOne = others.some(({ kind, ref }) => kind === fix.kind && ref === fix.ref);
  if (areOne && (fix.kind === 'invoice_payment' || fix.amount !== undefined)) {
    return { message: ONE_BY_ONE, session: { ...turn.session, bankReconDraft: draft } };
  }
  const mayBePaid = ({ kind }: BankReconLineFix) => PAYMENTS.includes(kind);
  // Gathers line numbers only: a fix of another kind gives an empty list, which flatMap drops.
  const leftOut = new Set(fixes.flatMap(({ kind, lineIndex }) => (kind === 'ignored' ? lineIndex : [])));
  // Why a line is left out tells nothing more of it.
  const meant = fixes.filter(({ kind, lineIndex }) => kind === 'ignored' || !leftOut.has(lineIndex));
  // Fixes that can start a payment run last. fixLine begins with withHandOpen, which may close a
  // payment that was just started, so a plain fix behind it would end a conversation that should
  // stay open for the user's answer.
  const inOrder = [...meant.filter((each) => !mayBePaid(each)), ...meant.filter(mayBePaid)];
  const said: string[] = [];
  let result: AssistantTurnResult = { message: '', session: { ...turn.session, bankReconDraft: draft } };
  for (const [at, next] of inOrder.entries()) {
    const { session } = result;
    // An earlier fix may have had the statement matched again, so the next one reads the draft out
    // of the latest session. Going on from the first draft would lose what was settled in between.
    const left = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : draft;
    // Of each earlier fix only the first line of its answer is kept. The last answer is told in
    // full, with its suggestions, as it may be a question that waits for a reply.
    if (at > 0) said.push(result.message.split('\n')[0] ?? '');
    result = await fixLine(next, left, { ...turn, session });
  }
  return { ...result, message: [...said, result.message].join('\n') };
}

/**
 * Verbs that say outright which way money moved. Nouns such as "deposit" or "withdrawal" are left
 * out on purpose, since they may only name the kind of payment.
 */
const MOVED = /\b(?:i|zi|ya)(?:me|li)(?:ingia|toka)\b|\b(?:came in|went out|money (?:in|out))\b/i;

/** "Deposit ya matairi" names what it was for: of money that the bank saw leave, it doesn't say that it came in. */
function withoutSide(fix: BankReconLineFix, { unclear }: BankReconLine): BankReconLineFix {
  const isSide = fix.kind === 'came_in' || fix.kind === 'went_out';
  // "Deposit ya matairi" is read as came_in with the ref "matairi"; on a line whose side is known
  // it becomes 'about', so it isn't refused later for contradicting the bank. On an unclear line
  // the side is kept, because there the word may be all that tells it.
  return isSide && fix.ref && !unclear && !MOVED.test(fix.said ?? '') ? { ...fix, kind: 'about' } : fix;
}

/** It isn't booked with all others before its user has said what it is. */
function withUnheard(finding: BankReconFinding, draft: BankReconDraft, session: AssistantSession): AssistantSession {
  // The set keeps a line from being listed twice when its user is asked about it again.
  const unheard = [...new Set([...(draft.unheard ?? []), findingKey(finding)])];
  return { ...session, bankReconDraft: { ...draft, unheard } };
}

/** Nothing else changes of it: whatever was said of it before is so still. */
function putOff(finding: BankReconFinding, draft: BankReconDraft, session: AssistantSession): AssistantTurnResult {
  const { bankLine } = finding;
  // The line goes into two lists: putOff here, and unheard through withUnheard. What was said of
  // it stays in the draft, so it needn't be explained again later.
  const later = { ...draft, putOff: [...new Set([...(draft.putOff ?? []), findingKey(finding)])] };
  return {
    message: `✓ ${bankLine ? briefly(bankLine) : ''}: umeuacha kwanza, hauwekwi sasa. Ukiwa tayari sema "weka mstari ${bankLine?.number}".`,
    session: withUnheard(finding, later, session),
    suggestions: ['Post zote', 'Onyesha mistari'],
  };
}

/** A customer's payment comes in: money that went out is another line, or was paid to somebody else. */
function askWhoWasPaid(
  { lineIndex, ref }: BankReconLineFix,
  finding: BankReconFinding,
  draft: BankReconDraft,
  session: AssistantSession,
): AssistantTurnResult {
  // Only lines with a credit are offered, since an invoice can't be what a debit was for. The same
  // first few fill both the message and the suggestions, so every button names a line that the
  // user can read above it.
  const paidIn = reviewableInOrder(draft.findings).filter(({ bankLine }) => bankLine && bankLine.credit > 0);
  const message = [
    `Mstari ${lineIndex} ni pesa iliyotoka, na malipo ya invoice ${ref} ni pesa inayoingia. Sijabadilisha kitu:`,
    lineText(finding),
    `Ni mstari upi? Kama ulimlipa mtu, sema mfano "mstari ${lineIndex} ni malipo kwa fundi".`,
    ...paidIn.slice(0, MOST_ASKED).map(lineText),
  ].join('\n');
  return {
    message,
    session: withUnheard(finding, draft, session),
    suggestions: [
      ...paidIn.slice(0, MOST_ASKED).map(({ bankLine }) => `mstari ${bankLine?.number} ni malipo ya invoice ${ref}`),
      'Onyesha mistari',
    ],
  };
}

/**
 * Only letters are barred on either side, so "150lita" is found too; a plain word boundary would
 * miss it between the digit and the letter.
 */
const LITRES = /(?<!\p{L})(?:lita|lit(?:re|er)s?)(?!\p{L})/iu;

/** "Lita 150, na zingine 30 zilikuwa za T 810 DVD", "ya 810 na 379": a cost has one truck, and one count of litres. */
function isOfSeveral({ kind, ref = '' }: BankReconLineFix, { debit, narration }: BankReconLine): boolean {
  if (kind !== 'about' || debit === 0) return false;
  const trucks = new Set(platesIn(ref));
  const isCost = costKindIn(ref) !== null || costKindIn(narration) !== null;
  // Counts figures of two or three digits that aren't part of a longer number, with the plate
  // taken out first. "Lita 150, na zingine 30" gives 150 and 30, which is two counts; "18,000"
  // gives none, as 18 has more digits behind its comma and 000 has a comma before it. Without a
  // word for litres no figure is counted.
  const counts = LITRES.test(ref) ? (withoutPlate(ref).match(/(?<![\d.,])\d{2,3}(?![\d.,]*\d)/g) ?? []) : [];
  return isCost && (trucks.size > 1 || counts.length > 1);
}

/** The truck that was told last of any line */
const lastTruckSaid = ({ said }: BankReconDraft) =>
  formatSystemTruckPlate(
    Object.values(said)
      .map(({ ref = '' }) => plateNamedIn('', ref))
      .findLast(Boolean),
  );

/** What is said of one line may tell which way the money of all others went. */
export async function fixLine(told: BankReconLineFix, open: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  // A payment that waited for its yes waits with all others now.
  const session = withHandOpen(open, turn.session);
  // withHandOpen may have put the line of a waiting payment back among the findings and cleared
  // its inHand. Everything below must read that draft, and pass on next instead of turn, or the
  // closed payment would come back.
  const before = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : open;
  const next = { ...turn, session };
  const finding = findingAt(before, told.lineIndex);
  // No open finding has this number. The books may already hold the line as something else, which
  // toldOfOther looks into; if it has no answer, settleLine gives the message for a line that
  // isn't there.
  if (!finding?.bankLine) return (await toldOfOther(told, before, next)) ?? settleLine(told, before, next);
  if (told.isForNow) return putOff(finding, before, session);
  const named = { ...told, ref: told.ref && withSameTruck(told.ref, lastTruckSaid(before)) };
  const order = await withTruckSaid(named, finding.bankLine, turn.options.token ?? '');
  const { debit, unclear } = finding.bankLine;
  // While the side is unclear, the debit is no proof that money went out, so the fix goes on and
  // may itself settle the side.
  if (order.kind === 'invoice_payment' && order.ref && debit > 0 && !unclear)
    return askWhoWasPaid(order, finding, before, session);
  // What is owed for several trucks tells how much is each one's.
  const paysForAll = platesIn(order.ref ?? '').length > 1 && (await withPartySaid(order, finding, next)).supplier;
  if (isOfSeveral(order, finding.bankLine) && !paysForAll) {
    const message = `Sijabadilisha kitu: "${order.said}" ni zaidi ya gharama moja, kwa hiyo mstari huu unasubiri. Kila sehemu ni kiasi gani, na ya nini?`;
    const held = withUnheard(finding, before, session);
    return { message: `${message}\n${lineText(finding)}`, session: held, suggestions: bankReconSuggestions(before) };
  }
  const sided = withoutSide(order, finding.bankLine);
  const isOut = sided.kind === 'went_out';
  // True only where the bank's balance proves one side and the user names the other: "imeingia" of
  // a line with a debit gives isOut false against debit > 0 true. Without that proof the user's
  // word is taken.
  const isOfOther = (isOut || sided.kind === 'came_in') && finding.bankLine.isProven && !unclear && isOut !== debit > 0;
  // "Iliingia petty cash Dar", of money that left this account, tells where it went.
  const said = isOfOther ? await withOtherAccount(sided, finding.bankLine, before, next) : sided;
  // Compares the objects themselves: withOtherAccount hands back the very fix it was given when no
  // account of the company was named. If it returned a copy instead, the contradiction would pass
  // unnoticed.
  if (isOfOther && said === sided) {
    const message = `Sijabadilisha kitu: salio la benki linaonyesha pesa hii ${debit > 0 ? 'ilitoka' : 'iliingia'}.\n${lineText(finding)}`;
    return { message, session: withUnheard(finding, before, session), suggestions: bankReconSuggestions(before) };
  }
  const amount = amountOfLine(said.said ?? '');
  const size = Math.abs(bankLineAmount(finding.bankLine));
  // Asked before the amounts are judged, only to learn whether a rate was told. Otherwise the
  // 2,600 of an exchange would be taken for a part of the line and the fix would end here.
  const moved = await withOtherAccount(said, finding.bankLine, before, next);
  // "Ilienda operations kwa 2,600" tells the rate.
  const isExchange = moved.transfer?.rate !== undefined;
  // Neither an amount nor a part of it is written into the draft, because the bank's figure
  // stands. The line is only shown again, with a tick where the amount told is equal to it.
  if (!isExchange && (amount !== null || (said.kind === 'about' && tellsPart(said.ref ?? '', size)))) {
    const isSame = amount === size;
    const message = `${isSame ? '✓ ' : `${BANK_SAYS}\n`}${lineText(finding)}`;
    return { message, session, suggestions: bankReconSuggestions(before) };
  }
  if (said.kind === 'about' && saysOnlyPart(said.ref ?? '')) {
    return { message: `✓ ${lineText(finding)}`, session, suggestions: bankReconSuggestions(before) };
  }
  const day = said.day && dayNear(said.said ?? '', said.day, finding.bankLine.date);
  const known = await withPartySaid({ ...said, ...(day && { day }) }, finding, next);
  // An exchange keeps the fix that was read above, so what withPartySaid found doesn't enter it.
  // For any other fix the accounts are looked up once more, now with the party and the day known.
  const other = isExchange ? moved : await withOtherAccount(known, finding.bankLine, before, next);
  const fix = isForRun(other)
    ? { ...other, day: other.day ?? dayMoved(told.said ?? '', finding.bankLine.date) }
    : other;
  // The line was unclear, and what was said of it settles its side. How the statement was read
  // then changes for the other lines too, so all are matched anew and not this one alone.
  const isForAll = finding.bankLine.unclear?.asRead && !withSaidSide(finding.bankLine, fix).unclear;
  if (!isForAll && !isForRun(fix)) return settleLine(fix, before, next);
  const explained = { ...before, said: withSaid(before.said, findingKey(finding), fix) };
  const { draft: run, report } = await runReconciliation(turn.options.token ?? '', explained);
  return isForAll ? settleWithAll(fix, run, report, next) : tellLine(fix, run, session);
}

/** The books have a line as somebody else's than its user says: then they lack it. */
async function toldOfOther(told: BankReconLineFix, before: BankReconDraft, turn: Turn) {
  const { options, session } = turn;
  const token = options.token ?? '';
  const line = before.uploadedLines.find(({ id, number }) => number === told.lineIndex && before.bookedAs?.[id]);
  if (!line || told.kind !== 'about' || !told.ref) return null;
  const fix = await withTruckSaid(told, line, token);
  // A trial run: the line is explained as its user says and matched again. If it is then open
  // among the findings, the books lack it and this draft is kept; if not, the run is dropped and
  // the caller goes on with the draft it had.
  const { draft } = await runReconciliation(token, { ...before, said: withSaid(before.said, line.id, fix) });
  return findingAt(draft, told.lineIndex) ? tellLine(fix, draft, session) : null;
}

/**
 * Settles the line on the newly matched draft, and not on the old one, whose sides may be wrong.
 * If the run found the line in the books, nothing is left to settle and the report alone is the
 * answer.
 */
async function settleWithAll(
  fix: BankReconLineFix,
  run: BankReconDraft,
  report: string,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const rest = findingAt(run, fix.lineIndex) ? await settleLine(fix, run, turn) : null;
  return {
    message: apart(`${OTHERS_FOLLOW}\n\n${report}`, ...(rest ? [rest.message] : [])),
    session: rest?.session ?? { ...turn.session, bankReconDraft: run },
    suggestions: rest?.suggestions ?? bankReconSuggestions(run),
  };
}

/** What has become of the line. */
function tellLine({ lineIndex }: BankReconLineFix, run: BankReconDraft, session: AssistantSession) {
  // A line that is gone from the findings after a run has found its match in the books.
  const now = findingAt(run, lineIndex);
  const message = now ? `✓ ${lineText(now)}` : `✓ Mstari ${lineIndex}: ${IN_BOOKS}`;
  return { message, session: { ...session, bankReconDraft: run }, suggestions: bankReconSuggestions(run) };
}

const MAY_NAME_ACCOUNT: readonly BankReconLineFix['kind'][] = ['about', 'came_in', 'went_out', 'supplier_payment'];

/** "Mstari 2 imeenda petty cash dar" is a transfer, and no payment. */
async function withOtherAccount(
  fix: BankReconLineFix,
  line: BankReconLine,
  draft: BankReconDraft,
  { options }: Turn,
): Promise<BankReconLineFix> {
  const { kind, ref, said = '' } = fix;
  // A number tells which one.
  if (ref === 'order-payments')
    return namesOrder({ ...line, narration: said }) ? { ...fix, kind: 'pays', ref: said } : fix;
  // Returns the same object, on which fixLine relies when it compares.
  if (!said || !(MAY_NAME_ACCOUNT.includes(kind) || ref === 'cash-transfers')) return fix;
  // An unclear line has its size in unclear and perhaps not in debit, so it is set there for the
  // transfer to be measured by.
  const sized = line.unclear ? { ...line, debit: line.unclear.size } : line;
  // If the accounts can't be loaded the list is empty and the turn goes on, instead of failing for
  // a fix that may name no account at all.
  const transfer = transferSaid(said, sized, draft, await loadBanks(options.token ?? '').catch(() => []));
  if (transfer === null) return fix;
  return transfer === 'unknown'
    ? { ...fix, kind: 'ignored', ref: 'cash-transfers' }
    : { ...fix, kind: 'pays', transfer };
}

/**
 * Writes the fix into the draft, then tries in this order: closing the slip's withdrawal, a
 * supplier top-up, an invoice payment. The first that applies gives the answer; where none does,
 * the line just waits with its new explanation.
 */
async function settleLine(fix: BankReconLineFix, before: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { session } = turn;
  const { draft, message, finding } = applyBankReconLineFix(before, fix);
  const held = { ...session, bankReconDraft: draft };
  if (!finding) return { message, session: held, suggestions: ['Onyesha mistari'] };
  const isLeftOut = fix.kind === 'ignored';
  // PARTLY and HELD stand in ref as reasons, not modules, so no button to open one is offered for
  // them.
  const done = [
    ...(isLeftOut && !NAMES_NO_MODULE.includes(fix.ref) ? [`Fungua ${moduleTitle(fix.ref ?? '')}`] : []),
    ...(isLeftOut ? [`Rudisha mstari ${fix.lineIndex}`] : []),
    ...['Post bank charges', 'Onyesha mistari', 'ndio'],
  ];
  const key = findingKey(finding);
  if (fix.kind === 'bank_charge' && key === draft.slipLine && session.cashWithdrawDraft) {
    // Its slip had begun a withdrawal of the same money.
    const closed = { ...held, cashWithdrawDraft: null, bankReconDraft: { ...draft, slipLine: undefined } };
    return {
      message: `${message}\n\n${SLIP_CLOSED}`,
      session: closed,
      suggestions: done,
    };
  }
  const { bankLine } = finding;
  const topup = bankLine && (await topupOf(fix, finding, draft, turn));
  // Only the first line of the fix's own message is kept, as the top-up's message follows and
  // brings its own question.
  if (topup) return { ...topup, message: `${message.split('\n')[0]}\n\n${topup.message}` };
  if (fix.kind !== 'invoice_payment' || !fix.ref || !bankLine || draft.isClosed)
    return { message, session: held, suggestions: done };

  const amount = bankLineAmount(bankLine);
  const paid = await paidOnInvoice(fix.ref, Math.abs(amount), draft, turn);
  // The fields must agree with the line, because keptOfLine later compares them with it. If
  // 1,180,000 came in and 1,000,000 of it is for the invoice, typedAmount no longer equals the
  // line's credit, and only netOfVat still shows that the payment is whole. The finding is kept in
  // before so that a payment called off can restore it.
  const started = await invoicePayment.goOn(
    {
      invoiceQuery: fix.ref,
      typedAmount: paid,
      netOfVat: paid === Math.abs(amount) ? undefined : paid,
      typedCurrency: draft.currency === 'USD' ? 'usd' : 'tzs',
      paymentType: 'bank',
      accountId: draft.accountId,
      accountLabel: draft.accountLabel,
      paymentDate: bankLine.date || businessDay(),
      note: `Bank reconciliation — ${fix.ref}`,
    },
    { ...turn, session: { ...session, bankReconDraft: { ...draft, inHand: key, before: finding } } },
  );
  return {
    ...started,
    message: [
      message,
      'Nimekuanzishia malipo ya invoice kutoka mstari wa benk:',
      ...(paid === Math.abs(amount) ? [] : [formatTzsVatPairExplainer(Math.abs(amount), paid)]),
      started.message,
    ].join('\n\n'),
  };
}

const PAID_TO = /^(?:malipo|payment|pesa|transfer|topup)\s+(?:kwa|ya|za|to|for|of|kwenda)\s+/i;

const beginsName = (suppliers: readonly JsonRecord[], word: string) =>
  suppliers.some((supplier) => supplierDisplayName(supplier).toLowerCase().startsWith(word.toLowerCase()));

/** Money that went to one of the company's suppliers tops up their funds. */
async function topupOf(
  fix: BankReconLineFix,
  finding: BankReconFinding,
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { kind, ref = '' } = fix;
  const { bankLine, status } = finding;
  // Looks at the finding as it stands after the fix, since the doubt may be marked there and not
  // in the one that was handed over.
  const explained = draft.findings.find((each) => findingKey(each) === findingKey(finding));
  // While the books may hold it, it isn't paid a second time.
  const isOut = bankLine && bankLine.debit > 0 && status === 'unmatched_bank' && !explained?.isDoubtful;
  if (!isOut || draft.isClosed || draft.currency !== 'TZS' || (kind !== 'supplier_payment' && kind !== 'about'))
    return null;
  const suppliers = await readList(turn.options.token ?? '', '/suppliers');
  // "Ni topup ya supplier": which one, the bank says.
  const told = ref.replace(PAID_TO, '');
  // "Diesel" is what was bought, and no Morogoro Diesel Clinic.
  const isGoods = /^\p{L}+$/u.test(told) && costKindIn(told) !== null && !beginsName(suppliers, told);
  // An empty name makes the lookup below search the bank's own narration instead. A single word
  // for goods is emptied too, unless a supplier's name begins with it.
  const name = isGoods ? '' : told;
  // "Advance ya Fundi Truck Spares"; beside a truck, the money may be a cost of it.
  const whole: NamedSupplier = platesIn(name).length === 0 ? supplierInTitle(suppliers, name) : {};
  const alike = name ? supplierNamed(suppliers, name) : supplierInWords(suppliers, bankLine.narration);
  const { supplierId, supplierLabel } = whole.supplierId ? whole : alike;
  // "Chakula cha madereva" isn't the canteen of that name.
  const known = (fieldText(supplierLabel) + bankLine.narration).toLowerCase();
  // For 'about', each word of the name must occur in the supplier's label or in the narration.
  // "Chakula cha madereva" fails if "madereva" is in neither, and the line stays a cost. An empty
  // name splits into one empty word, which is found everywhere, so a supplier read from the
  // narration passes.
  const isOther =
    kind === 'about' &&
    !whole.supplierId &&
    name
      .toLowerCase()
      .split(/[^\p{L}\d]+/u)
      .some((word) => !known.includes(word));
  if (!supplierId || isOther) return null;
  const key = findingKey(finding);
  const isTopup = kind === 'supplier_payment' && ({ isTopup: true } as const);
  const supplier = { id: supplierId, label: fieldText(supplierLabel), ...isTopup };
  // The supplier's id is stored with the line and also given to the top-up. By that id, or by the
  // line's debit as the amount, the payment is later known as this line's, even if its user
  // changes one of the two.
  const said = withSaid(draft.said, key, { ...fix, supplier });
  return supplierTopup.goOn(
    {
      fromAccountId: draft.accountId,
      fromAccountLabel: draft.accountLabel,
      supplierId,
      supplierLabel,
      amount: bankLine.debit,
      date: bankLine.date || businessDay(),
      description: bankLine.narration.slice(0, 120),
    },
    {
      ...turn,
      session: { ...turn.session, bankReconDraft: { ...draft, said, inHand: key, before: finding } },
    },
  );
}

/** Customers pay with VAT what invoices in shillings state without it, unless the whole balance came just so. */
async function paidOnInvoice(number: string, gross: number, { currency }: BankReconDraft, turn: Turn): Promise<number> {
  const [found] = findInvoicesByNumberQueryStrict(await unpaidInvoicesFor(turn), number);
  // An invoice that isn't found among the unpaid ones is taken to be in shillings, like the
  // statement. For a dollar account or a dollar invoice the full sum is used.
  const isInShillings = currency === 'TZS' && (!found || readInvoiceRowCurrency(found.row) === 'tzs');
  if (!isInShillings) return gross;
  // A share worked out from the invoice's own balance goes first; the sum without VAT is the
  // fallback when there is no invoice or no such share.
  return (found && shareOf(found.row, gross, currency)?.amount) ?? netInvoiceAmountFromBankGross(gross).net;
}
