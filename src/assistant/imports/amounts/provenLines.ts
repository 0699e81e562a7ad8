import type { ExpenseImportSession } from '@/assistant/imports/importTypes';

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
  const sum = open.rows.reduce((all, { file }) => all + file.total, 0);
  return open.totals?.some(({ stated }) => Math.abs(stated - sum) < 1) ? allRight(open) : open;
}
