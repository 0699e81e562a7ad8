import type { JsonRecord } from '@/core/json/jsonRecord';
import { readNumberWord } from '@/core/money/numberWords';
import { readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { parseMoneyDigitsOnly } from '@/records/rowAmounts';

import { correctFirstWord } from '../../language/spelling';
import { completeShortPlates } from '../../lists/completePlates';
import { applyCorrections } from '../../reading/applyCorrections';
import { readMentionedAmounts } from '../../reading/mentionedAmounts';
import { moveBreakdownToNote } from '../../reading/moveBreakdownToNote';
import { readNote } from '../../reading/readNote';
import { removePoliteWords } from '../../reading/removePoliteWords';
import { removeRestLaterPhrase } from '../../reading/standardizeMoneyWords';
import { convertDayWordsToNumbers, expandAbbreviations } from '../../reading/writtenForms';
import { oncePerMessage } from '../../turn/oncePerMessage';
import { completeInvoiceNumbers } from '../invoice-payment/typedInvoiceNumbers';
import { loadUnpaidInvoicesOnce } from '../invoice-payment/unpaidInvoices';
import { replaceOwnerPhrase } from '../personal/findOwnerByTruck';
import { replaceSameAsBefore } from '../replaceSupplierPronouns';
import { type CommandInPieces, splitIntoPieces } from './commandPieces';
import { loadNamedRecords } from './recordNames';

const NAMES_INVOICE = /\b[a-z]{1,6}-?\d{2,}/i;

/** Only the first figure is the amount: "2m tu kati ya 3.9" (just 2m of the 3.9). */
const OF_WHOLE =
  /(\d\s?(?:k|m|mil\p{L}*)?(?:\s+(?:tu|only))?)\s+(?:kati ya|out of)\s+\d[\d.,]*\s?(?:k|m|mil\p{L}*)?(?=\s*(?:$|,|\s(?!na\s+\d)))/iu;

const HOLDS =
  /(?:^|\s)(?:wana|ana|ina|wanazo|wako na|have|has|holds?|kuna|there (?:is|are))\s+(?:(?:kama|karibu|about|around|salio la|a balance of)\s+)?$/i;
const OF_THOSE =
  /(?<!\p{L})(\d+(?:\.\d+)?|\p{L}+)\s+(?:[yz]a|kati ya|of)\s+(?:h(?:izo|iyo)|it|that|them|those)(?!\p{L})/iu;
const UNIT = /milioni|million|laki|elfu|thousand|(?<=\d\s?)[km](?!\p{L})/iu;

/**
 * Removes what somebody has, because it isn't the amount: "Rusumo wana milioni 40, toa kumi" (Rusumo have 40 million,
 * take ten).
 */
function withoutHeld(words: string): string {
  const [held] = readMentionedAmounts(words).filter(({ isDoubtful }) => !isDoubtful);
  const begin = words.slice(0, held?.from).search(HOLDS);
  if (!held || begin < 0) return words;
  const [unit = ''] = UNIT.exec(words.slice(held.from, held.to)) ?? [];
  const rest = words.slice(held.to).replace(OF_THOSE, (said, count: string) => {
    const isNumber = /^\d/.test(count) || readNumberWord(count)?.kind === 'number';
    return isNumber ? (/^[km]$/i.test(unit) ? `${count}${unit}` : `${unit} ${count}`) : said;
  });
  const hasOther = readMentionedAmounts(rest).some(({ isDoubtful }) => !isDoubtful);
  return hasOther ? words.slice(0, begin) + rest : words;
}

const PART = /\b(nusu|half|robo)(?:\s+(?:ya|of))?(?=\s)/i;

/** Calculates a share of an invoice: "wamelipa nusu ya QT-0373" (they have paid half of QT-0373). */
function withPartOwed(words: string, invoices: readonly JsonRecord[]): string {
  const [part = '', said] = PART.exec(words) ?? [];
  const isNamed = (invoice: JsonRecord) => words.toLowerCase().includes(readInvoiceNumber(invoice).toLowerCase());
  const [invoice, another] = part && readMentionedAmounts(words).length === 0 ? invoices.filter(isNamed) : [];
  if (!invoice || another) return words;
  const dollars = parseMoneyDigitsOnly(invoice.unpaid_amount_usd);
  const share = (dollars || parseMoneyDigitsOnly(invoice.unpaid_amount)) / (/robo/i.test(said ?? '') ? 4 : 2);
  return words.replace(part, `${dollars ? 'USD' : 'TZS'} ${share}`);
}

/** As in "futa hiyo, anza upya: toa …" (delete that, start again: withdraw …). */
const STARTS_ANEW =
  /^\s*(?:futa|ghairi|acha|cancel|delete|forget)\s+(?:hiyo|hii|ile|it|that)(?!\p{L})[\s.,;:–-]*(?=\P{N}*\p{L}{3}.*\d)/iu;

/** Divides a message into pieces, after completing plates and invoice numbers from the records. */
export const readCommandInPieces = oncePerMessage(async (turn): Promise<CommandInPieces> => {
  const token = turn.options.token ?? '';
  const plain = convertDayWordsToNumbers(
    correctFirstWord(
      applyCorrections(
        removeRestLaterPhrase(
          removePoliteWords(
            expandAbbreviations(replaceSameAsBefore(turn.typedText.replace(STARTS_ANEW, ''), turn.session)),
          ),
        ),
      )
        .replace(OF_WHOLE, '$1')
        .trim(),
    ),
  );
  const numbered = await completeInvoiceNumbers(plain, () => loadUnpaidInvoicesOnce(turn));
  const named = await replaceOwnerPhrase(await completeShortPlates(numbered, token), token);
  const { rest, note } = readNote(moveBreakdownToNote(named));
  const invoices = NAMES_INVOICE.test(rest) ? await loadUnpaidInvoicesOnce(turn).catch(() => []) : [];
  const words = withoutHeld(withPartOwed(rest, invoices));
  const numbers = new Set(invoices.map((invoice) => readInvoiceNumber(invoice).toLowerCase()));
  const records = await loadNamedRecords(turn);
  return { words, note, pieces: splitIntoPieces(words, records, (number) => numbers.has(number.toLowerCase())) };
});
