import { groupThousands } from '@/core/money/moneyText';
import { currencyOfTable, withOwnCurrencies } from '@/records/documents/amounts/headCurrency';
import { endInBalance } from '@/records/documents/columns/runningBalance';
import { sentencesIn, withoutSender } from '@/records/documents/cost-texts/writtenLines';
import { extractLitersFromText, isFuelLabel } from '@/records/documents/fuelWords';
import { gridOfText } from '@/records/documents/sheets/printedColumns';
import { cellAmount, currencyIn, normalizeHeader } from '@/records/documents/sheets/sheetCells';
import { DAY_AMONG_WORDS, DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { provenCostsInText } from '@/records/documents/sums/provenCosts';
import { invoiceNumbersIn } from '@/records/invoices/numbers/invoiceReferences';
import type { IsOwnNumber } from '@/records/invoices/numbers/ownNumber';
import { amountsIn, plainAmounts } from './customerStatementAmounts';
import { columnsNamed } from './customerStatementColumns';
import { findHeadings, SAYS_INVOICE } from './customerStatementHeadings';
import {
  CREDIT_NOTE,
  type CreditNote,
  type CustomerStatementLine,
  daysOf,
  NO_INVOICE,
  NO_INVOICE_NUMBER,
  PAYMENTS,
  TOTAL,
  totalOfStatement,
  type UnnumberedTrip,
  uniqueStatementLines,
  uniqueTrips,
} from './customerStatementLines';
import { isClaim } from './customerStatementRows';
import { parseCustomerInvoiceStatementSheet } from './customerStatementSheet';
import { ledgerSides } from './customerStatementSides';
import { withHeadingsOfCells } from './headingsOfCells';
import { type LedgerPayment, paymentsAlone, withLedgerPayments, withPaid } from './paidOnStatement';
import { printedPlaces } from './printedPlaces';

/** "(1,200)", "- 1,200", "-180.00", "180.00-" */
const CREDIT =
  /(?<!\S)(?:\((?:[a-z]{3}\s?)?\d[\d.,]*\)|-\s?\d{1,3}(?:[.,]\d{3})+|-(?:[a-z]{3}\s?)?\d+(?:\.\d\d)?(?!\S)|\d[\d,]*\.\d\d-(?!\S))/i;
/** "150.00 -150.00": what is left of it has a minus. */
const TAKEN_OFF = /(?<!\S)(\d[\d,]*\.\d\d)\s+-\s?\1(?!\S)/;
const PLATE = /\b[a-z] ?\d{2,4} ?(?!tzs|tsh|usd)[a-z]{2,4}\b/i;
const truckIn = (line: string) => PLATE.exec(line)?.[0].replace(/\s+/g, ' ');
const COMPANY = /[a-z][a-z .'-]{8,60}?(?:\b(?:limited|ltd|llc|company)\b|\bco\.(?=[a-z\d]))/i;

/** "HC 0295   26.09.2026": where each line begins so, the blank stands for a hyphen. */
function withWholeNumbers(lines: readonly string[]): readonly string[] {
  const begins = /^(\s*[A-Z]{2,3}) (\d{2,6})(?=\s)/;
  return lines.filter((line) => begins.test(line)).length > 1
    ? lines.map((line) => line.replace(begins, '$1-$2'))
    : lines;
}

/** "6 800,00", as the French write it */
const FRENCH_AMOUNT = /(?<=\s)\d{1,3}(?: \d{3})*,\d{2}(?=\s|$)/g;
/** In the customer's own books, what it owes may have a minus behind it, and what it has paid has none. */
const OWED = /(?<=\s)(\d{1,3}(?:,\d{3})*\.\d{2})(-?)(?=\s|$)/g;
function withSignsTurned(lines: readonly string[]): readonly string[] {
  const signs = lines.flatMap((line) => [...line.matchAll(OWED)].map(([, , minus]) => minus));
  if (signs.filter(Boolean).length * 2 <= signs.length) return lines;
  return lines.map((line) => line.replace(OWED, (_, amount: string, minus: string) => (minus ? amount : `-${amount}`)));
}
const inEnglish = (amount: string) => `${amount.slice(0, -3).replaceAll(' ', ',')}.${amount.slice(-2)}`;

/** What is copied out of a spreadsheet has its cells apart, and amounts without groups. */
const PASTED_AMOUNT = /(?<=\t)\d{5,9}(?=\t|$)/g;

const MOST_TITLE_WORDS = 4;

const SAYS_TOTAL = /\b(?:totals?|jumla)\b/i;
const SAYS_PAID = /\b(?:paid|payments?|malipo|\w*lipwa)\b/i;

/** Also "0.00": nothing is left of it. */
const hasMoney = (line: string) =>
  plainAmounts(line).length > 0 || /(?<!\S)0\.00(?!\S)/.test(line) || /(?:\b(?:usd|tzs|tshs?)|\$)[\s.]*\d/i.test(line);

/** In a letter, each invoice may have a sentence of its own. */
function invoicesApart(line: string): readonly string[] {
  const sentences = sentencesIn(line);
  const ofInvoices = sentences.filter((each) => invoiceNumbersIn(each).length > 0 && hasMoney(each));
  return ofInvoices.length > 1 ? sentences : [line];
}

/** An invoice may be printed on two lines: its number above its truck and its amount. `begins` names the first of a paragraph. */
function withoutBreaks(lines: readonly string[], begins: (at: number) => boolean): readonly string[] {
  const joined: string[] = [];
  for (const [at, line] of lines.entries()) {
    const above = joined.at(-1) ?? '';
    const goesOn = invoiceNumbersIn(line).length === 0 && !TOTAL.test(line) && hasMoney(line);
    const isBegun =
      invoiceNumbersIn(above).length === 1 && !CREDIT.test(above) && !/\d[\d,.]*$/.test(above.replace(DAY_IN_LINE, ''));
    // "5. Invoice HC-0389 of 16 October, USD 3,700, for truck", in a letter, goes on up to its full stop.
    const isNext = begins(at) || /^\d{1,2}[.)]\s/.test(line) || TOTAL.test(line);
    const isSentence = /^\d{1,2}[.)]\s/.test(above) && !/\.$/.test(above) && !isNext;
    const isRest = isSentence && invoiceNumbersIn(above).length === 1 && invoiceNumbersIn(line).length === 0;
    if (isRest || (goesOn && isBegun && !hasMoney(above))) joined.push(`${joined.pop()} ${line}`);
    else joined.push(line);
  }
  return joined;
}

/** "11/12" is a day where most invoices have one, or the trips of a list without numbers. */
function daysOfLines(lines: readonly string[]): readonly (string | undefined)[] {
  const numbered = lines.filter((line) => invoiceNumbersIn(line).length > 0);
  const listed = numbered.length > 0 ? numbered : lines.filter((line) => PLATE.test(line));
  const areShort = listed.filter((line) => DAY_AMONG_WORDS.test(line)).length * 2 > listed.length;
  const dayIn = (line: string) => (line.match(DAY_IN_LINE) ? undefined : DAY_AMONG_WORDS.exec(line)?.[0]);
  return daysOf(areShort ? lines.map((line) => dayIn(line) ?? line) : lines);
}

/** "25/12/2026 T 315 DXS …", also behind its own number */
function beginsWithDay(line: string): boolean {
  const [day = line] = line.match(DAY_IN_LINE) ?? DAY_AMONG_WORDS.exec(line) ?? [];
  return /^\W*(?:\d{1,3}[.)]?\s+)?$/.test(line.slice(0, line.indexOf(day))) && day !== line;
}

/** "So USD 19,200 and TZS 3,900,000 in total": the one that the invoices come to, else the first below them. */
function withTotal(
  invoices: readonly CustomerStatementLine[],
  lines: readonly string[],
): readonly CustomerStatementLine[] {
  const last = Math.max(...invoices.map(({ rowIndex }) => rowIndex));
  const ways = lines.flatMap((line, at) => {
    const figures = SAYS_TOTAL.test(line) && invoiceNumbersIn(line).length === 0 ? plainAmounts(line) : [];
    const total = { totalBelow: [figures], totalAt: at + 1 };
    const held = invoices.map((each) => (each === invoices.at(-1) ? { ...each, ...total } : each));
    return figures.length > 0 ? { held, isBelow: at >= last && !SAYS_PAID.test(line) } : [];
  });
  const proven = ways.find(({ held }) => totalOfStatement(held)?.isProven);
  return (proven ?? ways.find(({ isBelow }) => isBelow))?.held ?? invoices;
}

/** A list without numbers knows its trips by their trucks: ours are found by truck, amount and day. */
const namedByTrucks = (trips: readonly UnnumberedTrip[]): readonly CustomerStatementLine[] =>
  trips.map(({ times: _, rowIndex = 0, truckHint = '', ...trip }) => ({
    ...trip,
    rowIndex,
    truckHint,
    invoiceNumber: `${truckHint} ${trip.date}`,
    isTheirs: true,
  }));

/** What a customer gave for its trips, and takes off: no trips themselves. */
const isOfFuel = (line: string) => extractLitersFromText(line) !== undefined || isFuelLabel(line);

/** The text of a PDF or a picture, or one that was pasted. */
export function parseCustomerInvoiceStatementText(
  text: string,
  isOwnNumber?: IsOwnNumber,
): readonly CustomerStatementLine[] {
  const printedLines = text.split(/\r?\n/).flatMap(invoicesApart);
  const filled = printedLines.flatMap((line, at) => (line.trim() ? at : []));
  const printedAlone = filled.map((at) => withoutSender(printedLines[at] ?? ''));
  const typed = withSignsTurned(withWholeNumbers(printedAlone.map((line) => line.replace(FRENCH_AMOUNT, inEnglish))));
  const isPasted = typed.some((line) => line.includes('\t'));
  const written = isPasted ? typed.map((line) => line.split('\t')) : gridOfText(typed);
  const hasOwn = isOwnNumber !== undefined && typed.some((line) => invoiceNumbersIn(line).some(isOwnNumber));
  const grid = written && hasOwn ? withHeadingsOfCells(written, isOwnNumber) : written;
  const { columns, firstRow } = findHeadings(grid ?? []);
  // Where each currency has a column, only the table tells in which one an amount stands.
  const isOfBoth = columns.has('usd') && columns.has('tzs');
  // In a ledger, the numbers stand among other words, and its sides tell what was billed and what was paid.
  const isLedger =
    hasOwn &&
    firstRow > 0 &&
    ledgerSides(grid?.[firstRow - 1] ?? [], grid?.slice(firstRow) ?? [], () => false) !== null;
  if (grid && (columns.has('invoice') || isOfBoth || isLedger || (isPasted && firstRow > 0 && columns.size > 1))) {
    return uniqueStatementLines(parseCustomerInvoiceStatementSheet(grid, isOwnNumber));
  }
  const lines = withoutBreaks(
    withOwnCurrencies(typed).map((line) => line.replace(PASTED_AMOUNT, groupThousands).trim()),
    (at) => (filled[at] ?? 0) - (filled[at - 1] ?? -1) > 1,
  );
  const hasBalance = endInBalance(lines.map(plainAmounts));
  const isOfInvoice = (line: string) => !PAYMENTS.test(line) && (PLATE.test(line) || invoiceNumbersIn(line).length > 0);
  const days = daysOfLines(lines);
  // Where the books know some of them by their days, "Paid HC-0213" is none.
  const billed = lines.map((line, at) =>
    invoiceNumbersIn(line).some((number) => isOwnNumber?.isBilled?.(number, days[at] ?? '')),
  );
  const isBilled = (at: number) => (billed.includes(true) ? billed[at] === true : isOfInvoice(lines[at] ?? ''));
  const balance = hasBalance ? provenCostsInText(lines, isBilled) : null;
  const first = lines.findIndex((line) => invoiceNumbersIn(line).length > 0);
  const printed = lines.map((line) => [line]);
  const ofAll = currencyOfTable(printed.slice(0, Math.max(0, first)), printed.slice(Math.max(0, first)));
  /** "TZS ACCOUNT", alone above lines of its own, counts before what stands above all. */
  let above = ofAll;
  const currencies = lines.map((line, at) => {
    const isTitle = at > first && !/\d/.test(line) && line.split(/\s+/).length <= MOST_TITLE_WORDS;
    above = (isTitle ? currencyIn(line) : null) ?? above;
    return above;
  });
  const movedAt = (at: number) => balance?.amountAt(at) ?? 0;
  const amountsAt = (at: number) =>
    amountsIn(lines[at] ?? '', hasBalance, currencies[at] ?? null, Math.abs(movedAt(at)));
  const areOwn = isOwnNumber !== undefined && lines.some((line) => invoiceNumbersIn(line).some(isOwnNumber));
  const head = lines.slice(0, Math.max(0, first));
  const isHeaded = head.some((line) => line.split(/\s+/).flatMap(columnsNamed).length > 1);
  const saysInvoice = head.some((line) => SAYS_INVOICE.test(normalizeHeader(line)));
  /** As in a workbook, what stands below "Reference" is ours only where it looks like it. */
  const isTheirs = (number: string) => isHeaded && !saysInvoice && isOwnNumber?.(number) === false;
  const places = printedPlaces(lines.map((line) => line.split(/\s+/)));
  const credits = lines.flatMap((line, index): readonly CreditNote[] => {
    const noted = CREDIT_NOTE.test(line) ? Math.max(0, -movedAt(index)) : 0;
    const isLess = CREDIT_NOTE.test(line) || isClaim(line);
    const less = isLess ? Math.abs(cellAmount(CREDIT.exec(line)?.[0])) : 0;
    const size = hasBalance ? noted : cellAmount(TAKEN_OFF.exec(line)?.[1]) || less;
    const [number = ''] = invoiceNumbersIn(line);
    return size > 0 ? [{ number, size, currency: currencyIn(line), date: days[index], truckHint: truckIn(line) }] : [];
  });
  const read = lines.flatMap((line, index): readonly CustomerStatementLine[] => {
    const amounts = amountsAt(index);
    const isCredit = CREDIT.test(line) && (amounts.amount ?? amounts.amountUsd) === undefined;
    const isTakenOff = !hasBalance && TAKEN_OFF.test(line);
    if (isCredit || isTakenOff || movedAt(index) < 0 || NO_INVOICE.test(line)) return [];
    // "HARBO GROUP (H01)" is our account with them.
    const isBare = amounts.amount === undefined && amounts.amountUsd === undefined;
    const isInvoice = (number: string) => !(isBare && areOwn) || isOwnNumber?.(number) === true;
    const numbers = invoiceNumbersIn(line).filter((number) => !NO_INVOICE_NUMBER.test(number) && isInvoice(number));
    const facts = {
      ...amounts,
      date: days[index],
      place: places[index],
      truckHint: truckIn(line),
      registrationNameHint: COMPANY.exec(line)?.[0].replace(/\s+/g, ' ').trim(),
      words: line,
      ...(numbers.length > 1 && { sharesAmount: true as const }),
    };
    return numbers.map((invoiceNumber) => ({
      rowIndex: index + 1,
      invoiceNumber,
      ...facts,
      ...(isTheirs(invoiceNumber) && { isTheirs: true as const }),
    }));
  });
  // "Not received", "non reçue": whatever stands in place of its number, a trip has its day, truck and amount.
  const hasNumbers = lines.some((line) => invoiceNumbersIn(line).length > 0);
  const unnumbered = lines.flatMap((words, index): readonly UnnumberedTrip[] => {
    const [date, truckHint, place] = [days[index], truckIn(words), places[index]];
    const { amount, amountUsd } = amountsAt(index);
    // In a mail, a trip may lack its day: then the currency tells that its figure is an amount.
    const isDated = date !== undefined || currencyIn(words) !== null;
    // Without a price, the day in front tells a line of the list from what is written about a truck; "-150.00" is no price.
    const lacksPrice = index > first && beginsWithDay(words) && !/\d\W*$/.test(words);
    const isPriced = (amount ?? amountUsd) !== undefined;
    // Without any number on the list, only a price tells that a line is about a trip.
    const isListed = areOwn ? isPriced || lacksPrice : !hasNumbers && isPriced && date !== undefined;
    const isTrip = isListed && isDated && truckHint && invoiceNumbersIn(words).length === 0;
    const isOther = [PAYMENTS, NO_INVOICE, CREDIT, SAYS_TOTAL].some((test) => test.test(words)) || movedAt(index) < 0;
    return isTrip && !isOther ? [{ rowIndex: index + 1, amount, amountUsd, date, truckHint, place, words }] : [];
  });
  const payments = lines.flatMap((line, index): readonly LedgerPayment[] => {
    const { amount, amountUsd } = amountsAt(index);
    const paid = amountUsd ?? amount;
    const isSettled = movedAt(index) < 0 && !CREDIT_NOTE.test(line);
    const isOfInvoice = read.some(({ rowIndex }) => rowIndex === index + 1);
    const isOne = (PAYMENTS.test(line) || isSettled) && paid !== undefined && !isOfInvoice;
    return isOne
      ? invoiceNumbersIn(line).map((number) => ({
          number,
          paid,
          rowIndex: index + 1,
          paidOn: days[index],
          paidInto: line,
          paidAs: line,
        }))
      : [];
  });
  if (isOwnNumber && !hasNumbers && !lines.some(isOfFuel)) return namedByTrucks(uniqueTrips(unnumbered));
  const invoices = uniqueStatementLines(withPaid(read, printed));
  const ofOthers = payments.filter(({ number }) => isOwnNumber?.(number));
  const [only, ...others] = [...withLedgerPayments(invoices, payments), ...paymentsAlone(invoices, ofOthers)];
  const beside = {
    ...(unnumbered.length > 0 && { unnumbered: uniqueTrips(unnumbered) }),
    ...(credits.length > 0 && { credits }),
  };
  return only ? withTotal([{ ...only, ...beside }, ...others], lines) : [];
}
