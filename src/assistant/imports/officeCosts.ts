import { isJsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { wrapped } from '@/core/text/wrapped';
import { costKindIn } from '@/records/expenses/costKind';

import { isOrdinaryWord } from '../reading/ordinaryWords';
import type { EndedDraft } from '../turn/turn';
import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isOfAccount,
  isRowAlreadyPosted,
  lineAt,
} from './importTypes';
import { payerPlacesIn } from './linePayer';
import { plateOfLine } from './routeResolution';

/** What was owed before is no new cost. */
const DEBT = /\b(?:deni|salio|balance|debt|arrears)\b/i;

const LENT = /\b\p{L}*kopesh\p{L}*|\b(?:loan|lent|mkopo)\b/iu;
/** Whoever works on trucks, too; an agent who only hands out cash ("kutoa kwa wakala") is none of them. */
const OF_WORKERS =
  /(?<!\p{L})(?:ma|vi|wa|m)?(?:fundi|dereva|drivers?|mechanics?|turnboy|u?tingo|kibarua|barua|(?<!toa kwa )wakala|wash|kuosha)(?!\p{L})/iu;
const OF_OFFICE = /(?<!\p{L})(?:ofisi(?:ni)?|office)(?!\p{L})/iu;

/** No truck's costs are called so, and no debts. */
const mayBeOfOffice = ({ description }: ExpenseImportRow['file']) =>
  costKindIn(description) === null && ![LENT, DEBT, OF_WORKERS].some((other) => other.test(description));

/** On the road, a truck or its driver gets them. */
const FINES = /(?<!\p{L})(?:faini|fines?|penalt(?:y|ies)|amendes?|poli(?:ce|si))(?!\p{L})/iu;

/** "Chai na sukari", "vocha": what no truck needs. */
function isBoughtForOffice(file: ExpenseImportRow['file']): boolean {
  if (FINES.test(file.description) && !OF_OFFICE.test(file.description)) return false;
  const words = file.description.split(/[^\p{L}]+/u);
  return (OF_OFFICE.test(file.description) || words.some(isOrdinaryWord)) && mayBeOfOffice(file);
}

/** It leaves the account that has paid it, as a withdrawal: the books keep no other costs of the office. */
export function isOfficeCost({ file, paidBy, supplierId, dollars, isOfOffice, ...row }: ExpenseImportRow): boolean {
  const isInItsMoney = Boolean(paidBy?.isInDollars) === Boolean(dollars);
  const isPaid = isOfAccount(paidBy) && isInItsMoney && !paidBy.part && !file.currency;
  const mayBeOfTruck = plateOfLine(file) || row.likelyTruck || row.possibleTrucks || row.monthly || row.order;
  const isClear = (isOfOffice || !supplierId) && !file.doubt && file.total > 0;
  return isPaid && isClear && !mayBeOfTruck && (isOfOffice ?? isBoughtForOffice(file));
}

/** "Ni ya ofisi", "iweke ofisi" */
const SAYS_OFFICE =
  /(?<!\p{L})(?:(?:[yzlw]a|for|of)\s+(?:the\s+)?|(?:(?:i|zi)?wek[ae]|ni|iwe|put|to|is|are|was|were)\s+(?:(?:kwenye|ya|it|to|in|under|the|an?)\s+)*(?:matumizi ya\s+)?)(?:ofisi(?:ni)?|office)(?!\p{L})/iu;
export const saysOffice = (words: string) => SAYS_OFFICE.test(words) && !/\d/.test(words) && !DENIES.test(words);
const DENIES = /(?<!\p{L})(?:si|sio|siyo|not)(?!\p{L})/iu;
/** As corrections say it */
export const OF_OFFICE_ORDER = 'aina ofisi';

/** Of no truck, as far as the file tells: the office's, or one whose truck has to be named. */
function isOfNoTruck(row: ExpenseImportRow): boolean {
  const isOpen = row.status === 'missing_route' && !row.isSkipped && !isRowAlreadyPosted(row);
  const isDebt = DEBT.test(row.file.description);
  const mayBeOfTruck = plateOfLine(row.file) || row.likelyTruck || row.possibleTrucks;
  return isOpen && !mayBeOfTruck && !row.file.currency && !isDebt;
}

const OF_ALL = new RegExp(
  wrapped`
    ^(?:(?:zote|yote|hizi|hizo|haya|hayo|(?:zi|nyi|me)ngine(?:zo|yo)?|zilizobaki|all|these|those|they|the|rest|others?|
      ni|are|is|matumizi|gharama|expenses?|costs?)\s+)*
    (?:[yz]a|of|for)\s+(?:the\s+)?(?:ofisi(?:ni)?|office)$
  `,
  'i',
);

/** "Hizo hazina gari, ni za ofisi", "sio ya gari yoyote" */
export const HAVE_NO_TRUCK =
  /[\s,]*(?<!\p{L})(?:ha(?:zi|i)(?:na|husu)|siy?o? (?:za|ya)|(?:they |it )?ha(?:ve|s) no|no|not for(?: any)?)\s+(?:ma)?(?:gari|lori|trucks?)(?:\s+(?:[yl]o\s?[yl]ote|lolote))?(?!\p{L})[\s,]*/iu;

/** "Zingine ni za ofisi": all that names no truck and may be the office's. */
export function officeSaid(words: string, { rows }: ExpenseImportSession): readonly string[] {
  if (!OF_ALL.test(words.replace(HAVE_NO_TRUCK, ' ').trim())) return [];
  const isMeant = (row: ExpenseImportRow) => isOfNoTruck(row) && mayBeOfOffice(row.file);
  return rows.flatMap((row, at) => (isMeant(row) ? `mstari ${lineAt(rows, at)} ${OF_OFFICE_ORDER}` : []));
}

/** The same beside the account that has paid: "petty cash Dar, ya ofisi". */
export function withOfficeSaid(
  rows: readonly ExpenseImportRow[],
  said: string,
  payers: ExpenseImportSession['payers'] = [],
): readonly ExpenseImportRow[] {
  const besides = payerPlacesIn(said, payers).reduceRight(
    (left, { from, to }) => `${left.slice(0, from)}${left.slice(to)}`,
    said,
  );
  if (!besides.split(/[,;.]/).some((clause) => OF_ALL.test(clause.trim()))) return rows;
  return rows.map((row) => (!plateOfLine(row.file) && mayBeOfOffice(row.file) ? { ...row, isOfOffice: true } : row));
}

/** What takes such a cost out of the account that has paid it, else of petty cash. */
function withdrawal({ file, paidBy, dollars }: ExpenseImportRow): string {
  const account = isOfAccount(paidBy) ? paidBy.label : 'petty cash';
  const amount = paidBy?.isInDollars && dollars ? `usd ${dollars.total}` : file.total;
  return `toa ${amount} ${account} tarehe ${file.expenseDate} maelezo ${file.description}`;
}

/** Only after what the file itself books. */
export function officeChip({ rows, awaitingBulkConfirm, isStatement }: ExpenseImportSession): readonly string[] {
  const hasReady = awaitingBulkConfirm || rows.some(({ status }) => status === 'not_posted');
  // What a supplier bills is owed to them, or paid from their funds.
  const first = hasReady || isStatement ? undefined : rows.find(isOfNoTruck);
  return first ? [withdrawal(first)] : [];
}

const ofOfficeText = (row: ExpenseImportRow, line: number) =>
  isOfAccount(row.paidBy)
    ? `• Ya ofisi? Sema "mstari ${line} ni ya ofisi".`
    : `• Ya ofisi? Itoe petty cash, moja moja: "${withdrawal(row)}".`;

/** What can be done with costs of which nobody knows whose they are. */
export function officeText({ rows, isStatement }: ExpenseImportSession): readonly string[] {
  const costs = rows.filter(isOfNoTruck);
  const [first] = costs;
  if (!first) return [];
  const sum = formatMoneyWhole(costs.reduce((all, { file }) => all + file.total, 0));
  return [
    '',
    `Mistari ${costs.length} (${sum}) haina lori, na haijulikani ni ya nani.`,
    `• Ya lori? Sema "mstari ${lineAt(rows, rows.indexOf(first))} lori T 123 ABC".`,
    ...(isStatement ? [] : [ofOfficeText(first, lineAt(rows, rows.indexOf(first)))]),
  ];
}

/** A cost that was taken out of petty cash just now is done with, and so is a receipt that was booked as something else. */
export function withoutPaid(
  open: ExpenseImportSession,
  { slot, draft, outcome }: EndedDraft,
): ExpenseImportSession | null {
  if (outcome !== 'booked' || !isJsonRecord(draft)) return open;
  const [only, another] = open.rows;
  if (only && !another && isOfNoTruck(only) && only.file.total === draft.amount) return null;
  const paid = isJsonRecord(draft.expense) ? draft.expense.id : undefined;
  if (paid !== undefined && open.rows.some((row) => row.matchedExpenseId === paid)) {
    const rows = open.rows.map((row) => (row.matchedExpenseId === paid ? { ...row, systemUnpaid: undefined } : row));
    return another ? { ...open, rows } : null;
  }
  if (slot !== 'cashWithdrawDraft') return open;
  const at = open.rows.findIndex(
    (row) => isOfNoTruck(row) && row.file.total === draft.amount && row.file.description === draft.notes,
  );
  if (at < 0) return open;
  const rows = open.rows.map((row, place) => (place === at ? { ...row, isSkipped: true as const } : row));
  return { ...open, rows, skipped: open.skipped + 1 };
}
