import type { PartyNames } from '@/assistant/money/names/knownNames';
import { piecesIn } from '@/assistant/money/names/namedParties';
import { type NamedAmount, readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { readReplyDate } from '@/assistant/reading/amounts-days/readReplyDate';
import { wholeIn } from '@/assistant/reading/amounts-days/wholeBalance';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { grossBankAmountFromTzsInvoiceNet } from './bankVat';
import { balanceOf } from './paymentResolution';

const CLAUSE_ENDS = /[.,;\n]\s+|\s+(?:na|and|halafu|kisha|then)\s+/i;
const REST = /(?<!\p{L})(?:\p{L}{1,9}baki\p{L}{0,2}|(?:the )?(?:rest|remainder|remaining))(?!\p{L})/iu;

const SHORT = /(?<![\d.,])\d{1,3}(?:\.\d{1,3})?(?![\d.,]*\d)/;

/** "500 ni ya QT-0303, inayobaki QT-0257": what each invoice gets of the total; null where it doesn't come to it. */
function sharesOf(
  { value, currency }: NamedAmount,
  words: string,
  numbers: readonly string[],
  owedOf: (number: string) => number,
) {
  const clauses = words.split(CLAUSE_ENDS);
  const said = numbers.map((number) => {
    const clause = clauses.find((each) => each.includes(number))?.replace(number, ' ') ?? '';
    const [share] = readNamedAmounts(clause, currency ?? 'TZS');
    const owed = wholeIn(clause) ? owedOf(number) : 0;
    return share?.value ?? (Number(SHORT.exec(clause)?.[0]) || (REST.test(clause) ? 'rest' : owed || null));
  });
  const sum = said.reduce<number>((all, share) => all + (typeof share === 'number' ? share : 0), 0);
  // "6.6m … humo 3.9 ni ya HL-0376 na 2.7 ni ya HC-0282"
  const isInMillions = sum < 1000 && Math.round(sum * 1_000_000) === value;
  const shares = said.map((share) =>
    isInMillions && typeof share === 'number' ? Math.round(share * 1_000_000) : share,
  );
  const rest = shares.reduce<number>((left, share) => left - (typeof share === 'number' ? share : 0), value ?? 0);
  const hasRest = shares.filter((share) => share === 'rest').length === 1;
  if (shares.includes(null) || (hasRest ? rest <= 0 : rest !== 0)) return null;
  return shares.map((share) => `${currency ?? 'TZS'} ${share === 'rest' ? rest : share}`);
}

/** Several invoices don't come to what was paid. */
export function whatEachGot(paid: string, [first = '', second = '']: readonly string[]): string {
  return `${paid} si jumla ya invoice hizo. Kila moja imelipwa kiasi gani? Mfano "${first} yote, iliyobaki ${second}".`;
}

/**
 * "Umoja wametuma dola 7300, ni za HC-0375 na HC-0365": invoices that come to the amount are each paid in full, others as
 * it is said.
 */
export async function invoicesOfTotal(
  words: string,
  names: PartyNames,
  readUnpaid: () => Promise<readonly JsonRecord[]>,
): Promise<readonly string[] | null> {
  const numbers = invoiceRefsIn(words).filter((number) => /[a-z]/i.test(number));
  const rest = numbers.reduce((left, number) => left.replace(number, ' '), words);
  const [amount, another] = readNamedAmounts(rest).filter(({ isDoubtful }) => !isDoubtful);
  if (numbers.length < 2 || !amount?.value) return null;
  const unpaid = await readUnpaid().catch(() => []);
  const named = numbers.flatMap((number): readonly JsonRecord[] => {
    return unpaid.filter((invoice) => readInvoiceNumber(invoice) === number);
  });
  const owedOf = (number: string) => {
    const { usd, tzs } = balanceOf(named.find((invoice) => readInvoiceNumber(invoice) === number) ?? {});
    return amount.currency === 'USD' ? usd : tzs;
  };
  const shares = sharesOf(amount, words.slice(amount.to), numbers, owedOf);
  if (!shares && another) return null;
  const comesTo = (field: 'unpaid_amount' | 'unpaid_amount_usd') =>
    named.reduce<number>((sum, invoice) => sum + parseMoneyDigitsOnly(invoice[field]), 0) === amount.value;
  const isInShillings = comesTo('unpaid_amount');
  // Customers pay by bank with VAT.
  const grossOf = (invoice: JsonRecord) => grossBankAmountFromTzsInvoiceNet(balanceOf(invoice).tzs);
  const isGross =
    amount.currency !== 'USD' &&
    named.every((invoice) => balanceOf(invoice).usd === 0) &&
    named.reduce((sum, invoice) => sum + grossOf(invoice), 0) === amount.value;
  const isWhole = isInShillings || isGross || comesTo('unpaid_amount_usd');
  if (named.length !== numbers.length || !(isWhole || shares)) return null;
  const account = piecesIn(rest, names).find(({ party }) => party?.sorts.join() === 'account')?.party;
  const day = readReplyDate(rest);
  const common = `${account ? ` kutoka benk ${account.name}` : ''}${day ? `, tarehe ${day}` : ''}`;
  // With its sum, one yes can book them all.
  const wholeOf = (number: string) => {
    const invoice = named.find((each) => readInvoiceNumber(each) === number) ?? {};
    const { usd, tzs } = balanceOf(invoice);
    if (isGross) return `TZS ${grossOf(invoice)}`;
    return isInShillings ? `TZS ${tzs}` : `USD ${usd}`;
  };
  return numbers.map((number, at) => `lipa invoice ${number} ${shares?.[at] ?? wholeOf(number)}${common}`);
}
