import { hasQuestionWord } from '@/assistant/language/questionTests';
import { type PartyNames, partyNames } from '@/assistant/money/names/knownNames';
import { isInFull, namesIn, namesOthers } from '@/assistant/money/slips/on-papers/namesOnSlips';
import { amountsOf } from '@/assistant/money/slips/on-papers/slipTwins';
import type { SlipBatchDraft, SlipBatchItem } from '@/assistant/money/slips/slipBatch';
import { parseSlipBatchAction } from '@/assistant/money/slips/slipFlows';
import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { takesFromFunds } from '@/assistant/reading/costs/supplierFunds';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { invoiceRefsIn } from '@/assistant/reading/names/readInvoiceReference';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import type { Turn } from '@/assistant/turn/turn';
import { wrapped } from '@/core/text/wrapped';

/** "Iingie kwenye balance yao", "add this to their float", "ni amana yetu kwao", "tumewapa hela mbele" */
const INTO_BALANCE = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      balance|salio|float|funds?|deposit|amana|advance|prepa(?:id|y\p{L}*)|account|akaunti|akiba|
      (?:hela|pesa|fedha) mbele|(?:i|zi)(?:kae|baki) (?:kwao|kwake|pale)|stays? (?:with|at)|
      (?:we|they) hold (?:with|for)|(?:ku)?top-? ?up
    )(?!\p{L})
  `,
  'iu',
);

/** "Details of payment: FUEL DEPOSIT ISAKA OCT", "Advance for clearances, January" */
const PAID_AHEAD =
  /\b(?:fuel|diesel|mafuta|supplier) (?:deposit|float|balance)\b|\badvance\b(?!.*\bt ?\d{3}\b)|\btop-? ?up\b|\bprepa(?:id|y\w*)\b/i;

/** "Tumepunguza deni la mafuta", "part of what we owe them": of a debt that no single cost is */
const PAYS_DEBT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      (?!ha|si)\p{L}*(?:pung|lip)\p{L}*\s+(?:\p{L}+\s+){0,2}?(?:ma)?deni|
      (?:reduc|clear|pa(?:y|id)|settl)\p{L}*\s+(?:\p{L}+\s+){0,3}?(?:debts?|what we owe\p{L}*|old balance)|
      (?:part|some) of (?:the|our|their) debt
    )(?!\p{L})
  `,
  'iu',
);

/** What is owed to a supplier is paid out of what he holds: the money goes there first. */
export function tellOfDebt(said: string): string {
  return PAYS_DEBT.test(said) && !INTO_BALANCE.test(said)
    ? 'Pesa hii inaingia kwenye salio letu kwao. Gharama tunazodaiwa zilipwe kutoka salio hilo, za zamani kwanza.'
    : '';
}

/** "Imetoka kwenye account ya operations" is where it came from. */
const FROM_ACCOUNT = /(?<!\p{L})\p{L}*(?:toka|from)\s+(?:\p{L}+\s+){0,3}?(?:account|akaunti)(?!\p{L})/giu;

/** Whether money has left an account of the company for a supplier */
export function paidSupplier({ hints, from, into }: SlipBatchItem, { supplier }: PartyNames): boolean {
  return from !== undefined && !into && namesIn(hints.beneficiary ?? '', supplier).some(isInFull);
}

/** Whether it is said to be for the balance of the supplier who got it. */
export function isForBalance(slip: SlipBatchItem, said: string, names: PartyNames): boolean {
  return (
    paidSupplier(slip, names) &&
    (INTO_BALANCE.test(said) || PAYS_DEBT.test(said) || PAID_AHEAD.test(slip.hints.narration ?? ''))
  );
}

/** "Hatujalipia bili yoyote", beside what is said of the balance, asks nothing. */
const asksOfBalance = (words: string) =>
  words.includes('?') || words.split(/[,;.]\s+/).some((clause) => INTO_BALANCE.test(clause) && hasQuestionWord(clause));

/**
 * "Tumeongeza hela kwenye account yetu kwao, sio kulipa bili": in whatever words, money that a supplier got is said to stay with
 * him, and nothing else of it than its slip tells.
 */
export async function staysWithSupplier({ items }: SlipBatchDraft, turn: Turn): Promise<boolean> {
  const { words } = turn;
  const names = await partyNames(turn);
  const said = withoutDenied(words).replace(FROM_ACCOUNT, ' ');
  const paid = items.flatMap(({ hints }) => amountsOf(hints));
  const isOther =
    asksOfBalance(words) ||
    takesFromFunds(said) ||
    invoiceRefsIn(said).length > 0 ||
    platesIn(said).length > 0 ||
    // What chooses in as many words is read with what it says besides.
    parseSlipBatchAction(said) !== null ||
    readNamedAmounts(said).some(({ value, isDoubtful }) => !isDoubtful && !paid.includes(value ?? 0)) ||
    // "Our float there" is none of the company's accounts.
    namesOthers({ items }, said, { ...names, account: new Set([...names.account].filter(isInFull)) });
  return !isOther && INTO_BALANCE.test(said) && items.every((slip) => paidSupplier(slip, names));
}

/** "Topup ya Mkuki Makambako", beside a slip to "MKUKI ENERGIES": whom it has paid, where that says more than the slip. */
export async function payeeSaid({ items }: SlipBatchDraft, turn: Turn): Promise<string> {
  const named = namesIn(turn.words, (await partyNames(turn)).supplier);
  const payees = items.map(({ hints }) => hints.beneficiary?.toLowerCase() ?? '');
  const isOnSlip = (name: string) => payees.some((payee) => payee.includes(name.toLowerCase()));
  return named.every(isOnSlip) ? '' : named.join(' ');
}
