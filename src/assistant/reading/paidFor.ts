import { wrapped } from '@/core/text/wrapped';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import { namesOldDebt } from './oldDebt';
import { dayPlacesIn } from './readReplyDate';

/** What tells that a paper pays something of another day: "ESCORT T221DVF 21/12", on the receipt of a wallet. */
export function paidForIn(text: string, isSent: boolean): Pick<ExpenseFileRow, 'paidFor'> {
  return { paidFor: { days: dayPlacesIn(text).map(({ day }) => day), isSent } };
}

/** "Ulinzi wamelipwa ile escort", "tumewalipa", "they were paid for it", "lile deni": somebody got what he was owed. */
const PAID_SOMEBODY = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?:a|wa)(?:me|li)(?:sha)?lipwa|(?:tu|ni)(?:me|li)(?:sha)?(?:m|wa)lipa|(?:were|was|been|got) paid for|
      paid (?:them|him|her|off)|(?:lile|hilo|that|the) (?:deni|debt)
    )(?!\p{L})
  `,
  'iu',
);

/** What is said beside a paper may name such a day, too ("ni ile escort ya tar 21"), or that its money was owed. */
export function withDebtSaid(file: ExpenseFileRow, words: string): ExpenseFileRow {
  const { paidFor } = file;
  if (!paidFor) return file;
  const said = dayPlacesIn(words).map(({ day }) => day);
  const isSent = paidFor.isSent || PAID_SOMEBODY.test(words) || namesOldDebt(words);
  return { ...file, paidFor: { days: [...paidFor.days, ...said], isSent } };
}
