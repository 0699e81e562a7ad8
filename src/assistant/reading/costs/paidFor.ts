import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { wrapped } from '@/core/text/wrapped';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { namesOldDebt } from './oldDebt';

/** "Part payment of repair bill 20/12", "sehemu ya deni lao" */
const IS_PART =
  /(?<!\p{L})(?:(?:part(?:ial)?|first|second|third|1st|2nd|3rd|instal?lment)[\s-]+(?:re)?payment|instal?lment|part of (?:the|their|our|that|an?) (?:old )?(?:debt|bill|invoice|balance)|(?:sehemu|nusu|awamu)(?: ya)?(?: \p{L}+)? (?:ma)?deni|malipo ya (?:awamu|sehemu))(?!\p{L})/iu;

/** What it pays a part of isn't itself paid in part. */
export const withoutPartOfDebt = (words: string) => words.replace(IS_PART, ' deni la zamani');

/** "Payment of invoice 4471", "settlement of clearance invoice": the bill came before this paper. */
const PAYS_BILL =
  /(?<!\p{L})(?:(?:payment|settlement|clearance|balance) (?:of|for|against)|paid against|malipo ya)(?: (?!due)\p{L}+){0,3} (?:invoice|bill|ankara|deni|debt)(?!\p{L})/iu;

/** What tells that a paper pays something of another day: "ESCORT T221DVF 21/12", on the receipt of a wallet. */
export function paidForIn(text: string, isSent: boolean): Pick<ExpenseFileRow, 'paidFor'> {
  const days = dayPlacesIn(text).map(({ day }) => day);
  return { paidFor: { days, isSent: isSent || PAYS_BILL.test(text), ...(IS_PART.test(text) && { isPart: true }) } };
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
  const isPart = paidFor.isPart === true || IS_PART.test(words);
  const isOld = namesOldDebt(words) || (isPart && /(?<!\p{L})(?:deni|debt)(?!\p{L})/iu.test(words));
  const isSent = paidFor.isSent || isOld || PAID_SOMEBODY.test(words);
  const days = [...paidFor.days, ...said];
  return { ...file, paidFor: { days, isSent, ...(isOld && { isOld }), ...(isPart && { isPart }) } };
}
