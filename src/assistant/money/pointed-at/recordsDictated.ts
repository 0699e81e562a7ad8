import { loadBanks } from '@/assistant/lists/moneyLists';
import { withListedNumbers, withNumbersOfTalk } from '@/assistant/money/invoice-payment/typedNumbers';
import { loadUnpaidInvoices } from '@/assistant/money/invoice-payment/unpaidInvoices';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { mayBeDictated, withDictatedNumbers } from '@/assistant/reading/spelling/dictatedNumbers';
import type { AssistantSession } from '@/assistant/turn/session';
import { fieldText, isJsonRecord, recordsIn } from '@/core/json/jsonRecord';
import { wrapped } from '@/core/text/wrapped';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { normTruckPlate } from '@/records/trucks/plates';
import { readTruckList } from '@/records/trucks/truckList';

/** "Ile akaunti inayoishia 411", "the account ending in 118", and "acc 03481764389" with its whole number */
const BY_LAST_FIGURES = new RegExp(
  wrapped`
    (?<!\p{L})(akaunti|account|acc|a\/c)\s+(?:(?:yenye\s+)?(?:namba|number|no\.?)\s+)?(?:
      (?:(?:i|zi)na(?:yo)?(?:ishia|malizik?ia)|(?:yenye |ya )?mwisho|(?:that |which )?ends|ending)
      (?:\s+(?:na|kwa|in|with|ni))?\s+|(?=\d{8})
    )(\d{3,})(?!\d)
  `,
  'iu',
);

/** An account by its name, where somebody knows only how its number ends; as typed where several end so. */
async function withAccountNamed(words: string, token: string): Promise<string> {
  const [said = '', label = '', figures = ''] = BY_LAST_FIGURES.exec(words) ?? [];
  const accounts = said ? await loadBanks(token).catch(() => []) : [];
  const [account, another] = accounts.filter(({ account_number }) => fieldText(account_number).endsWith(figures));
  return account && !another ? words.replace(said, `${label} ${fieldText(account.account_name)}`) : words;
}

/** What somebody typed or said, with the numbers of its records as these write them. */
export async function withRecordsDictated(typed: string, token: string | null): Promise<string> {
  if (!token) return typed;
  const words = await withListedNumbers(await withAccountNamed(typed, token), () => loadUnpaidInvoices(token));
  if (!mayBeDictated(words)) return words;
  const [trucks, invoices] = await Promise.all([
    readTruckList(token).catch(() => []),
    loadUnpaidInvoices(token).catch(() => []),
  ]);
  const plates = trucks.flatMap(({ registration_number, trailer_registration_number }) =>
    [registration_number, trailer_registration_number].map(normTruckPlate).filter(Boolean),
  );
  return withDictatedNumbers(words, { plates, invoices: invoices.map(readInvoiceNumber) });
}

/** "0382 itoe", "na 0122?": the invoices that are being paid, and the invoices and orders of an open list, go by their digits. */
export function withNumbersOfOpen(words: string, session: AssistantSession): string {
  const { batchInvoicePayDraft: batch, invoicePaymentDraft, laterRequests, expenseImport } = session;
  const orders = recordsIn(expenseImport?.rows).flatMap(({ order }) =>
    isJsonRecord(order) ? fieldText(order.number) : [],
  );
  const listed = recordsIn(session.customerInvoiceStatementDraft?.lines).map((line) => fieldText(line.invoiceNumber));
  const payments = [...recordsIn(batch?.payments), ...(invoicePaymentDraft ? [invoicePaymentDraft] : [])];
  const numbers = payments.map(({ invoiceNumber }) => fieldText(invoiceNumber)).filter(Boolean);
  return withNumbersOfTalk(
    words,
    [...numbers, ...laterRequests.flatMap((later) => invoiceRefsIn(later.words))],
    [...orders, ...listed],
  );
}
