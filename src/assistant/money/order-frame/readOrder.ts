import { readInvoiceNumber } from '@/records/invoices/invoiceParties';

import { correctOpening } from '../../language/spelling';
import { withWholePlates } from '../../lists/wholePlates';
import { readNote } from '../../reading/readNote';
import { withoutPoliteness } from '../../reading/withoutPoliteness';
import { withoutSlips } from '../../reading/withoutSlips';
import { withPartsNoted } from '../../reading/withPartsNoted';
import { withDaysInFigures } from '../../reading/writtenForms';
import { oncePerMessage } from '../../turn/oncePerMessage';
import { withNumbersAsWritten } from '../invoice-payment/typedNumbers';
import { unpaidInvoicesFor } from '../invoice-payment/unpaidInvoices';
import { withOwnerNamed } from '../personal/ownerOfTruck';
import { type OrderInPieces, piecesOf } from './pieces';
import { readRecordNames } from './recordNames';

const NAMES_INVOICE = /\b[a-z]{1,6}-?\d{2,}/i;

/** "2m tu kati ya 3.9": the amount is a part of what is owed, which is told besides. */
const OF_WHOLE =
  /(\d\s?(?:k|m|mil\p{L}*)?(?:\s+(?:tu|only))?)\s+(?:kati ya|out of)\s+\d[\d.,]*\s?(?:k|m|mil\p{L}*)?(?=\s*(?:$|,|\s(?!na\s+\d)))/iu;

/** Takes a message apart, with its trucks and invoices as the records write them. */
export const readOrderInPieces = oncePerMessage(async (turn): Promise<OrderInPieces> => {
  const token = turn.options.token ?? '';
  const plain = withDaysInFigures(
    correctOpening(withoutSlips(withoutPoliteness(turn.words)).replace(OF_WHOLE, '$1').trim()),
  );
  const numbered = await withNumbersAsWritten(plain, () => unpaidInvoicesFor(turn));
  const named = await withOwnerNamed(await withWholePlates(numbered, token), token);
  const { rest: words, note } = readNote(withPartsNoted(named));
  const invoices = NAMES_INVOICE.test(words) ? await unpaidInvoicesFor(turn).catch(() => []) : [];
  const numbers = new Set(invoices.map((invoice) => readInvoiceNumber(invoice).toLowerCase()));
  const records = await readRecordNames(turn);
  return { words, note, pieces: piecesOf(words, records, (number) => numbers.has(number.toLowerCase())) };
});
