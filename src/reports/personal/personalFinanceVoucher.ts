/*
 * Turns a raw expense or revenue record into voucher content, and that content into a page, HTML
 * or a file name. `getPersonalFinanceVoucherModel` makes the decisions about fallbacks and names,
 * and the page only arranges its result. The HTML is built from the same page that the picture
 * card gets, so a change to the page shows in both. The file name reads the model for its names,
 * but takes the amount from the record as a number.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, firstPresentText, joinFilled } from '@/core/json/recordFields';
import { financePrimaryLooksInternal, personalExpenseDisplayName } from '@/records/expenses/personal/personalLabels';
import {
  readPersonalFinanceOwnerDisplayName,
  readTruckOwnerDisplayName,
} from '@/records/expenses/personal/personalOwner';
import {
  type PersonalFinanceRefLookups,
  resolvePersonalFinanceAccountLabel,
  resolvePersonalFinanceSupplierLabel,
} from '@/records/expenses/personal/personalRefs';
import { formatDisplayDateOnly } from '@/records/rowDates';
import { readOptionalAttachmentImageUri } from '@/reports/documents/attachedPicture';
import { buildVoucherHtml } from '@/reports/documents/voucherHtml';
import { buildVoucherLines, type VoucherPage } from '@/reports/documents/voucherPage';
import { formatPersonalAmount, readPersonalAmount } from './personalAmount';

export type PersonalFinanceKind = 'expense' | 'revenue';

/** The content of a voucher for a truck owner's personal expense or revenue. "—" means unknown. */
export interface PersonalFinanceVoucherModel {
  readonly kind: PersonalFinanceKind;
  /**
   * Falls back to the name of the kind, such as "Personal expense", so it isn't empty.
   */
  readonly entryTitle: string;
  readonly ownerName: string;
  /** Set only if the truck belongs to another owner. */
  readonly truckOwnerName: string | null;
  readonly supplierName: string;
  readonly accountName: string;
  readonly dateStr: string;
  /**
   * Formatted with its currency, or the raw `amount` text if no number can be read from the
   * record.
   */
  readonly amountStr: string;
  readonly narration: string | null;
  readonly status: string | null;
  readonly attachmentImageUri: string | null;
}

/**
 * What differs between the two kinds. The date fields are in order of preference, so the creation
 * date counts only if the entry has no date of its own. `name` is shown to users and also goes
 * into file names and share titles.
 */
const KINDS = {
  expense: {
    name: 'Personal expense',
    title: 'expense_name',
    date: fieldList('expense_date', 'date', 'created_at'),
  },
  revenue: {
    name: 'Personal revenue',
    title: 'revenue_name',
    date: fieldList('revenue_date', 'date', 'created_at'),
  },
} as const;
const NARRATION = fieldList('description', 'narration', 'notes');

/** `titleField` is the field that the list uses as title. */
export function getPersonalFinanceVoucherModel(
  record: JsonRecord,
  titleField: string,
  kind: PersonalFinanceKind,
  lookups?: PersonalFinanceRefLookups,
): PersonalFinanceVoucherModel {
  const { name, title, date } = KINDS[kind];
  const owner = readPersonalFinanceOwnerDisplayName(record, lookups);
  // Only an expense looks at the truck's owner, who then also stands in for a missing owner. With
  // just a truck owner "Ali", `ownerName` becomes "Ali" and `truckOwnerName` stays null, so the
  // voucher doesn't name him twice.
  const truckOwner = kind === 'expense' ? readTruckOwnerDisplayName(record) : '';
  const ownerName = owner || truckOwner;
  // The caller's title field comes first, so that the voucher has the same title as the list. A
  // title that looks internal, such as "payroll-cost:" with an id, is replaced below by a readable
  // name.
  const entryTitle = firstPresentText(record, fieldList(titleField, title, 'name', 'description'));
  return {
    kind,
    entryTitle: (financePrimaryLooksInternal(entryTitle) ? personalExpenseDisplayName(record) : entryTitle) || name,
    ownerName: ownerName || '—',
    truckOwnerName: truckOwner && truckOwner !== ownerName ? truckOwner : null,
    supplierName: resolvePersonalFinanceSupplierLabel(record, lookups) || '—',
    accountName: resolvePersonalFinanceAccountLabel(record, lookups) || '—',
    dateStr: formatDisplayDateOnly(firstFilledText(record, date)),
    amountStr: formatPersonalAmount(record) || fieldText(record.amount) || '—',
    narration: firstFilledText(record, NARRATION) || null,
    status: fieldText(record.status) || null,
    attachmentImageUri: readOptionalAttachmentImageUri(record),
  };
}

export function personalFinanceVoucherPage(model: PersonalFinanceVoucherModel): VoucherPage {
  return {
    documentType: KINDS[model.kind].name,
    title: model.entryTitle,
    amountLabel: 'Amount',
    amount: model.amountStr,
    lines: buildVoucherLines({
      Owner: model.ownerName,
      'Truck owner': model.truckOwnerName,
      Supplier: model.supplierName,
      Account: model.accountName,
      Date: model.dateStr,
      Narration: model.narration,
      Status: model.status,
    }),
    pictureUri: model.attachmentImageUri,
  };
}

export function buildPersonalFinanceVoucherHtml(
  record: JsonRecord,
  titleField: string,
  kind: PersonalFinanceKind,
  logoDataUri?: string | null,
  lookups?: PersonalFinanceRefLookups,
): string {
  const model = getPersonalFinanceVoucherModel(record, titleField, kind, lookups);
  return buildVoucherHtml(personalFinanceVoucherPage(model), logoDataUri, { footer: true });
}

/** File name with the owner and the amount, such as "Asha Juma 250000". */
export function personalFinanceVoucherFileBase(
  record: JsonRecord,
  titleField: string,
  kind: PersonalFinanceKind,
  lookups?: PersonalFinanceRefLookups,
): string {
  const { ownerName, truckOwnerName } = getPersonalFinanceVoucherModel(record, titleField, kind, lookups);
  // The dash for an unknown owner is taken out, or it would end up in the file name.
  const owner = truckOwnerName ?? (ownerName === '—' ? '' : ownerName);
  // An amount that is missing, negative or rounds to 0 is left out: 0.4 becomes 0 and adds
  // nothing. If there is no owner either, the name is that of the kind in lower case.
  const amount = Math.round(readPersonalAmount(record) ?? 0);
  return joinFilled([owner, amount > 0 && String(amount)], ' ') || KINDS[kind].name.toLowerCase();
}

/**
 * Takes only the kind, so it can serve as a title before a model exists.
 */
export function personalFinanceVoucherShareTitle(kind: PersonalFinanceKind): string {
  return `${KINDS[kind].name} voucher`;
}
