import type { ExpenseImportSession } from './importTypes';

/** Its user says that the file's own total is wrong, and not what was read of it. */
export function allRight<Open extends ExpenseImportSession>(open: Open): Open {
  const rows = open.rows.map(({ file, ...row }) => ({
    ...row,
    file: file.doubt === 'total' ? { ...file, doubt: undefined } : file,
  }));
  return { ...open, rows };
}

/** Once a line is corrected, all of them may come to what the file states. */
export function withTotalsProven<Open extends ExpenseImportSession>(open: Open): Open {
  const sum = open.rows.reduce((all, { file }) => all + file.total, 0);
  return open.totals?.some(({ stated }) => Math.abs(stated - sum) < 1) ? allRight(open) : open;
}
