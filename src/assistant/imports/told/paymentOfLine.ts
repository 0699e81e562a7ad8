import { OTHER_FUNDS, payerPlacesIn, saysAllOfIt } from '@/assistant/imports/payers/linePayer';
import { hasPaid, lacksPayer } from '@/assistant/imports/payers/paymentKnown';
import { PAID_BY, PAID_SOMEHOW } from '@/assistant/imports/whole-file/saidOfFile';

import { namesOldDebt } from '@/assistant/reading/costs/oldDebt';
import { wrapped } from '@/core/text/wrapped';
import { businessDay } from '@/core/time/businessTime';
import type { Fact, Place } from '../../uploads/told/fact';
import { isTownAlone } from '../../uploads/told/whereabouts';
import type { ExpenseImportRow } from '../importTypes';
import { recordIn } from './partsOfLine';
import type { Side } from './partTold';

const IN_CASH = /(?<!\p{L})(?:cash|keshi|taslimu)(?!\p{L})/iu;

/** What lies with somebody: "salio", "funds"; of money, it has to be said that it is the company's own. */
const HELD = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      salio|salo|balance|funds?|deposit|amana|akiba|advance|prepaid|
      (?:hela|pesa|fedha|float)\s+(?:[yz]etu|tuli[yz]o\p{L}+)|our\s+(?:money|float)|(?:money|float)\s+(?:that\s+)?we
    )(?!\p{L})
  `,
  'iu',
);
const THEIRS =
  /(?<!\p{L})(?:[ylz]ao|kwao|wao|with them|their|(?:m|wa)sambazaji|(?:m|wa)uzaji|supplier|[ylz]etu|our)(?!\p{L})/iu;
const AT_BANK = /(?<!\p{L})(?:benki?|bank|account|akaunti)(?!\p{L})/iu;
const HAS_NONE = /(?<!\p{L})(?:ha(?:ku|tu|wa)na|no|without|bila|si|sio|siyo|not)(?!\p{L})/iu;

/** "Salio letu kwa Fundi", of Fundi's own bill */
export function paysFromFunds(facts: readonly Fact[], words: string, row: ExpenseImportRow): boolean {
  if (facts.some(({ is }) => is === 'funds')) return true;
  if (facts.some(({ is }) => is === 'owed')) return false;
  const isSeller = (fact: Fact) =>
    fact.is === 'party' && fact.named.supplier?.records.some(({ row: { id } }) => id === row.supplierId) === true;
  const clause = words.split(/[,;.]\s/).find((each) => HELD.test(each)) ?? '';
  const isHeld = THEIRS.test(clause) || facts.some((fact) => isSeller(fact) && !fact.isDenied);
  return clause !== '' && isHeld && !AT_BANK.test(clause) && !HAS_NONE.test(clause);
}

const OWN_FUNDS = 'kutoka salio letu';

/** "Parking ya Tunduma ni 7,000", "mpaka Tunduma", of a line that is called so */
const tellsWhere = (town: Place, facts: readonly Fact[], words: string, { file }: ExpenseImportRow) =>
  file.description.toLowerCase().includes(words.slice(town.from, town.to).toLowerCase()) &&
  facts.some(
    (fact) =>
      (fact.is === 'cost' || (fact.is === 'party' && !fact.named.account)) &&
      /^\s+(?:(?:[yzw]a|at|in)\s+)?$/i.test(words.slice(fact.to, town.from)),
  );

/** A bank's slip proves its payment: "deni la mafuta" beside it is what it pays, unless its user says "bado hatujalipa". */
function paysDebtNamed(words: string, { file, paidBy, supplierId }: ExpenseImportRow): boolean {
  const isProven = file.isPaid === true && file.paidFor?.isSent === true && Boolean(file.paidFrom);
  return isProven && hasPaid(paidBy, supplierId) && !payerPlacesIn(words, []).some(({ payer }) => payer.isOwed);
}

/** "Clearance, toka Tunduma", "cash ya Tunduma": a till, and not where it was bought */
const LEADS_FROM = /(?<!\p{L})(?:\p{L}*toka|from|by|na|kwa|kwenye|cash|petty|float|till)\s+(?:ya\s+)?$/iu;

/** Who or what has paid a line, as commands say it; null where it can't be so. */
export function paymentTold(
  told: readonly Fact[],
  words: string,
  row: ExpenseImportRow,
  part: number | undefined,
): { readonly order?: string } | null {
  const facts = told.filter(({ isDenied }) => !isDenied);
  const says = (is: Side | 'funds' | 'wallet' | 'cost') => facts.some((fact) => fact.is === is);
  // "Mpaka, Tunduma, mkopo": nobody has paid it from there.
  const isOwedThere = says('owed') && !says('paid') && !part;
  // "Clearance, Tunduma", beside the photo of a bill that nobody has called paid
  const isUnpaidBill = row.file.paidFor !== undefined && !row.file.isPaid && !says('paid') && !part;
  const isWhereBought = ({ from }: Fact) => isUnpaidBill && says('cost') && !LEADS_FROM.test(words.slice(0, from));
  const isOnlyPlace = (fact: Fact) =>
    isTownAlone(fact) && (says('funds') || isOwedThere || tellsWhere(fact, facts, words, row) || isWhereBought(fact));
  const account = recordIn(
    facts.filter((fact) => !isOnlyPlace(fact)),
    row,
    'account',
  );
  if (account === null) return null;
  const isOwed = says('owed') && !namesOldDebt(words) && !paysDebtNamed(words, row);
  const isOfFunds = !account && paysFromFunds(facts, words, row);
  const isOfOther = isOfFunds && row.supplierId && recordIn(facts, row, 'supplier') !== undefined;
  if (isOfOther) return { order: `malipo ${OTHER_FUNDS}` };
  const said = account ? `kutoka ${account.label}` : isOfFunds ? OWN_FUNDS : undefined;
  const known = hasPaid(row.paidBy, row.supplierId) ? row.paidBy : undefined;
  if (part) {
    const from = said ?? (known && (known.isFunds ? OWN_FUNDS : `kutoka ${known.label}`));
    return from
      ? { order: `${PAID_BY}${part} ${from}, iliyobaki ni deni` }
      : { order: `${PAID_SOMEHOW}imelipwa ${part}` };
  }
  // "Ilipwe kesho na petty cash Dar"
  const isLater = facts.some((fact) => fact.is === 'day' && fact.day > businessDay());
  if (account && isLater) return { order: 'malipo ni deni' };
  const isAll = row.file.partPaid !== undefined && saysAllOfIt(words);
  if (account) {
    return account.row.id === known?.id && !known?.part
      ? {}
      : { order: `malipo ${isAll ? 'yote ' : ''}${account.label}` };
  }
  if (isOfFunds) return known?.isFunds ? {} : { order: `malipo ${OWN_FUNDS}` };
  if (isOwed) return { order: 'malipo ni deni' };
  if (says('wallet') && (says('paid') || lacksPayer(row))) return { order: 'malipo Selcom' };
  // "Imelipwa yote", where a part of it was
  if (says('paid') && saysAllOfIt(words) && known?.part) return { order: `malipo yote ${known.label}` };
  if (!says('paid') || known || row.file.isPaid) return {};
  return { order: `${PAID_SOMEHOW}imelipwa${saysAllOfIt(words) ? ' yote' : ''}${IN_CASH.test(words) ? ' cash' : ''}` };
}
