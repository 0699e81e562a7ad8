import { beginsWithCommand } from '../language/commandWords';
import { readReplyAmount } from '../reading/readReplyAmount';
import { readYesOrNo } from '../reading/readYesOrNo';
import { type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';
import { readCorrectionCommand } from './lineCorrections';
import { readLinePlate } from './routeResolution';

/** Reads the amount of a receipt, or a yes to the truck that we have proposed. */
function answerOf(words: string, { rows: [row], awaitingBulkConfirm }: ExpenseImportSession): string | null {
  if (!row || awaitingBulkConfirm) return null;
  const { possibleTrucks: [truck, other] = [], file } = row;
  if (truck && !other && !readLinePlate(file) && readYesOrNo(words) === 'yes') return `lori ${truck}`;
  const amount = file.doubt === 'amount' ? readReplyAmount(words) : null;
  return amount ? `jumla ${amount}` : null;
}

/**
 * With only one line, such as a receipt, every correction is about that line. `rest` is the message without its yes or
 * no.
 */
export function readSingleLineCommand(words: string, rest: string, open: ExpenseImportSession): string | null {
  const [row, another] = open.rows;
  if (!row || another || isRowAlreadyPosted(row) || beginsWithCommand(words)) return null;
  const order = answerOf(words, open) ?? (rest ? readCorrectionCommand(rest, row.file) : null);
  return order && `mstari 1 ${order}`;
}
