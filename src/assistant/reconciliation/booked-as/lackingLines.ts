/*
 * Builds the function that decides what each statement line without a match in the books is booked
 * as. The lists it may need are loaded beforehand, and only if some such line calls for them; the
 * returned reader then works finding by finding, without waiting. What a person said of a line
 * comes first, then movements between the company's own accounts, and the rest is split into money
 * out and money in. A step that marks a finding as doubtful mostly settles it, because later steps
 * pass doubtful findings on as they are.
 */
import { loadAllRoutes, loadInvoicePayments, loadUnpaidInvoices } from '@/assistant/answers/reading/companyLists';
import { loadStaff } from '@/assistant/answers/reading/staffList';
import { lastRate } from '@/assistant/lists/lastRate';
import type {
  BankReconDraft,
  BankReconFinding,
  BankReconLine,
  BankReconLineFix,
} from '@/assistant/reconciliation/reconciliationTypes';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { plateNamedIn } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';
import { accountsNumbered, comesFromCompany, withoutBanks, withTillCalled } from './accountsMeant';
import { billedCostReader, loadBilledCosts } from './billedCosts';
import {
  asInvoicePayment,
  asOfSomeTruck,
  asTopup,
  asTruckCost,
  asUnexplained,
  isOfSomeTruck,
  mayTellOfNext,
  tradeReader,
  withDollarFunds,
  withoutParty,
} from './namedPayments';
import { asOwnMovement, asTransfer, namesOrder } from './ownTransfers';
import { invoiceReader, mayPayInvoice, tripIn } from './paidInvoices';
import { onlyPersonReader, strangerReader } from './peoplePaid';
import { asSaid, type StatementParties } from './statementParties';

/** A statement, with what is known of those that it may name. */
interface KnownStatement {
  readonly token: string;
  readonly draft: BankReconDraft;
  readonly accounts: readonly JsonRecord[];
  readonly parties: StatementParties;
}

type Lines = readonly BankReconLine[];

/** Tells what a line that the books lack is booked as. Reads only what one of these lines asks for. */
export async function lackingLineReader(statement: KnownStatement, matched: readonly BankReconFinding[]) {
  const { token, draft, accounts, parties } = statement;
  const { payerIn, suppliers, orders, supplierOf } = parties;
  const lacking = matched.flatMap(({ status, bankLine }) => (status === 'unmatched_bank' && bankLine ? bankLine : []));
  const invoicesOf = await readInvoices(statement, lacking);
  const withBilledCost = await readBilledCosts(statement, lacking);
  const isOpenPerson = await readPeople(statement, lacking);
  const isPaidInDollars = draft.currency === 'USD' && draft.uploadedLines.some(({ debit }) => debit > 0);
  // The draft's own rate comes before the loaded one. With 0, asTopup can't turn dollars into
  // shillings and tells the user to record the top-up with its rate.
  const rate = isPaidInDollars ? (draft.rate ?? (await lastRate(token))) : 0;

  // "BENKI YA PWANI 0661923" is no payment of Pwani Clearing.
  const isPaidIn = (line: BankReconLine) =>
    line.credit > 0 &&
    payerIn(withoutBanks(line.narration, accounts)) !== '' &&
    accountsNumbered(line.narration, draft.accountId, accounts).length === 0 &&
    !comesFromCompany(line, draft.accountId, accounts);
  const ownMovement = (finding: BankReconFinding) => {
    const { bankLine: line } = finding;
    // A deposit from a known payer skips the search for own movements, and is tried against
    // invoices later.
    if (!line || isPaidIn(line)) return finding;
    const isToTill = line.debit > 0 && !line.truck && supplierOf(line).length === 0;
    const bankLine = isToTill ? { ...line, narration: withTillCalled(line.narration, accounts) } : line;
    // The narration with the till's name serves this reading only: the finding gets the bank's own
    // line back, which later steps read.
    return { ...asOwnMovement({ ...finding, bankLine }, draft, { accounts, orders, suppliers }), bankLine: line };
  };

  /** "Ni ya order SO-0123", as if the bank had said it. */
  function ofOrderSaid(finding: BankReconFinding, line: BankReconLine, order: BankReconLine): BankReconFinding {
    // The order that the user named stands in for the bank's narration while the movement is read,
    // and the bank's line is put back afterwards.
    const paid = { ...ownMovement({ ...finding, isDoubtful: false, bankLine: order }), bankLine: line };
    // If either side names no supplier, nothing contradicts the order and it stands.
    const named = supplierOf(line);
    // The bank has paid somebody else.
    const isOfOther = paid.supplier && named.length > 0 && !named.some(({ id }) => id === paid.supplier?.id);
    return isOfOther ? withoutParty(finding) : paid;
  }

  function paidOut(own: BankReconFinding, line: BankReconLine, said?: BankReconLineFix): BankReconFinding {
    const named = withDollarFunds(said?.supplier ? [said.supplier] : supplierOf(line), suppliers, draft);
    // Has to come before asTopup, which would take "POS MKUKI ENERGIES 100LTR" for money added to
    // the supplier's funds, though fuel was bought with it.
    if (!said && !own.isDoubtful && isOfSomeTruck(line, named.length > 0)) return asOfSomeTruck(own);
    const paid = own.isDoubtful ? named : withBilledCost(own, named);
    // Runs from the inside out: supplier, then truck, then unexplained. Each of the three returns
    // a doubtful finding unchanged, so the first that applies wins, and a supplier's name goes
    // before a plate.
    return asUnexplained(asTruckCost(asTopup(own, paid, draft.currency, rate)), isOpenPerson);
  }

  function paidIn(own: BankReconFinding, line: BankReconLine, said?: BankReconLineFix): BankReconFinding {
    const paid = asInvoicePayment({ ...own, about: said?.ref }, invoicesOf(line, said?.ref));
    // With a known payer, or a word from the user, the deposit isn't asked about as unexplained,
    // even where no invoice fits.
    return said || payerIn(line.narration) ? paid : asUnexplained(paid);
  }

  return (finding: BankReconFinding): BankReconFinding => {
    const { bankLine: line } = finding;
    const fix = line && draft.said[line.id];
    // A fix of another kind counts only if it names a supplier; otherwise the line is read as if
    // nothing had been said.
    const said = fix && (fix.kind === 'pays' || fix.supplier) ? fix : undefined;
    if (line && said && finding.status === 'unmatched_bank') {
      if (said.transfer) return asTransfer(finding, line, said.transfer);
      // Only the user's reference is tested for an order, so the bank's words are left out of this
      // copy.
      const order = { ...line, narration: said.ref ?? '' };
      if (said.ref && namesOrder(order)) return ofOrderSaid(finding, line, order);
    }
    // A person's word lifts an earlier doubt, and the line isn't tried as an own movement any
    // more.
    const own = said ? { ...finding, isDoubtful: false, ...ofTruckSaid(said) } : ownMovement(finding);
    if (!line || own.status !== 'unmatched_bank') return own;
    // It was said that it isn't what it seems to be, and nothing else.
    const isDenied = said && !said.ref && !said.supplier;
    // Last words that may belong to the next lines raise a question only while nobody has said
    // what the line is.
    if (isDenied || (!said && mayTellOfNext(line, supplierOf, payerIn))) return withoutParty(own);
    return line.debit > 0 ? paidOut(own, line, said) : paidIn(own, line, said);
  };
}

/** "Ni ya T 103 DQC", of money for a supplier, tells whose cost it pays. */
function ofTruckSaid({ supplier, ref = '' }: BankReconLineFix) {
  // Without a supplier, or without a plate in the reference, the empty object leaves the finding's
  // `about` as it was.
  return supplier && plateNamedIn('', ref) ? { about: ref } : {};
}

/** Finds the invoices that a deposit pays. */
async function readInvoices({ token, draft, parties: { payerIn } }: KnownStatement, lacking: Lines) {
  // Each load depends on the one before: without a line that may pay an invoice no invoices are
  // fetched, and without invoices neither payments nor routes. A failed load doesn't stop the
  // statement; the reader just gets less to go by.
  const mayPay = lacking.flatMap((line) => asSaid(line, draft)).some((line) => mayPayInvoice(line, payerIn));
  const invoices = mayPay ? await loadUnpaidInvoices(token).catch(() => []) : [];
  // Null stands for payments that weren't read, which an empty list would hide.
  const payments = invoices.length > 0 ? await loadInvoicePayments(token).catch(() => null) : null;
  const namesTrip = invoices.length > 0 && lacking.some(({ narration }) => tripIn(narration) !== '');
  const routes = namesTrip ? await loadAllRoutes(token).catch(() => []) : [];
  return invoiceReader(invoices, draft, payerIn, payments, routes);
}

/** Finds what is owed to the suppliers whom payments name. */
async function readBilledCosts({ token, draft, parties }: KnownStatement, lacking: Lines) {
  // A supplier named by the user counts as much as one found in the narration.
  const isOfSupplier = (line: BankReconLine) =>
    line.debit > 0 && (draft.said[line.id]?.supplier !== undefined || parties.supplierOf(line).length > 0);
  const mayPayCosts = draft.currency === 'TZS' && lacking.some(isOfSupplier);
  return billedCostReader(mayPayCosts ? await loadBilledCosts(token, lacking) : null, tradeReader(parties.suppliers));
}

/** Whether a line tells only who got the money, one of the staff or a stranger among them, and not what for. */
async function readPeople({ token, draft }: KnownStatement, lacking: Lines): Promise<(narration: string) => boolean> {
  const staff = lacking.some(({ debit }) => debit > 0) ? await loadStaff(token).catch(() => []) : [];
  const names = staff.map(({ name }) => name);
  const drivers = names.length > 0 ? await readTruckList(token).catch(() => []) : [];
  // Compares all outgoing payments of the upload, matched ones too, since a stranger is told by
  // the lines around him, as in a run of salaries. Drivers are given as known names; without staff
  // names they aren't loaded.
  const isStranger = strangerReader(
    draft.uploadedLines.flatMap(({ debit, narration }) => (debit > 0 ? narration : [])),
    [...names, ...drivers.flatMap(({ driver_name }) => fieldText(driver_name) || [])],
  );
  const isOnlyPerson = onlyPersonReader(names);
  return (narration) => isOnlyPerson(narration) || isStranger(narration);
}
