import { wrapped } from '@/core/text/wrapped';
import type { Meaning } from '../meanings';
import { ASKS, type Settling, saysAny, saysOnly } from './settling';

const PAID_AND_NOT = new RegExp(
  wrapped`
    \b\w*lipwa\s+(?:na|au|and|or)\s+(?:zile\s+)?(?:ambazo\s+)?(?:(?:zisizo|hazija|haija)\w*lipwa|bado)\b|
    \b(?:zisizo|(?:ambazo\s+)?hazija)\w*lipwa\s+(?:na|au|and|or)\s+(?:zile\s+)?(?:zilizo|zime)\w*lipwa\b|
    \bpaid (?:and|or) (?:unpaid|open)\b|\b(?:unpaid|open) (?:and|or) paid\b
  `,
  'i',
);

const ALL_PAID_AND_NOT = new RegExp(`^(?=.*\\b(?:zote|all|every)\\b).*(?:${PAID_AND_NOT.source})`, 'i');

const LISTED: readonly Meaning[] = ['customers', 'suppliers', 'owners', 'drivers'];

/** What a file or a report shall hold. */
export const OF_FILES: readonly Settling[] = [
  // "Open trips to Excel with the driver names": the file tells them, and chooses none.
  {
    written: /\bwith (?:the |their |all )?drivers?(?: names?)?\b/i,
    isSo: (says) => says.has('hasDriver') && says.has('trips'),
    drops: 'hasDriver',
    adds: 'drivers',
  },
  // "Nataka kupakua ripoti ya magari" downloads it, and no truck is unloaded.
  {
    written: /\bkupakua\b/i,
    isSo: (says) =>
      says.has('offloading') &&
      saysAny(says, ['file', 'report', 'statement', 'invoices', 'expenses', 'papers', 'records']),
    drops: 'offloading',
    adds: 'file',
  },
  // "Zilizolipwa na zisizolipwa" in a file are all of them.
  ...(['paid', 'unpaid', 'owed'] as const).map(
    (drops): Settling => ({ written: PAID_AND_NOT, isSo: (says) => says.has('invoices') && says.has('file'), drops }),
  ),
  // "Nataka invoice zote, zilizolipwa na ambazo hazijalipwa": each is listed, where nobody asks for sums.
  ...(['paid', 'unpaid'] as const).map(
    (drops): Settling => ({
      written: ALL_PAID_AND_NOT,
      isSo: (says) => says.has('invoices') && !saysAny(says, ['count', 'amount', 'compare']),
      drops,
    }),
  ),
  // "Customer balances" in a file are what they owe.
  {
    written: /./,
    isSo: (says) =>
      says.has('customers') && says.has('balance') && saysOnly(says, ['customers', 'balance', 'file', 'mail', ...ASKS]),
    drops: 'balance',
    adds: 'owed',
  },
  // "Report ya suppliers wote" is the list of them; that of a single one tells how he stands.
  {
    written: /\b(?:wote|zote|yote|all|every|kila)\b/i,
    isSo: (says) => says.has('report') && says.size === 2 && saysOnly(says, ['report', ...LISTED]),
    drops: 'report',
    adds: 'which',
  },
];
