import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { namesLineNumber } from '@/assistant/uploads/which-line/lineOrdinals';

const sumOf = ({ rows }: ExpenseImportSession) => rows.reduce((all, { file }) => all + file.total, 0);

const OF_TOTAL = /(?<!\p{L})(?:jumla|totals?|sum)(?!\p{L})/iu;
const IS_WRONG = /(?<!\p{L})(?:si|sio|siyo|not|wrong|mistake|vibaya|ma?kosa|\p{L}+kose\p{L}+)(?!\p{L})/iu;

/** "Jumla aliyoweka Emmanuel sio sahihi", "jumla ni 455,000", where the lines come to that and the file says something else */
export function faultsTotal(words: string, open: ExpenseImportSession): boolean {
  if (!OF_TOTAL.test(words) || namesLineNumber(words) || open.rows.every(({ file }) => file.doubt !== 'total'))
    return false;
  const sums = readNamedAmounts(words).map(({ value }) => value);
  return sums.length > 0 ? sums.includes(sumOf(open)) : IS_WRONG.test(words);
}

/** Its user says that the file's own total is wrong, and not what was read of it. */
export function allRight<Open extends ExpenseImportSession>(open: Open): Open {
  const rows = open.rows.map(({ file, ...row }) => ({
    ...row,
    file: file.doubt === 'total' ? { ...file, doubt: undefined } : file,
  }));
  return { ...open, rows };
}

/** "TZS 44,000?", of the only amount that a paper has: a yes says that it is right. */
export function withAmountsTaken<Open extends ExpenseImportSession>(open: Open): Open {
  const rows = open.rows.map(({ file, ...row }) => {
    const { doubt, amounts = [], total, currency } = file;
    const isAsked = doubt === 'amount' && amounts.length === 1 && total > 0 && !currency;
    return { ...row, file: isAsked ? { ...file, doubt: undefined } : file };
  });
  return { ...open, rows };
}

/** Once a line is corrected, all of them may come to what the file states. */
export function withTotalsProven<Open extends ExpenseImportSession>(open: Open): Open {
  const sum = sumOf(open);
  return open.totals?.some(({ stated }) => Math.abs(stated - sum) < 1) ? allRight(open) : open;
}
