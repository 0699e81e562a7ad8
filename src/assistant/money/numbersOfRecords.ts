import { fieldText } from '@/core/json/jsonRecord';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';

import { loadBanks } from '../lists/moneyLists';
import { loadUnpaidInvoices } from './invoice-payment/unpaidInvoices';

/** "A/c inayoishia 5371", "account ending in 5371" */
const ACCOUNT_ENDS =
  /(?<!\p{L})(?:(?:a\/c|acc(?:oun)?t|akaunti|benki?|bank|ile)\s+)?(?:inayoishia|yenye mwisho|ya mwisho|(?:that\s+)?end(?:s|ing))\s+(?:(?:na|kwa|ni|in|with|on)\s+)?(\d{3,6})(?![\d.,]*\d)/iu;

/** "Inv 370 and 321" */
const LISTED =
  /(?<=\b(?:invoices?|inv|ankara)\s+(?:(?:nos?|namba|numbers?|za|ya)\b\.?\s*)*)\d{2,5}(?:(?:\s*[,&]\s*|\s+(?:na|and)\s+)\d{2,5}(?![\d.,]*\d|\s*(?:k|m|elfu|laki|milioni|tzs|usd|dola)\b))+/iu;

/** An account that goes by its last digits, and invoices that go by theirs, as the records call them. */
export async function withNumbersOfRecords(words: string, token: string | null): Promise<string> {
  const [account = '', ends = ''] = ACCOUNT_ENDS.exec(words) ?? [];
  const [listed = ''] = LISTED.exec(words) ?? [];
  if (!token || (!account && !listed)) return words;
  const accounts = account ? await loadBanks(token).catch(() => []) : [];
  const [own, another] = accounts.filter(({ account_number }) => fieldText(account_number).endsWith(ends));
  const named = own && !another ? words.replace(account, fieldText(own.account_name)) : words;
  const invoices = listed ? (await loadUnpaidInvoices(token).catch(() => [])).map(readInvoiceNumber) : [];
  const numbers = (listed.match(/\d+/g) ?? []).map((digits) =>
    invoices.filter((number) => Number(/\d+$/.exec(number)?.[0]) === Number(digits)),
  );
  // Of two that end alike, nobody knows which is meant.
  const isClear = numbers.length > 0 && numbers.every(({ length }) => length === 1);
  return isClear ? named.replace(listed, numbers.flat().join(' na ')) : named;
}
