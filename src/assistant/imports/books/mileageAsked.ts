/*
 * Keeps a mileage that a driver has requested in HR from being booked again as an imported
 * expense. `readMileage` fetches the approved and paid requests, and `withMileageAsked` compares
 * them with the rows by wording, truck and amount. A match isn't dropped: it becomes
 * `maybe_posted`, with a text that names the request, so that the user decides.
 */
import type { ExpenseImportRow, RowStatus } from '@/assistant/imports/importTypes';
import { plateOfLine } from '@/assistant/imports/trucks/routeResolution';
import { unlessRefused } from '@/assistant/imports/unlessRefused';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { fieldText } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { truckPlatesMatch } from '@/records/trucks/plates';

/** What a driver has asked for a stage of his trip: it is approved and paid in HR. */
export type AskedMileage = {
  readonly truck: string;
  readonly stage: string;
  readonly amount: number;
  readonly isPaid: boolean;
};

/**
 * Accepts spellings such as "mileage", "milleage", "milage" and "mileji", with or without a final
 * s. The lookarounds refuse a letter on either side, while a digit or a hyphen may touch the word.
 */
const IS_MILEAGE = /(?<!\p{L})(?:mil{1,2}eage|mil{1,2}age|mileji)s?(?!\p{L})/iu;
const saysMileage = ({ description, expenseTypeName }: ExpenseFileRow) =>
  IS_MILEAGE.test(`${description} ${expenseTypeName}`);

/** Where a file lists any. Whoever may not see them books without. */
export async function readMileage(token: string, lines: readonly ExpenseFileRow[]): Promise<readonly AskedMileage[]> {
  // Without a mileage line there is nothing to compare, so the request is saved.
  if (!lines.some(saysMileage)) return [];
  const reply = await unlessRefused(fetchAuthedResource('/mileage/requests', token), []);
  return normalizeApiListResponse(reply).flatMap(({ registration_number, stage_name, amount, status }) =>
    status === 'approved' || status === 'paid'
      ? {
          truck: fieldText(registration_number),
          stage: fieldText(stage_name),
          amount: readableAmount(amount),
          isPaid: status === 'paid',
        }
      : [],
  );
}

const MAY_BE_MILEAGE: readonly RowStatus[] = ['not_posted', 'missing_route', 'pick_route', 'missing_type'];

/** As a cost of its own, it would be paid a second time. */
export function withMileageAsked(
  rows: readonly ExpenseImportRow[],
  asked: readonly AskedMileage[] = [],
): readonly ExpenseImportRow[] {
  return rows.map((row) => {
    const { file, status, isNew } = row;
    const isOpen = MAY_BE_MILEAGE.includes(status) && !isNew && saysMileage(file);
    // The amount must be equal to the shilling. A request isn't used up by a match, so two equal
    // lines of one truck are both held back.
    const found = isOpen
      ? asked.find(({ truck, amount }) => amount === file.total && truckPlatesMatch(truck, plateOfLine(file)))
      : undefined;
    if (!found) return row;
    const state = found.isPaid ? 'imelipwa' : 'imeidhinishwa, haijalipwa: hulipwa kwenye HR';
    const maybeBooked = [found.stage, found.truck, formatMoneyWhole(found.amount), state].join(' · ');
    return { ...row, status: 'maybe_posted', maybeBooked };
  });
}
