import { wrapped } from '@/core/text/wrapped';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import { costKindIn } from '@/records/expenses/costKind';

const WHOSE = String.raw`(?:(?:the|your|our|their|its|prepaid|dollar|usd|shilling|(?:client|customer|company)(?:'?s)?)\s+)`;
export const FUNDS = String.raw`(?:pre-?paid|prepayment|deposit|advance|(?:credit\s+)?balance|funds|float|salio|akiba|amana)`;
/** "We have drawn this on your float" */
const WHAT = String.raw`(?:\s+(?:this|it|these|them|all|the\s+(?:above|total|amount)))?`;
const ACCOUNT = `(?:a/c|account|akaunti)`;
/**
 * Behind its total, a shop prints what has paid it: "CUSTOMER ADVANCE A/C 820,000", "ACCOUNT (PREPAID): 820,000". What was
 * paid before is another sum.
 */
const TENDERED = wrapped`
  (?:
    (?:customer|client|company)(?:'?s)?\s+(?:pre-?paid|prepayment|deposit|advance|float)(?:\s+${ACCOUNT})?|
    ${ACCOUNT}\W+pre-?paid|pre-?paid\W+${ACCOUNT}
  )(?=\W+(?:tzs|tshs?)?\W*\d{1,3}(?:,\d{3})+)
`;
/** "FLEET ACCOUNT 767,500, ACC BALANCE 16,832,500": what is left on an account has paid it; without that, it may be owed there. */
const FROM_ACCOUNT = wrapped`
  (?:fleet|customer|client|company)(?:'?s)?\s+${ACCOUNT}(?=
    \W+(?:tzs|tshs?)?\W*\d[\d,]*(?:[.\s]\d\d)?\s+(?:(?:${ACCOUNT}|acc|available|remaining|new)\s+)+bal(?:ance)?\W*
    (?:tzs|tshs?)?\W*[1-9]
  )
`;
/** On a pad: "Cash / Cheque No. ___" */
const HOW_ON_PAD = String.raw`(?:cash|taslimu)\s*/\s*(?:cheque|hundi)\s+n[oa]\b\.?`;
const THEIRS = String.raw`(?:[yl]enu|[yl]ao|[yl]ako|[yl]ake|[yl]a\s+(?!simu|m-?pesa|airtel|halo|mixx|tigo)[a-z]+)(?!\s+la\s+m-?pesa)`;

/**
 * What a supplier holds for the company, as the source of a payment: "Deducted from your deposit with us", "PAID BY PREPAID
 * A/C". What is charged to an account is owed, "paid by deposit" may be one at a bank, and "deposit 500,000" was paid before.
 */
const FROM_FUNDS = new RegExp(
  String.raw`\b(?:${[
    String.raw`(?:deduct(?:ed)?|charged?|taken?|debit(?:ed)?|draw[ns]?|settled?|paid|payment|recover(?:ed)?|set\s+off)\W+(?:from|to|against|off|out\s+of)\s+${WHOSE}*${FUNDS}`,
    String.raw`(?:from|against|off|out\s+of)\W+${WHOSE}+${FUNDS}`,
    String.raw`(?:draw[ns]?|deducted|debited|taken|charged|booked|covered|cleared|met)${WHAT}\W+(?:(?:up)?on|by|through|via|under)\W+your\s+${WHOSE}*${FUNDS}`,
    wrapped`
      (?:paid|payment|pay|settle(?:d|ment)|sale|tender|mode|method|type|malipo)\W+
      (?:(?:mode|method|type|by|via|through|with|using|kwa|ni)\W+)*
      (?:${WHOSE}+${FUNDS}|${FUNDS}\s+${THEIRS}|(?:${ACCOUNT}\W+)?pre-?paid|(?:deposit|advance|salio)\s+${ACCOUNT})
    `,
    String.raw`${WHOSE}+${FUNDS}\s+(?:with\s+us\s+)?(?:has\s+been|was|is)\s+(?:debited|charged|reduced|used)`,
    String.raw`${HOW_ON_PAD}\W+(?:${WHOSE}+)?${FUNDS}`,
    TENDERED,
    // "Account HARBO / QIM FLEET (prepaid)"
    String.raw`${ACCOUNT}\W+(?:(?!not|no|is|if|or)[a-z]+\W+){1,5}\(pre-?paid\)?`,
    FROM_ACCOUNT,
    // "[ ] Cash [X] Client deposit account"
    String.raw`x[\]l|)]?\s+${WHOSE}+${FUNDS}`,
    String.raw`(?:kwenye|kutoka|katika|toka|kwa)\s+${FUNDS}\s+${THEIRS}`,
    // "Compte client (à déduire du dépôt)"
    String.raw`d[eé]dui(?:re|te?)\s+(?:du|de|sur)\s+(?:l[ea]|votre|son)?\s*(?:d[eé]p[oô]t|avance|solde|provision)`,
    String.raw`${FUNDS}\s+${THEIRS}\s+(?:i|li)me(?:katwa|punguzwa|pungua|tumika)`,
  ].join('|')})(?!\w)(?:\W+(?:tzs|tshs?)?\W*(\d{1,3}(?:,\d{3})+))?`,
  'gi',
);

const NAMES_FUNDS = new RegExp(String.raw`\b${FUNDS}\b`, 'i');
const OF_TILL = /\b(?:petty|cash|till)\b/i;

/** "HARBO deposit", where it stands what has paid a line; "driver advance" is what he has got himself. */
export const isOfFunds = (payer: string) =>
  NAMES_FUNDS.test(payer) && !OF_TILL.test(payer) && costKindIn(payer) === null;

/** "Your prepayment", whatever heads it */
export const OWN_FUNDS = new RegExp(String.raw`^\W*(?:${WHOSE}+${FUNDS}|${FUNDS}\s+${THEIRS})\W*$`, 'i');

/** "Late returns are charged to your deposit", "interest is charged on your balance", "haijakatwa kwenye salio lenu" */
const NOT_SO =
  /\b(?:not|never|no|if|unless|may|can|late|interest|riba|any|refund\w*|bila|kama|ikiwa|ha[iy]\w*ja\w+|bado)\b[^.;:]{0,60}$/i;

/** "Pay through your deposit with us or Benki ya Pwani": nobody has chosen yet. */
const OR_ELSE = /^[^.;:\n]{0,30}\b(?:or|au)\b/i;
const ELSE = /\b(?:or|au)\b[^.;:\n]{0,20}$/i;

const BY_TRANSFER =
  /\b(?:paid|settled|payment (?:mode|method)|(?:mode|method) of payment)\W+(?:(?:by|via|through|kwa)\W+)?(?:[a-z]+ )?(?:transfer|deposit)\b(?! to\b)/gi;

/** "Njia CRDB WAKALA" */
const BY_CHANNEL = /^\W*(?:(?:payment )?channel|njia(?: ya malipo)?)\b.*$/gim;

/** "Settlement: client deposit account", "Paid by bank transfer": how a receipt was paid makes no transfer of it. */
export const withoutWayPaid = (paper: string) =>
  [FROM_FUNDS, BY_TRANSFER, BY_CHANNEL].reduce((left, way) => left.replace(way, ' ; '), paper);

/** What a supplier says of the money that he holds for the company has paid his receipt, unless it was another sum. */
export function paidOnPaper(paper: string, total: number): Pick<ExpenseFileRow, 'isFromDeposit'> {
  const text = paper.replace(/\s+/g, ' ');
  const isPaid = [...text.matchAll(FROM_FUNDS)].some(
    ({ 0: said, index, 1: sum }) =>
      !(NOT_SO.test(text.slice(0, index)) || ELSE.test(text.slice(0, index))) &&
      !OR_ELSE.test(text.slice(index + said.length)) &&
      (!sum || Number(sum.replaceAll(',', '')) === Math.round(total)),
  );
  return isPaid ? { isFromDeposit: true } : {};
}
