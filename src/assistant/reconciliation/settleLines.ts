import { fieldText } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { readInvoiceRowCurrency } from '@/records/invoices/invoiceBalance';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';
import { moduleTitle } from '../actions/moduleAccess';
import { readList } from '../imports/books';
import { supplierInWords, supplierNamed } from '../imports/importSession';
import { loadBanks } from '../lists/moneyLists';
import { formatTzsVatPairExplainer, netInvoiceAmountFromBankGross } from '../money/invoice-payment/bankVat';
import { invoicePayment } from '../money/invoice-payment/invoicePayment';
import { unpaidInvoicesFor } from '../money/invoice-payment/unpaidInvoices';
import { supplierTopup } from '../money/topup/supplierTopup';
import type { AssistantSession } from '../turn/session';
import type { AssistantTurnResult, Turn } from '../turn/turn';
import { applyBankReconLineFix, isForRun, withSaid, withSaidSide } from './lineFixes';
import { bankLineAmount } from './matchStatement';
import { otherAccountSaid } from './ownTransfers';
import { shareOf } from './paidInvoices';
import { withPartySaid } from './partySaid';
import { apart, bankReconSuggestions, findingAt, keysByNumber, lineText } from './reconciliationReport';
import { runReconciliation } from './reconciliationRun';
import {
  type BankReconDraft,
  type BankReconFinding,
  type BankReconLineFix,
  findingKey,
  isReconDraft,
} from './reconciliationTypes';
import { amountOfLine, dayNear } from './saidBeside';

const IN_BOOKS = 'sasa umelingana na vitabu, hakuna cha kuweka.';
const BANK_SAYS =
  'Kiasi cha benki hakibadiliki. Kama sehemu yake tu ndiyo ya kitu hicho, acha mstari huu na uandike kila sehemu peke yake.';
const ONE_BY_ONE = 'Eleza mstari mmoja mmoja: kila mmoja una malipo yake.';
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
    if (left.inHand && left.inHand !== draft.inHand) {
      const later = inOrder.slice(at).map(({ lineIndex }) => lineIndex);
      return {
        ...result,
        message: [...said, result.message, `Kisha nieleze tena mstari ${later.join(', ')}.`].join('\n\n'),
      };
    }
    if (at > 0) said.push(result.message.split('\n')[0] ?? '');
    result = await fixLine(next, left, { ...turn, session });
  }
  return { ...result, message: [...said, result.message].join('\n') };
}

/** What is said of one line may tell which way the money of all others went. */
export async function fixLine(said: BankReconLineFix, open: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  // A payment that waited for its yes waits with all others now.
  const session = withHandOpen(open, turn.session);
  const before = isReconDraft(session.bankReconDraft) ? session.bankReconDraft : open;
  const next = { ...turn, session };
  const finding = findingAt(before, said.lineIndex);
  if (!finding?.bankLine) return settleLine(said, before, next);
  const amount = amountOfLine(said.said ?? '');
  if (amount !== null) {
    const isSame = amount === Math.abs(bankLineAmount(finding.bankLine));
    const message = `${isSame ? '✓ ' : `${BANK_SAYS}\n`}${lineText(finding, said.lineIndex - 1)}`;
    return { message, session, suggestions: bankReconSuggestions(before) };
  }
  const day = said.day && dayNear(said.said ?? '', said.day, finding.bankLine.date);
  const fix = await withPartySaid({ ...said, ...(day && { day }) }, finding, next);
  const isForAll = finding.bankLine.unclear?.asRead && !withSaidSide(finding.bankLine, fix).unclear;
  if (!isForAll && !isForRun(fix)) return settleLine(fix, before, next);
  const told = { ...before, said: withSaid(before.said, findingKey(finding), fix) };
  const { draft, report } = await runReconciliation(turn.options.token ?? '', told);
  const run = { ...draft, shown: keysByNumber(before) };
  return isForAll ? settleWithAll(fix, run, report, next) : tellLine(fix, run, session);
}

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
  const now = findingAt(run, lineIndex);
  const message = now ? `✓ ${lineText(now, lineIndex - 1)}` : `✓ Mstari ${lineIndex}: ${IN_BOOKS}`;
  return { message, session: { ...session, bankReconDraft: run }, suggestions: bankReconSuggestions(run) };
}

const MAY_NAME_ACCOUNT: readonly BankReconLineFix['kind'][] = ['about', 'came_in', 'went_out', 'supplier_payment'];

/** "Mstari 2 imeenda petty cash dar" is a transfer, and no payment. */
async function withOtherAccount(fix: BankReconLineFix, draft: BankReconDraft, { options }: Turn) {
  const { kind, said = '' } = fix;
  if (!said || !MAY_NAME_ACCOUNT.includes(kind)) return fix;
  const accounts = await loadBanks(options.token ?? '').catch(() => []);
  return otherAccountSaid(said, draft, accounts) ? { ...fix, kind: 'ignored' as const, ref: 'cash-transfers' } : fix;
}

async function settleLine(said: BankReconLineFix, before: BankReconDraft, turn: Turn): Promise<AssistantTurnResult> {
  const { session } = turn;
  const fix = await withOtherAccount(said, before, turn);
  const { draft, message, finding } = applyBankReconLineFix(before, fix);
  const held = { ...session, bankReconDraft: draft };
  if (!finding) return { message, session: held, suggestions: ['Onyesha mistari'] };
  const isLeftOut = fix.kind === 'ignored';
  const done = [
    ...(isLeftOut && fix.ref ? [`Fungua ${moduleTitle(fix.ref)}`] : []),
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
  if (topup) return { ...topup, message: `${message.split('\n')[0]}\n\n${topup.message}` };
  if (fix.kind !== 'invoice_payment' || !fix.ref || !bankLine) return { message, session: held, suggestions: done };

  const amount = bankLineAmount(bankLine);
  const paid = await paidOnInvoice(fix.ref, Math.abs(amount), draft, turn);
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
      ...(amount < 0 ? ['⚠️ Mstari huu ni pesa iliyotoka benk, lakini malipo ya invoice ni pesa inayoingia.'] : []),
      'Nimekuanzishia malipo ya invoice kutoka mstari wa benk:',
      ...(paid === Math.abs(amount) ? [] : [formatTzsVatPairExplainer(Math.abs(amount), paid)]),
      started.message,
    ].join('\n\n'),
  };
}

const PAID_TO = /^(?:malipo|payment|pesa|transfer|topup)\s+(?:kwa|ya|za|to|for|of|kwenda)\s+/i;

/** Money that went to one of the company's suppliers tops up their funds. */
async function topupOf(
  fix: BankReconLineFix,
  finding: BankReconFinding,
  draft: BankReconDraft,
  turn: Turn,
): Promise<AssistantTurnResult | null> {
  const { kind, ref = '' } = fix;
  const { bankLine, status } = finding;
  const explained = draft.findings.find((each) => findingKey(each) === findingKey(finding));
  // While the books may hold it, it isn't paid a second time.
  const isOut = bankLine && bankLine.debit > 0 && status === 'unmatched_bank' && !explained?.isDoubtful;
  if (!isOut || draft.currency !== 'TZS' || (kind !== 'supplier_payment' && kind !== 'about')) return null;
  const suppliers = await readList(turn.options.token ?? '', '/suppliers');
  // "Ni topup ya supplier": which one, the bank says.
  const name = ref.replace(PAID_TO, '');
  const { supplierId, supplierLabel } = name
    ? supplierNamed(suppliers, name)
    : supplierInWords(suppliers, bankLine.narration);
  // "Chakula cha madereva" isn't the canteen of that name.
  const known = (fieldText(supplierLabel) + bankLine.narration).toLowerCase();
  const isOther =
    kind === 'about' &&
    name
      .toLowerCase()
      .split(/[^\p{L}\d]+/u)
      .some((word) => !known.includes(word));
  if (!supplierId || isOther) return null;
  const key = findingKey(finding);
  const said = withSaid(draft.said, key, { ...fix, supplier: { id: supplierId, label: fieldText(supplierLabel) } });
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

/** Nothing else was said of the payment that was started from a line. */
function isAsStarted({ inHand, uploadedLines }: BankReconDraft, session: AssistantSession): boolean {
  const { supplierTopupDraft: topup, invoicePaymentDraft: payment } = session;
  const line = uploadedLines.find(({ id }) => id === inHand);
  if (!line) return false;
  if (topup) return topup.amount === line.debit && topup.date === line.date;
  const isWhole = payment?.typedAmount === line.credit || payment?.typedAmount === payment?.netOfVat;
  return isWhole && payment?.paymentDate === line.date;
}

/** Whoever orders all lines to be posted means the one, too, whose payment waits for a yes of its own. */
export function withHandOpen(draft: BankReconDraft, session: AssistantSession): AssistantSession {
  const { inHand, said, before } = draft;
  const fix = inHand && said[inHand];
  if (!fix || !before || !isAsStarted(draft, session)) return { ...session, bankReconDraft: draft };
  const findings = draft.findings.map((finding) => (findingKey(finding) === inHand ? before : finding));
  const told = { ...said, [inHand]: { ...fix, kind: 'pays' as const } };
  return {
    ...session,
    ...{ supplierTopupDraft: null, invoicePaymentDraft: null },
    bankReconDraft: { ...draft, findings, said: told, inHand: undefined, before: undefined },
  };
}

/** Customers pay with VAT what invoices in shillings state without it, unless the whole balance came just so. */
async function paidOnInvoice(number: string, gross: number, { currency }: BankReconDraft, turn: Turn): Promise<number> {
  const [found] = findInvoicesByNumberQueryStrict(await unpaidInvoicesFor(turn), number);
  const isInShillings = currency === 'TZS' && (!found || readInvoiceRowCurrency(found.row) === 'tzs');
  if (!isInShillings) return gross;
  return (found && shareOf(found.row, gross, currency)?.amount) ?? netInvoiceAmountFromBankGross(gross).net;
}
