import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { fundsNamed } from '@/assistant/reading/costs/supplierFunds';
import { businessDay } from '@/core/time/businessTime';
import type { Filled, OrderFrame } from '../order-frame/orderFrame';
import { inShillings, noteOf, settled } from '../order-frame/settled';
import type { SupplierBalanceAddDraft } from './balanceAddDraft';

type Draft = SupplierBalanceAddDraft;

function asDraft({ parties, amount, day, ...said }: Filled): Draft {
  const { id, label } = settled(parties.supplier);
  return {
    supplierId: id,
    supplierLabel: label,
    ...inShillings(amount),
    date: day ?? businessDay(),
    description: noteOf(said),
  };
}

/** "585,000 salio la Gurudumu" may say what has paid a cost: no word of it adds anything. */
function onlyNamesFunds(words: string, supplier = ''): boolean {
  const amounts = readNamedAmounts(words);
  const rest = amounts.reduceRight((left, { from, to }) => left.slice(0, from) + left.slice(to), words);
  return !words.includes('+') && fundsNamed(rest, supplier) !== null;
}

/** "Gurudumu ongeza balance 1,350,000" */
export const balanceAddOrder: OrderFrame<Draft> = {
  slots: { supplier: { takes: ['supplier'], side: 'to', isKey: true } },
  // "Add it to the truck's costs" puts nothing into anybody's funds: they only grow where they are named.
  needs: [['balance']],
  verbs: ['put'],
  topics: ['balance'],
  // "PUMA wametupa bonus, iingie kwenye salio lao"
  besides: ['earn'],
  needsDeed: true,
  isNoted: true,
  hasReason: true,
  reply: asDraft,
  draft(filled, { words }) {
    const draft = asDraft(filled);
    return onlyNamesFunds(words, draft.supplierLabel) ? null : draft;
  },
};
