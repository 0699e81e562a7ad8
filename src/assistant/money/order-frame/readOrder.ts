import { withoutFiguresTold } from '@/assistant/reading/amounts-days/figuresTold';
import { monthsIn, withoutMonthsDenied } from '@/assistant/reading/amounts-days/months';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { MONTHS } from '@/assistant/reading/amounts-days/readReplyDate';
import { exceptionsFirst } from '@/assistant/reading/left-out/leavesOut';
import { withoutPoliteness } from '@/assistant/reading/left-out/withoutPoliteness';
import { withoutSlips } from '@/assistant/reading/left-out/withoutSlips';
import { withDaysInFigures, withoutShortForms } from '@/assistant/reading/spelling/writtenForms';
import { readNote } from '@/assistant/reading/words-left/readNote';
import { withPartsNoted } from '@/assistant/reading/words-left/withPartsNoted';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { numberWord } from '@/core/money/numberWords';
import { wrapped } from '@/core/text/wrapped';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';
import { correctOpening } from '../../language/spelling';
import { withWholePlates } from '../../lists/wholePlates';
import { withoutRestLater } from '../../reading/moneyWords';
import { oncePerMessage } from '../../turn/oncePerMessage';
import { withNumbersAsWritten } from '../invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from '../invoice-payment/unpaidInvoices';
import { withOwnerNamed } from '../personal/ownerOfTruck';
import { withoutDeniedNames } from './deniedNames';
import { withThemNamed } from './namedBefore';
import { isOrderWord } from './orderWords';
import { paysPartOf } from './partOfDebt';
import { type OrderInPieces, piecesOf } from './pieces';
import { type NamedRecord, namePlacesOf, readRecordNames } from './recordNames';

const NAMES_INVOICE = /\b[a-z]{1,6}-?\d{2,}/i;

/** "2m tu kati ya 3.9": the amount is a part of what is owed, which is told besides. */
export const OF_WHOLE =
  /(\d\s?(?:k|m|mil\p{L}*)?(?:\s+(?:tu|only))?)\s+(?:kati ya|out of)\s+\d[\d.,]*\s?(?:k|m|mil\p{L}*)?(?=\s*(?:$|,|\s(?!na\s+\d)))/iu;

const HOLDS = new RegExp(
  wrapped`
    (?:^|\s)(?:
      wana|ana|ina|wanazo|wako na|(?:a|wa)likuwa na|(?:wa|a|i)mebaki(?:wa)? na|have|has|had|holds?|kuna|
      there (?:is|are)|deni (?:lote )?ni|(?:wa|tu|a)na(?:tu)?dai(?:wa)?|owes? us|we owe(?: them)?
    )\s+(?:(?:kama|karibu|about|around|(?:salio|balance) (?:la|ya)|a balance of)\s+)?$
  `,
  'i',
);
const OF_THOSE =
  /(?<![\p{L}\d,.])(\d{1,3}(?:\.\d+)?|\p{L}+)\s+(?:[yz]a|kati ya|of)\s+(?:h(?:izo|iyo)|it|that|them|those)(?!\p{L})/iu;
const UNIT = /milioni|million|laki|elfu|thousand|(?<=\d\s?)[km](?!\p{L})/iu;

const OWED = /(?:\s+(?:[yl]a|ni|of|is))?\s+$/i;

/** "Rusumo wana milioni 40, toa kumi za hizo": what somebody has isn't what he gives. */
function withoutHeld(words: string): string {
  const [held] = readNamedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
  const before = words.slice(0, held?.from);
  const begin = before.search(held && paysPartOf(before, words.slice(held.to)) ? OWED : HOLDS);
  if (!held || begin < 0) return words;
  const [unit = ''] = UNIT.exec(words.slice(held.from, held.to)) ?? [];
  const rest = words.slice(held.to).replace(OF_THOSE, (said, count: string) => {
    const isNumber = /^\d/.test(count) || numberWord(count)?.kind === 'number';
    return isNumber ? (/^[km]$/i.test(unit) ? `${count}${unit}` : `${unit} ${count}`) : said;
  });
  const hasOther = readNamedAmounts(rest).some(({ isDoubtful }) => !isDoubtful);
  return hasOther ? words.slice(0, begin) + rest : words;
}

const PART = /\b(nusu|half|robo)(?:\s+(?:ya|of))?(?=[\s,.;]|$)/i;

/** "Wamelipa nusu ya QT-0373": how much that is, tells the invoice. */
function withPartOwed(words: string, invoices: readonly JsonRecord[]): string {
  const [part = '', said] = PART.exec(words) ?? [];
  const isNamed = (invoice: JsonRecord) => words.toLowerCase().includes(readInvoiceNumber(invoice).toLowerCase());
  const [invoice, another] = part && readNamedAmounts(words).length === 0 ? invoices.filter(isNamed) : [];
  if (!invoice || another) return words;
  const dollars = parseMoneyDigitsOnly(invoice.unpaid_amount_usd);
  const share = (dollars || parseMoneyDigitsOnly(invoice.unpaid_amount)) / (/robo/i.test(said ?? '') ? 4 : 2);
  return words.replace(part, `${dollars ? 'USD' : 'TZS'} ${share}`);
}

const IS_LEFT = new RegExp(
  wrapped`
    (?:(?<!\p{L})(?:ila|lakini|but)\s+)?(?<!\p{L})
    (?:(?:wa|a|i|zi|ki|ya)(?:me|li)(?:baki\p{L}*|salia)|(?:they )?still owe(?: us)?|remaining)
    (?:\s+(?:na|kama|with))?\s+$
  `,
  'iu',
);
const IS_PAID = /(?<!\p{L})(?:\p{L}*lip(?:a|wa)|paid)(?!\p{L})/iu;

/** "QT-0378 wamelipa ila wamebakiza laki 3": the others were paid. Without a word for it, nobody knows which was. */
function withoutRestOwed(words: string, invoices: readonly JsonRecord[]): string {
  const [invoice, more] = invoices.filter((each) => words.includes(readInvoiceNumber(each)));
  const amounts = readNamedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
  const rest = amounts.find(({ from }) => IS_LEFT.test(words.slice(0, from)));
  if (!invoice || more || !rest?.value) return words;
  const dollars = parseMoneyDigitsOnly(invoice.unpaid_amount_usd);
  const paid = (dollars || parseMoneyDigitsOnly(invoice.unpaid_amount)) - rest.value;
  const told = amounts.find((each) => each !== rest);
  // What is left in the books has come.
  if (paid === 0 || (told && told.value !== paid)) return words;
  const isPaid = paid > 0 && IS_PAID.test(words);
  const meant = told ? '' : isPaid ? `${dollars ? 'USD' : 'TZS'} ${paid}` : 'bado';
  return `${words.slice(0, rest.from).replace(IS_LEFT, '')} ${meant} ${words.slice(rest.to)}`;
}

/** "Futa hiyo, anza upya: toa …" */
const STARTS_ANEW =
  /^\s*(?:futa|ghairi|acha|cancel|delete|forget)\s+(?:hiyo|hii|ile|it|that)(?!\p{L})[\s.,;:–-]*(?=\P{N}*\p{L}{3}.*\d)/iu;

const ADDS_FUNDS = /(?<!\p{L})(?:top-?\s?up|\p{L}*(?:ongez|jaz)\p{L}+|funds|salio|balance)(?!\p{L})/iu;
const PERSON_OF = /(?<!\p{L})(\p{L}+\s)?(\p{L}+)\s+(?:wa|of|from)\s+(\p{L}+)/giu;

/** "Ongeza salio la Hassan Kileo wa Mkuki" means the house whose contact he is; cash may be for the man himself. */
function withContactsNamed(words: string, records: readonly NamedRecord[]): string {
  if (!ADDS_FUNDS.test(words)) return words;
  return words.replace(PERSON_OF, (said, before = '', name: string, house: string) => {
    const houseOf = (person: string) => {
      const [found, another] = records.filter(
        ({ sort, row, names }) =>
          sort === 'supplier' &&
          `${fieldText(row.contact_person_name).toLowerCase()} `.startsWith(`${person.toLowerCase()} `) &&
          names.flat().includes(house.toLowerCase()),
      );
      return another ? undefined : found?.label;
    };
    const byFirst = houseOf(name);
    return houseOf(before + name) ?? (byFirst ? before + byFirst : said);
  });
}

/** "Lipa ya 793 na ya 506, 402 isubiri" */
const withTrucksLeftOut = exceptionsFirst(String.raw`T ?\d{3} ?[A-Z]{3}`);
const withMonthsDenied = exceptionsFirst(
  String.raw`(?<=[,;]\s*(?:(?:ila|lakini|but|na|and)\s+)?)(?:[yz]a|for)\s+(?:${MONTHS})(?!\p{L})`,
  'sio',
);
/** "Ya Septemba, ya Oktoba iache": what is left out is no truck, and none of the months that are paid. */
function withoutMonthsLeft(words: string): string {
  const denied = withMonthsDenied(words);
  const paid = withoutMonthsDenied(denied);
  return denied !== words && monthsIn(paid).length > 0 ? paid : words;
}

/** Takes a message apart, with its trucks and invoices as the records write them. */
export const readOrderInPieces = oncePerMessage(async (turn): Promise<OrderInPieces> => {
  const token = turn.options.token ?? '';
  const records = await readRecordNames(turn);
  const namesIn = (text: string) => namePlacesOf(text, records, isOrderWord);
  const plain = withDaysInFigures(
    correctOpening(
      withoutSlips(
        withoutDeniedNames(
          withoutRestLater(withoutPoliteness(withoutShortForms(turn.words.replace(STARTS_ANEW, '')))),
          namesIn,
        ),
        namesIn,
      )
        .replace(OF_WHOLE, '$1')
        .trim(),
    ),
  );
  const numbered = await withNumbersAsWritten(withContactsNamed(plain, records), () => unpaidInvoicesFor(turn));
  const named = withTrucksLeftOut(
    await withOwnerNamed(await withWholePlates(withoutMonthsLeft(numbered), token), token),
  );
  const { rest, note } = readNote(withPartsNoted(withThemNamed(named, namesIn)));
  const invoices = NAMES_INVOICE.test(rest) ? await unpaidInvoicesFor(turn).catch(() => []) : [];
  const words = withoutFiguresTold(withoutHeld(withoutRestOwed(withPartOwed(rest, invoices), invoices)));
  const numbers = new Set(invoices.map((invoice) => readInvoiceNumber(invoice).toLowerCase()));
  return { words, note, pieces: piecesOf(words, records, (number) => numbers.has(number.toLowerCase())) };
});
