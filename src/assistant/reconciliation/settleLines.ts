/*
 * Applies what the user says about numbered bank lines to the open reconciliation draft, and
 * starts an invoice payment or a supplier top-up where the explanation calls for one. Several
 * fixes run one after another through fixLine, which either settles the line at once or runs the
 * whole reconciliation again first. The draft travels in the session: each step takes it from
 * there and returns a session with the new one. While a started payment waits for its answer,
 * `inHand` holds the key of its line and `before` the finding to put back if the payment returns
 * to the others.
 */
import { fieldText } from '@/core/json/jsonRecord';
import { readModuleId } from '@/core/navigation/moduleIds';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { moduleTitle } from '../actions/moduleAccess';
import { loadRows } from '../imports/books';
import { findSupplierByName, findSupplierBySharedWords } from '../imports/importSession';
import { loadBanks } from '../lists/moneyLists';
import { formatTzsVatPairExplainer, netInvoiceAmountFromBankGross } from '../money/invoice-payment/bankVat';
import { invoicePaymentConversation } from '../money/invoice-payment/invoicePaymentConversation';
import { loadUnpaidInvoicesOnce } from '../money/invoice-payment/unpaidInvoices';
import { supplierTopupConversation } from '../money/topup/supplierTopupConversation';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { applyBankReconLineFix, mergeLineFix, needsReconciliationRerun, withExplainedSide } from './lineFixes';
import { findNearestWeekday, readExplainedAmount } from './lineReplyDetails';
import { bankLineAmount } from './matchStatement';
import { mentionsOtherAccount } from './ownTransfers';
import { calculateInvoiceShare } from './paidInvoices';
import {
  bankReconSuggestions,
  findNumberedFinding,
  formatFinding,
  joinReplies,
  numberedFindingKeys,
} from './reconciliationReport';
import { runReconciliation } from './reconciliationRun';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLineFix,
  findingKey,
  isReconDraft,
} from './reconciliationTypes';
import { withMentionedParty } from './withMentionedParty';

const IN_BOOKS = 'sasa umelingana na vitabu, hakuna cha kuweka.';
const BANK_SAYS =
  'Huwezi kubadilisha kiasi cha benki. Kama pesa hii ililipia vitu kadhaa, acha mstari huu na urekodi kila sehemu peke yake.';
const ONE_BY_ONE = 'Eleza mstari mmoja mmoja: kila mmoja una malipo yake.';
/**
 * These are the kinds for which settleLine can start a payment: the first by itself, the other two
 * through topupOf. A new kind that starts one belongs here too, or fixLines won't leave it until
 * last.
 */
const PAYMENTS: readonly BankReconLineFix['kind'][] = ['invoice_payment', 'supplier_payment', 'about'];
const OTHERS_FOLLOW = '✓ Sasa tunajua kama pesa ya kila mstari iliingia au ilitoka.';
export const SLIP_CLOSED = 'Cash withdraw iliyo kwenye slip imefungwa, ili pesa hiyo hiyo isihesabiwe mara mbili.';

/**
 * Only one payment can be entered at a time. After the first one, the reply asks to explain the remaining lines again.
 */
export async function fixLines(
  fixes: readonly [BankReconLineFix, ...BankReconLineFix[]],
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult> {
  const [fix, ...others] = fixes;
  // Several lines told to be the same invoice, or the same thing with an amount, would each claim
  // that one sum. Nothing is applied then, and the draft is kept as it came.
  const areOne = others.some(({ kind, ref }) => kind === fix.kind && ref === fix.ref);
  if (areOne && (fix.kind === 'invoice_payment' || fix.amount !== undefined)) {
    return { message: ONE_BY_ONE, session: { ...turn.session, bankReconDraft: draft } };
  }
  const mayBePaid = ({ kind }: BankReconLineFix) => PAYMENTS.includes(kind);
  const inOrder = [...fixes.filter((each) => !mayBePaid(each)), ...fixes.filter(mayBePaid)];
  const said: string[] = [];
  let result: AssistantTurnResult = { message: '', session: { ...turn.session, bankReconDraft: draft } };
  for (const [at, next] of inOrder.entries()) {
    const { session } = result;
    const left = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : draft;
    // Only a payment started by this message stops the loop. One that was in hand before has the
    // same key as in `draft` and doesn't.
    if (left.inHand && left.inHand !== draft.inHand) {
      const later = inOrder.slice(at).map(({ lineIndex }) => lineIndex);
      return {
        ...result,
        message: [...said, result.message, `Kisha nieleze tena mstari ${later.join(', ')}.`].join('\n\n'),
      };
    }
    // Earlier replies are cut to their first line; only the last one is shown whole, as its
    // question is the one to answer.
    if (at > 0) said.push(result.message.split('\n')[0] ?? '');
    result = await fixLine(next, left, { ...turn, session });
  }
  return { ...result, message: [...said, result.message].join('\n') };
}

/** What the user says about one line may also tell which way the money of all others went. */
export async function fixLine(said: BankReconLineFix, open: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  // A payment that waited for its own yes now waits together with all others.
  const session = restoreStartedPayment(open, turn.session);
  // The draft is read back from the session because restoring a payment may have changed its
  // findings and what was said. Using `open` from here on would undo that.
  const before = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : open;
  const next = { ...turn, session };
  const finding = findNumberedFinding(before, said.lineIndex);
  if (!finding?.bankLine) return settleLine(said, before, next);
  const amount = readExplainedAmount(said.said ?? '');
  // An amount in the reply is only checked against the bank's, whichever way the money went. The
  // fix itself isn't applied: the line is shown again, and the draft stays as it was.
  if (amount !== null) {
    const isSame = amount === Math.abs(bankLineAmount(finding.bankLine));
    const message = `${isSame ? '✓ ' : `${BANK_SAYS}\n`}${formatFinding(finding, said.lineIndex - 1)}`;
    return { message, session, suggestions: bankReconSuggestions(before) };
  }
  const day = said.day && findNearestWeekday(said.said ?? '', said.day, finding.bankLine.date);
  const fix = await withMentionedParty({ ...said, ...(day && { day }) }, finding, next);
  // The file left the side of this line unclear, and the fix settles it. That can tell the side of
  // the other lines as well, so all of them are matched again, even if the fix alone wouldn't need
  // it.
  const isForAll = finding.bankLine.unclear?.asRead && !withExplainedSide(finding.bankLine, fix).unclear;
  if (!isForAll && !needsReconciliationRerun(fix)) return settleLine(fix, before, next);
  // The fix is merged into `said` before the run, so that the new matching already knows it.
  const told = { ...before, said: mergeLineFix(before.said, findingKey(finding), fix) };
  const { draft, report } = await runReconciliation(turn.options.token ?? '', told);
  // A new run can drop or reorder findings. Keeping the keys in the order that the user has seen
  // lets "mstari 3" still mean the same line afterwards.
  const run = { ...draft, shown: numberedFindingKeys(before) };
  return isForAll ? settleWithAll(fix, run, report, next) : tellLine(fix, run, session);
}

async function settleWithAll(
  fix: BankReconLineFix,
  run: BankReconDraft,
  report: string,
  turn: Turn,
): Promise<AssistantTurnResult> {
  // Now that its side is known, the line may have been found in the books. It then has no finding
  // left to settle, and the report alone is the answer.
  const rest = findNumberedFinding(run, fix.lineIndex) ? await settleLine(fix, run, turn) : null;
  return {
    message: joinReplies(`${OTHERS_FOLLOW}\n\n${report}`, ...(rest ? [rest.message] : [])),
    session: rest?.session ?? { ...turn.session, bankReconDraft: run },
    suggestions: rest?.suggestions ?? bankReconSuggestions(run),
  };
}

function tellLine({ lineIndex }: BankReconLineFix, run: BankReconDraft, session: AssistantSession) {
  // No finding under that number after the run means that the line now agrees with the books.
  const now = findNumberedFinding(run, lineIndex);
  const message = now ? `✓ ${formatFinding(now, lineIndex - 1)}` : `✓ Mstari ${lineIndex}: ${IN_BOOKS}`;
  return { message, session: { ...session, bankReconDraft: run }, suggestions: bankReconSuggestions(run) };
}

const MAY_NAME_ACCOUNT: readonly BankReconLineFix['kind'][] = ['about', 'came_in', 'went_out', 'supplier_payment'];

/** "Mstari 2 imeenda petty cash dar" (line 2 went to petty cash Dar) is a transfer, not a payment. */
async function withOtherAccount(fix: BankReconLineFix, draft: BankReconDraft, { options }: Turn) {
  const { kind, said = '' } = fix;
  if (!said || !MAY_NAME_ACCOUNT.includes(kind)) return fix;
  // If the accounts can't be loaded, the check goes on with an empty list instead of failing the
  // whole reply.
  const accounts = await loadBanks(options.token ?? '').catch(() => []);
  return mentionsOtherAccount(said, draft, accounts)
    ? { ...fix, kind: 'ignored' as const, ref: 'cash-transfers' }
    : fix;
}

/**
 * The steps go from the general to the special: a transfer between own accounts is recognised
 * first, then the fix is applied to the draft, and only then may a payment start. The slip, the
 * top-up and the invoice each return early, so one fix starts at most one payment.
 */
async function settleLine(said: BankReconLineFix, before: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { session } = turn;
  const fix = await withOtherAccount(said, before, turn);
  const { draft, message, finding } = applyBankReconLineFix(before, fix);
  const held = { ...session, bankReconDraft: draft };
  if (!finding) return { message, session: held, suggestions: ['Onyesha mistari'] };
  const isLeftOut = fix.kind === 'ignored';
  const otherModule = isLeftOut && readModuleId(fix.ref);
  const done = [
    ...(otherModule ? [`Fungua ${moduleTitle(otherModule)}`] : []),
    ...(isLeftOut ? [`Rudisha mstari ${fix.lineIndex}`] : []),
    ...['Post bank charges', 'Onyesha mistari', 'ndio'],
  ];
  const key = findingKey(finding);
  // Both conditions matter: the charge must be for the very line that the slip belongs to, and its
  // withdrawal must still be open. Clearing `slipLine` together with the withdrawal keeps the two
  // in step.
  if (fix.kind === 'bank_charge' && key === draft.slipLine && session.cashWithdrawDraft) {
    // The slip for this line had started a withdrawal of the same money.
    const closed = { ...held, cashWithdrawDraft: null, bankReconDraft: { ...draft, slipLine: undefined } };
    return {
      message: `${message}\n\n${SLIP_CLOSED}`,
      session: closed,
      suggestions: done,
    };
  }
  const { bankLine } = finding;
  const topup = bankLine && (await topupOf(fix, finding, draft, turn));
  if (topup) return { ...topup, message: `${message.split('\n')[0]}\n\n${topup.message}` };
  // Without an invoice number or a bank line there is nothing to start a payment from, so the fix
  // is only noted in the draft.
  if (fix.kind !== 'invoice_payment' || !fix.ref || !bankLine) return { message, session: held, suggestions: done };

  // The sign tells the direction, and below zero the money left the bank. The payment itself is
  // started with the size, and the sign only adds a warning to the reply.
  const amount = bankLineAmount(bankLine);
  const paid = await paidOnInvoice(fix.ref, Math.abs(amount), draft, turn);
  const started = await invoicePaymentConversation.goOn(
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
      ...(amount < 0 ? ['⚠️ Mstari huu ni pesa iliyotoka benk, lakini malipo ya invoice ni pesa inayoingia.'] : []),
      'Nimekuanzishia malipo ya invoice kutoka mstari wa benk:',
      ...(paid === Math.abs(amount) ? [] : [formatTzsVatPairExplainer(Math.abs(amount), paid)]),
      started.message,
    ].join('\n\n'),
  };
}

/**
 * Strips one opening such as "malipo ya" from what was said, so "Malipo ya Mwanga Oil" is looked
 * up as "Mwanga Oil". A text that is nothing but a name stays whole.
 */
const PAID_TO = /^(?:malipo|payment|pesa|transfer|topup)\s+(?:kwa|ya|za|to|for|of|kwenda)\s+/i;

/** Money for a supplier tops up their funds. */
async function topupOf(
  fix: BankReconLineFix,
  finding: BankReconFinding,
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { kind, ref = '' } = fix;
  const { bankLine, status } = finding;
  // The doubt is read from the draft after the fix, while the status comes from the finding that
  // was handed over.
  const explained = draft.findings.find((each) => findingKey(each) === findingKey(finding));
  // If the books may already have this payment, it isn't paid again.
  const isOut = bankLine && bankLine.debit > 0 && status === 'unmatched_bank' && !explained?.isDoubtful;
  if (!isOut || draft.currency !== 'TZS' || (kind !== 'supplier_payment' && kind !== 'about')) return null;
  const suppliers = await loadRows(turn.options.token ?? '', '/suppliers');
  // "Ni topup ya supplier" (it's a supplier's top-up) doesn't say which supplier, but the bank's text does.
  const name = ref.replace(PAID_TO, '');
  const { supplierId, supplierLabel } = name
    ? findSupplierByName(suppliers, name)
    : findSupplierBySharedWords(suppliers, bankLine.narration);
  // "Chakula cha madereva" (the drivers' food) isn't a supplier with a similar name.
  const known = (fieldText(supplierLabel) + bankLine.narration).toLowerCase();
  // For the looser kind "about", each word of the name must occur in the supplier's label or the
  // bank's text. "Mwanga Oil" passes for the label "Mwanga Oil Ltd", but "Mwanga chakula" doesn't
  // if neither has "chakula". An empty name passes, as the supplier was then found by the bank's
  // own words.
  const isOther =
    kind === 'about' &&
    name
      .toLowerCase()
      .split(/[^\p{L}\d]+/u)
      .some((word) => !known.includes(word));
  if (!supplierId || isOther) return null;
  const key = findingKey(finding);
  // The supplier is stored with the fix, because restoreStartedPayment drops the top-up draft and
  // keeps only what `said` holds.
  const said = mergeLineFix(draft.said, key, { ...fix, supplier: { id: supplierId, label: fieldText(supplierLabel) } });
  return supplierTopupConversation.goOn(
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

/**
 * Tells whether the started payment still has the amount and day of its bank line. If the user has
 * changed either, it no longer stands for that line and has to be finished by itself.
 */
function isAsStarted({ inHand, uploadedLines }: BankReconDraft, session: AssistantSession): boolean {
  const { supplierTopupDraft: topup, invoicePaymentDraft: payment } = session;
  const line = uploadedLines.find(({ id }) => id === inHand);
  if (!line) return false;
  if (topup) return topup.amount === line.debit && topup.date === line.date;
  // Where paidOnInvoice lowered the amount, it differs from the bank's credit but equals
  // `netOfVat`, and still counts as whole. With no payment at all, both sides of the second test
  // are undefined and equal; the day in the next line then fails.
  const isWhole = payment?.typedAmount === line.credit || payment?.typedAmount === payment?.netOfVat;
  return isWhole && payment?.paymentDate === line.date;
}

/** An order to post all lines includes the one whose payment waits for its own yes. */
export function restoreStartedPayment(draft: BankReconDraft, session: AssistantSession): AssistantSession {
  const { inHand, said, before } = draft;
  const fix = inHand && said[inHand];
  // Nothing is dropped unless the line, its fix and its earlier finding are all there and the
  // payment is unchanged. Otherwise the session only gets the draft, so calling this again after a
  // restore does no harm.
  if (!fix || !before || !isAsStarted(draft, session)) return { ...session, bankReconDraft: draft };
  const findings = draft.findings.map((finding) => (findingKey(finding) === inHand ? before : finding));
  // The kind "pays" marks the line as one to be paid with the others. Both payment drafts are
  // emptied along with it, or the same money would wait in two places.
  const told = { ...said, [inHand]: { ...fix, kind: 'pays' as const } };
  return {
    ...session,
    ...{ supplierTopupDraft: null, invoicePaymentDraft: null },
    bankReconDraft: { ...draft, findings, said: told, inHand: undefined, before: undefined },
  };
}

/**
 * Customers pay with VAT, but invoices in shillings are stated without it. An amount that is exactly the balance stays.
 */
async function paidOnInvoice(number: string, gross: number, { currency }: BankReconDraft, turn: Turn): Promise<number> {
  const [found] = findInvoicesByNumberQueryStrict(await loadUnpaidInvoicesOnce(turn), number);
  const isInShillings = currency === 'TZS' && (!found || readInvoiceRowCurrency(found.row) === 'tzs');
  if (!isInShillings) return gross;
  // An invoice that was found decides its own share, and even a share of 0 is kept. The plain net
  // of VAT is used only if there is no such invoice or no share can be worked out.
  return (
    (found && calculateInvoiceShare(found.row, gross, currency)?.amount) ?? netInvoiceAmountFromBankGross(gross).net
  );
}
