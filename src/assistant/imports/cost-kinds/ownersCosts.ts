/*
 * Ties the lines of an owners' spending list to the owner each one names, and books such a line as
 * that owner's personal expense. `withOwnersNamed` sets `ofOwner`, from which `ownersCostReason`
 * words what is still open and `postOwnersCost` builds the request. An `ofOwner` with an empty id
 * means that the name fits more than one owner, which is not the same as having no `ofOwner`.
 */
import { moduleTitle } from '@/assistant/actions/moduleAccess';
import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import type { Booked, SendOnce } from '@/assistant/money/booking/postOnce';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { personalSubmission } from '@/records/expenses/personal/savePersonalRecord';
import { textWords } from '@/records/matching/mentions';
import { truckOwnerDisplayName } from '@/records/matching/truckOwners';

type Rows = readonly ExpenseImportRow[];

const OF_OWNERS =
  /(?<!\p{L})(?:owners?|(?:m|wa)miliki|(?:mw|w)enye\s+(?:ma)?(?:gari|lori)|binafsi|personal)(?!\p{L})/iu;

const wordsOf = (text: string) => textWords(text).map(({ word }) => word);

/** What was spent for the owners of trucks: the list says so, and each line names one of them. */
export function withOwnersNamed(
  rows: Rows,
  printed: readonly ExpenseFileRow[],
  { title, owners }: { readonly title: string; readonly owners: readonly JsonRecord[] },
): Rows {
  const heads = [...new Set(printed.map(({ letterhead = '' }) => letterhead)), title].join(' · ');
  if (!OF_OWNERS.test(heads)) return rows;
  const known = owners.map((owner) => {
    const label = truckOwnerDisplayName(owner);
    return { id: fieldText(owner.id), label, words: wordsOf(label) };
  });
  return rows.map((row, at) => {
    // `printed` is matched to `rows` by position, so both must keep the same order; a row beyond
    // its end is read from its own file.
    const { truckHint, supplierName, description, beside = '' } = printed[at] ?? row.file;
    const said = new Set(wordsOf([truckHint, supplierName, description, beside].join(' ')));
    // Every word of the name has to be said, in whatever order, and a name of one word never
    // matches. If one owner's words all lie within another's longer name, both match and the id
    // stays empty.
    const [owner, another] = known.filter(({ words }) => words.length > 1 && words.every((word) => said.has(word)));
    if (!owner || plateOfLine(row.file) || row.supplierId) return row;
    // Two may have one name: then the books alone know whose it is.
    const ofOwner = { id: another ? '' : owner.id, label: owner.label };
    const isName = (text: string) => wordsOf(text).every((word) => owner.words.includes(word));
    // The first text that is more than the owner's name becomes the description. With the name as
    // description and "House rent" beside it, that is "House rent"; an empty text counts as a name
    // and is passed over.
    const reason = [row.file.description, beside, row.file.expenseTypeName].find((text) => !isName(text));
    return { ...row, isOfOffice: true, ofOwner, file: { ...row.file, description: reason ?? owner.label } };
  });
}

/**
 * With a payer set, the shared name is given as the reason without a look at the id, so ask only
 * for lines that cannot be booked yet.
 */
export function ownersCostReason({ ofOwner, paidBy }: ExpenseImportRow): string {
  const why = paidBy
    ? `jina hili lina wamiliki wawili: irekodi kwenye ${moduleTitle('personal-expenses')}`
    : 'imelipwa kutoka akaunti gani?';
  return ` — matumizi ya ${ofOwner?.label}: ${why}`;
}

/** It is taken off what the company owes him. */
export function postOwnersCost(
  sendOnce: SendOnce,
  { ofOwner, paidBy, file }: ExpenseImportRow,
  { token, title, item }: { readonly token: string; readonly title: string; readonly item: string },
): Promise<Booked> {
  const body = {
    owner_id: ofOwner?.id,
    amount: file.total,
    description: file.description,
    account_id: paidBy?.id,
    expense_date: file.expenseDate,
  };
  // The item keeps the lines of one sending apart, while the same line gets the same id when it is
  // sent again.
  const id = `${sendOnce.id}:${item}`;
  return sendOnce.submit({ ...personalSubmission(token, { kind: 'expenses', id, body, wasSent: false }), title }, item);
}
