import { wrapped } from '@/core/text/wrapped';

const DONE = '(?:executed|completed|successful|approved|processed|paid)';
const NOT_DONE = '(?:rejected|failed|declined|cancelled|returned)';
/** "(1)", "|" */
const BETWEEN = String.raw`(?:\s*\(\d+\))?[^\S\n]*[|•·]?[^\S\n]+`;
const MENU = new RegExp(
  wrapped`^[^\n.,:]*\b(?:${DONE}${BETWEEN}${NOT_DONE}|${NOT_DONE}${BETWEEN}${DONE})\b[^\n.,:]*$`,
  'gim',
);

/**
 * "In progress (1) Executed Rejected Templates" heads a bank's list with all that may become of a payment, and says nothing of
 * the one below it. All else keeps its place.
 */
export const withoutMenus = (screen: string) => screen.replace(MENU, (menu) => ' '.repeat(menu.length));
