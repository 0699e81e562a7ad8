import { type Cell, cellText, normalizeHeader } from './sheetCells';

const DONE = new Set('done,posted,ok,complete,completed,paid,yes,y,check,posted ok,already posted,imepost'.split(','));

/** `areTicked`: some lines have a status and others don't. Only then does "Paid" mean that a line is done. */
export function isPostedStatusInFile(cell: Cell, areTicked = true): boolean {
  const status = normalizeHeader(cell);
  if (status === 'paid' && !areTicked) return false;
  return DONE.has(status) || (status.includes('done') && !/not done|undone/.test(status));
}

const REFUSED =
  /^(?:rejected|refused|declined|cancell?ed|void(?:ed)?|imekataliwa|imefutwa|haijakubaliwa|haija(?:nunuliwa|fanyika|tumika|chukuliwa)|haikufanyika|(?:not (?:yet )?|to be )(?:bought|done|purchased|supplied|delivered|taken|used))\b/i;

/** A cost that was refused or never took place. In a description, "Cancelled trip, parking" is still a cost. */
export function mentionsRefusedCost(cell: Cell, isNameOfCost = false): boolean {
  const text = cellText(cell);
  const [mark = ''] = REFUSED.exec(text) ?? [];
  return mark !== '' && (!isNameOfCost || /^\s*(?:$|[^\p{L}\d\s])/u.test(text.slice(mark.length)));
}
