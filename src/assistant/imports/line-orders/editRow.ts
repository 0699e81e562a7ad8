/*
 * Applies one typed correction to an expense import and returns the new import along with the
 * sentence to answer with. A reply about a line is tried as a cost type first, then as a payer,
 * and last as new figures, a day or a truck; null says that it was read as none of these. The
 * session that comes in is not altered: a change is made on copies, and a refusal hands back the
 * same object with an explanation. After a change of type, truck, day or figures the lines are
 * compared with the books anew, since what counted as a duplicate before may no longer be one.
 */
import { withFarAmountAsked, withPaperKept } from '@/assistant/imports/amounts/amountOnPaper';
import { askIfSoLittle, editExchanged, withLastRate } from '@/assistant/imports/amounts/exchangedLines';
import { isInDoubt, readList, refreshBooks } from '@/assistant/imports/books/books';
import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { requestKey } from '@/assistant/imports/books/requestKey';
import { expenseTypeName, findExpenseType, typeKey } from '@/assistant/imports/cost-kinds/expenseTypes';
import { nameSaid } from '@/assistant/imports/cost-kinds/monthlyLines';
import { companyIn, saysStore } from '@/assistant/imports/cost-kinds/storeGoods';
import { sumOfLine, tellTypes } from '@/assistant/imports/importTexts';
import { changeRow, type ExpenseImportRow, type ExpenseImportSession } from '@/assistant/imports/importTypes';
import { readPayerCommand, readTypeCommand } from '@/assistant/imports/importWords';
import { fundsBeside } from '@/assistant/imports/payers/fundsSaid';
import {
  FUNDS,
  OTHER_FUNDS,
  payerNamed,
  payerPlacesIn,
  payersOf,
  withPartOfPaper,
} from '@/assistant/imports/payers/linePayer';
import { paymentKnown } from '@/assistant/imports/payers/paymentKnown';
import { supplierNamed } from '@/assistant/imports/suppliers/namedSuppliers';
import { plateOfLine, resolveRouteByTruckAndDate } from '@/assistant/imports/trucks/routeResolution';
import { paidSomehow } from '@/assistant/imports/whole-file/saidOfBill';
import { loadBanks } from '@/assistant/lists/moneyLists';
import { accountNames, isPayoutWallet } from '@/assistant/money/names/accounts';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { fieldText } from '@/core/json/jsonRecord';
import { isSheetFile } from '@/records/documents/pickedFile';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate, truckPlatesMatch } from '@/records/trucks/plates';
import { readRowEdit, saysAnother } from './readRowEdit';

type Open = ExpenseImportSession;

const BOOKED_ALREADY = 'Mstari huu umerekodiwa tayari: ubadilishe kwenye Expenses.';
/**
 * The line may be in the books without anyone knowing it here, so the user is told to send it once
 * more unchanged and to correct it afterwards.
 */
const IN_DOUBT =
  'Mstari huu umetumwa na jibu la server halikufika: huenda umerekodiwa. Utume tena kwanza kama ulivyo — utarekodiwa ' +
  'mara moja tu — kisha urekebishe.';

/** What was done with a line, and the import with it. */
export interface Change {
  /**
   * May be empty: for a wallet, or for funds of another that are not named yet, changePayer
   * reports nothing and only the session carries the change.
   */
  readonly said: string;
  /**
   * The very object that was handed in, where nothing was changed.
   */
  readonly session: Open;
}

/** Of a file that names several, only lines without a known supplier get the one that is typed. */
export async function changeSupplier(open: Open, name: string, token: string, line?: number): Promise<Change> {
  const { supplierId, supplierLabel } = supplierNamed(await readList(token, '/suppliers'), name);
  if (!supplierId) {
    const ofNobody = open.asksPayer ? ' Kama hayumo, sema "ni deni".' : '';
    const said = `Sikupata supplier "${name}" kwenye mfumo. Jaribu jina lingine — mfano QIM, AFROIL, PUMA.${ofNobody}`;
    return { said, session: open };
  }
  // Without a line the index is -1, which finds no row. Doubt is refused aloud only for a line
  // that was named; in an order for the whole file such lines are passed over by isMeant.
  const named = open.rows[line ?? -1];
  if (named && isInDoubt(named)) return { said: IN_DOUBT, session: open };
  const known = new Set(open.rows.map((row) => row.supplierId).filter(Boolean));
  // Suppliers A, A and none are mixed, and so are A and B: only the gaps are filled then. With A
  // on every line nothing is mixed, and the new name replaces it everywhere.
  const isMixed = known.size > 1 || (known.size === 1 && open.rows.some((row) => !row.supplierId));
  // Where it was asked who is owed for some lines, it is said of these.
  const isOfAny = (row: ExpenseImportRow) =>
    open.asksPayer ? paymentKnown(row) === null : !(isMixed && row.supplierId);
  // Positions count from 0. A line that is named gets the supplier even if it had another one.
  const isMeant = (row: ExpenseImportRow, at: number) =>
    !row.isBooked && !isInDoubt(row) && (line === undefined ? isOfAny(row) : at === line);
  const count = open.rows.filter(isMeant).length;
  if (count === 0) {
    return { said: `Kila mstari una supplier wake. Kubadilisha mmoja: "mstari 3 supplier ${name}".`, session: open };
  }
  const rows = open.rows.map((row, at) =>
    isMeant(row, at)
      ? {
          ...row,
          supplierId,
          supplierLabel,
          file: { ...row.file, supplierName: supplierLabel ?? '' },
          // It answers whose funds have paid.
          ...(row.paidBy?.isOfOther && { paidBy: FUNDS }),
        }
      : row,
  );
  const lines = count === open.rows.length ? 'mistari yote' : `mistari ${count}`;
  // The import as a whole takes the supplier if the order was for an unmixed file, or if all lines
  // have the same one afterwards: A, A and none, completed with A, ends up here too.
  const isOfAll = (line === undefined && !isMixed) || rows.every((row) => row.supplierId === supplierId);
  const session = { ...open, ...(isOfAll && { supplierId, supplierLabel }), rows };
  // Looked up only once the supplier holds for the whole import; otherwise the funds known so far
  // stay.
  const funds = isOfAll ? await fundsBeside(token, session) : open.funds;
  return { said: `Supplier imewekwa: ${supplierLabel} (${lines}).`, session: { ...session, funds } };
}

/**
 * Each name once and no empty ones; changeType compares a reply with these before it looks among
 * the expense types.
 */
const namesOfMonths = ({ systemExpenses }: Open) =>
  [...new Set(systemExpenses.flatMap(({ isMonthly, typeName }) => (isMonthly ? typeName : [])))].filter(Boolean);

/** Whichever truck stood above it, it is none of its costs. */
function toOffice(open: Open, position: number): Change {
  // What is taken out by name here is missing from the copy. A truck or trip field that is not
  // listed would stay on a line that belongs to the office.
  const changed = changeRow(open, position, ({ truckLabel, truckId, routeId, routeCandidates, monthly, ...old }) => ({
    ...old,
    isOfOffice: true,
    file: { ...old.file, truckHint: '' },
  }));
  return { said: 'Ni ya ofisi.', session: analyseRows(changed) };
}

function toStore(open: Open, position: number, said: string): Change {
  const named = companyIn(said, open.companies);
  // A company in the words goes first, then the one to which the file is made out. Failing both,
  // the result without an id is kept.
  const ofStore = named.id ? named : (open.madeOutTo ?? named);
  // Whoever has ordered one of them has ordered those of which it is asked, too.
  const rows = open.rows.map((row, at) =>
    at === position || row.ofStore?.id === '' ? { ...row, ofStore, isOfOffice: false } : row,
  );
  return { said: 'Ni ya store.', session: analyseRows({ ...open, rows }) };
}

/** The type that a reply names for a line, and for all others of which the file says the same. */
async function changeType(open: Open, position: number, text: string, token: string): Promise<Change | null> {
  const row = open.rows[position];
  // Still without a type. Only then does the answer spread to other lines, see isMeant below.
  const isAwaited = row !== undefined && row.expenseTypeId === undefined;
  // Null for a booked line, one in doubt or "another" cost is no refusal yet: editRow goes on with
  // the same words and gives its own answer.
  const isOpen = row && !row.isBooked && !isInDoubt(row) && !saysAnother(text);
  const named = isOpen ? readTypeCommand(text, isAwaited) : null;
  if (!row || !named) return null;
  // Office and store are decided before the expense types are read, as they set other fields than
  // a type does.
  if (named === 'ofisi') return toOffice(open, position);
  if (saysStore(named)) return toStore(open, position, named);
  // A monthly cost may be renamed to its own name or to one from the books. That changes the label
  // and the monthly name, while the expense type id stays.
  const ofMonth = row.monthly && nameSaid(named, [row.monthly.name, ...namesOfMonths(open)]);
  if (row.monthly && ofMonth) {
    const renamed = { ...row, expenseTypeLabel: ofMonth, monthly: { ...row.monthly, name: ofMonth } };
    return { said: `Ni ${ofMonth}.`, session: analyseRows(changeRow(open, position, () => renamed)) };
  }
  const types = await readList(token, '/expense-types');
  const type = findExpenseType(types, [named]);
  if (!type) {
    const said = `Sikupata aina "${named}". ${tellTypes(types.map(expenseTypeName))}`;
    return { said, session: open };
  }
  // If two lines without a type both say "Maegesho" in the file, naming the type of one sets both.
  // A line that has a type already is changed only when it is the one spoken of.
  const isMeant = (each: ExpenseImportRow, at: number) =>
    at === position ||
    (isAwaited && !each.expenseTypeId && typeKey(each.file.expenseTypeName) === typeKey(row.file.expenseTypeName));
  const [expenseTypeId, expenseTypeLabel] = [fieldText(type.id), expenseTypeName(type)];
  /** "Road toll", of what is parking, says nothing any more. */
  const described = ({ file }: ExpenseImportRow) => {
    const { description, expenseTypeName: written } = file;
    const [kind, now] = [description, expenseTypeLabel].map(costKindIn);
    // The description has to be a mere repetition of the type written in the file, and of another
    // kind than the new type. "Road toll" then becomes "Parking"; a text of three words or more is
    // kept, as it may say more than the type.
    const isOldType = kind !== null && kind !== now && typeKey(description) === typeKey(written);
    return isOldType && description.split(' ').length < 3 ? { ...file, description: expenseTypeLabel } : file;
  };
  const rows = open.rows.map((each, at) =>
    isMeant(each, at) ? { ...each, expenseTypeId, expenseTypeLabel, file: described(each) } : each,
  );
  // One less, because isMeant counts the line itself as well.
  const others = open.rows.filter(isMeant).length - 1;
  const beside = others > 0 ? ` (na mistari mingine ${others} ya "${row.file.expenseTypeName}")` : '';
  return { said: `Aina imewekwa: ${expenseTypeLabel}${beside}.`, session: analyseRows({ ...open, rows }) };
}

/** Not the same as what equals it, in the file or in the books. */
function asAnother({ rows }: Open, { isPayment: _, ...row }: ExpenseImportRow): ExpenseImportRow {
  // Nothing else in the file equals it, so the mark alone is enough. In both cases the line stops
  // being a payment.
  if (row.sameAs === undefined) return { ...row, isNew: true };
  const key = requestKey(row);
  const twins = rows.filter(({ file, ...each }) => requestKey({ ...each, file: { ...file, twin: undefined } }) === key);
  // A line without a number counts as the first. The second of two equal lines becomes twin 2, and
  // if one with twin 2 exists already, the next is 3, so that its request key differs from theirs.
  const twin = 1 + Math.max(...twins.map(({ file }) => file.twin ?? 1));
  return { ...row, file: { ...row.file, twin } };
}

/** Of what the books have as owed, whatever was said of it before. */
function asPayment({ isNew: _, ...row }: ExpenseImportRow): ExpenseImportRow {
  // The mark for a new cost goes, since a line cannot be both a cost of its own and the payment of
  // one in the books.
  return { ...row, isPayment: true };
}

/** "Mstari 2 imelipwa": from where, its user is asked, unless that is known. */
const withPaid = (open: Open, position: number) =>
  changeRow(open, position, (row) =>
    row.paidBy && !row.paidBy.isOwed ? row : { ...row, paidBy: undefined, file: { ...row.file, isPaid: true } },
  );

/** "Malipo petty cash Tunduma": what paid a line. */
async function changePayer(open: Open, position: number, text: string, token: string): Promise<Change | null> {
  const name = readPayerCommand(text);
  const row = open.rows[position];
  // "Imelipwa" without a payer: withPaid notes the payment but leaves the payer open, unless one
  // is known that is not a debt.
  if (row && !row.isBooked && !name && paidSomehow(text)?.isSaid)
    return { said: 'Imelipwa.', session: withPaid(open, position) };
  if (!name || !row) return null;
  if (row.isBooked) return { said: BOOKED_ALREADY, session: open };
  if (name === OTHER_FUNDS) {
    // Funds of another whose owner is still unknown. When a supplier is given later,
    // changeSupplier replaces this mark with plain FUNDS.
    const asked = changeRow(open, position, (old) => ({ ...old, paidBy: { ...FUNDS, isOfOther: true } }));
    return { said: '', session: asked };
  }
  const accounts = await loadBanks(token);
  const payers = open.payers ?? payersOf(accounts);
  // The name as a whole is tried first, then the first payer that is found somewhere within it.
  const payer = payerNamed(payers, name) ?? payerPlacesIn(name, payers)[0]?.payer;
  const paidBy = payer && withPartOfPaper(payer, row.file, text);
  const said = paidBy
    ? paidBy.isOwed
      ? 'Haijalipwa, itabaki deni.'
      : `Imelipwa kutoka ${paidBy.label}.`
    : `"${name}" ni akaunti gani? Zipo: ${accountNames(accounts, name, 'TZS').join(', ')}.`;
  // Tried only after the known payers, so an account that matches the name wins over a wallet.
  const isWallet = !paidBy && isPayoutWallet(name);
  const paid = (old: ExpenseImportRow): ExpenseImportRow =>
    // Whatever seemed to have paid, it was the wallet.
    isWallet ? { ...old, paidBy: undefined, file: { ...old.file, paidFrom: name, isPaid: true } } : { ...old, paidBy };
  // A name that is neither payer nor wallet leaves the import as it was, and the answer lists the
  // accounts there are.
  return { said: isWallet ? '' : said, session: paidBy || isWallet ? changeRow(open, position, paid) : open };
}

/**
 * A truck that is named in the talk is known as one of the file is: off its trips, a repair is a cost of its own. "T 103" is
 * none of the two that begin so.
 */
export async function idOfTruck(plate: string, token: string): Promise<string | undefined> {
  // If the list cannot be read, the truck has no id, but the correction itself still goes through.
  const trucks = await readList(token, '/trucks').catch(() => []);
  const [truck, another] = trucks.filter(({ registration_number: own }) => truckPlatesMatch(own, plate));
  // Two matches give no id at all, as taking the first could book the cost on the wrong truck.
  return another ? undefined : fieldText(truck?.id) || undefined;
}

/**
 * Only these four decide whether a line counts as changed. A property of the file that is
 * undefined equals one that is absent, because JSON leaves both out.
 */
const shows = ({ file, isSkipped, isNew, isPayment }: ExpenseImportRow) =>
  JSON.stringify([file, isSkipped, isNew, isPayment]);

/** A line with corrected values; on a new day it has another trip, and may be in the books. */
export async function editRow(open: Open, position: number, text: string, token: string): Promise<Change | null> {
  // The payer is tried only if the words named no type, so one reply never does both.
  const typed = (await changeType(open, position, text, token)) ?? (await changePayer(open, position, text, token));
  if (typed) return typed;
  const edit = readRowEdit(text);
  const row = open.rows[position];
  // "Tarehe 30 ni ya T 742 DZG" is said of its truck.
  const isOfOther = edit?.truck === undefined && edit?.description === undefined && platesIn(text).length > 0;
  if (!edit || !row || isOfOther) return null;
  // Both refusals come before anything is touched or counted.
  if (row.isBooked) return { said: BOOKED_ALREADY, session: open };
  if (isInDoubt(row)) return { said: IN_DOUBT, session: open };
  const question = askIfSoLittle(row, edit);
  if (question) return { said: question, session: open };
  const isBack = row.isSkipped && edit.isWanted;
  // The line is counted as skipped until now: with two skipped lines, one that is wanted again
  // leaves 1.
  const counted = isBack ? { ...open, skipped: open.skipped - 1 } : open;
  const isAmountSaid = edit.total !== undefined || edit.unitPrice !== undefined;
  const withFigures = (old: ExpenseImportRow) => {
    const now = withPaperKept(old, editExchanged(old, edit));
    // A sheet is never misread: its summary says both amounts.
    return isAmountSaid && !isSheetFile({ uri: open.fileName }) ? withFarAmountAsked(now) : now;
  };
  // "Another" goes before "payment", and either of them before figures: amounts in the same reply
  // are not applied then.
  const changed = changeRow(counted, position, (old) =>
    edit.isAnother ? asAnother(open, old) : edit.isPayment ? asPayment(old) : withFigures(old),
  );
  // The books are read again only for a day they were not read for, or for another truck.
  const isKnown = !edit.truck && (edit.expenseDate === undefined || open.days.includes(edit.expenseDate));
  const known = isKnown ? changed : await refreshBooks(changed, token);
  // Without a new truck nothing is spread and the old id stays. With one, even an unknown id is
  // written, so that the line does not keep the id of the truck before.
  const ofTruck = edit.truck ? { truckId: await idOfTruck(edit.truck, token) } : {};
  // Comes after the books were refreshed, because the trip is looked for in their catalogue of
  // routes.
  const resolved =
    edit.expenseDate || edit.truck
      ? changeRow(known, position, (old) => resolveRouteByTruckAndDate({ ...old, ...ofTruck }, known.routesCatalog))
      : known;
  // Compared last, when day, truck and trip are settled. A confirmation that was being waited for
  // is dropped, since it was asked for other values.
  const session = { ...(await withLastRate(analyseRows(resolved), token)), awaitingConfirm: false };
  const now = session.rows[position] ?? row;
  const route = now.routeDetail ? `\nRoute: ${now.routeDetail}` : '';
  const day = edit.expenseDate ? `\n\nTarehe mpya: ${now.file.expenseDate}${route}` : '';
  const truck = edit.truck ? `${formatSystemTruckPlate(plateOfLine(now.file))} · ` : '';
  // Compared with the line as it was at the start, so a correction to the same value is answered
  // as no change, and without the new day.
  const isSame = shows(now) === shows(row);
  const done = isSame ? 'Ndivyo ulivyo, haujabadilika:' : 'Nimebadilisha thamani kwenye mstari huu:';
  return { said: `${done}\n${truck}${sumOfLine(now)}${isSame ? '' : day}`, session };
}
