import type { PartyNames } from '@/assistant/money/names/knownNames';
import { isInFull, isSamePayee, namesIn, onPapers } from '@/assistant/money/slips/on-papers/namesOnSlips';
import type { SlipBatchDraft } from '@/assistant/money/slips/slipBatch';
import type { SlipBatchAction } from '@/assistant/money/slips/slipFlows';
import { namePlacesIn } from '@/assistant/reading/words-left/wordAccount';
import type { PartyOnPapers } from './orderOnPapers';

const PARTIES: Partial<Record<SlipBatchAction, Omit<PartyOnPapers, 'name'>>> = {
  personal_expense: { sort: 'owner' },
  personal_revenue: { sort: 'owner' },
  supplier_topup: { sort: 'supplier', side: 'to' },
};

/** "Nimelipa Gurudumu", beside the slip: whoever was named there gets the money, unless the user names another one. */
export function partyOf(
  { said = '', items }: SlipBatchDraft,
  action: SlipBatchAction,
  reply: string,
  names: PartyNames,
): readonly PartyOnPapers[] {
  const party = PARTIES[action];
  if (!party || namePlacesIn(reply, names[party.sort]).length > 0) return [];
  const places = namePlacesIn(said, names[party.sort]);
  const [whole] = places.toSorted((one, other) => other.to - other.from - (one.to - one.from));
  const isOnly = whole && places.every(({ from, to }) => from >= whole.from && to <= whole.to);
  const name = isOnly ? said.slice(whole.from, whole.to) : '';
  // "Mkuki" is short for the one that its slip names in full.
  const isOnSlip = items.some(({ hints }) => hints.beneficiary?.toLowerCase().includes(name.toLowerCase()));
  return name && !isOnSlip ? [{ ...party, name }] : [];
}

/** Whom the papers of a transfer or of an owner's money name, where nobody has said it. */
export function partiesOnPapers(
  { items }: SlipBatchDraft,
  action: SlipBatchAction,
  names: PartyNames,
): readonly PartyOnPapers[] {
  if (action === 'balance_transfer') {
    const [{ payer = '', beneficiary = '' } = {}, another] = items.map(({ hints }) => hints);
    const supplierIn = (name: string) => (another ? [] : namesIn(name, names.supplier).filter(isInFull).slice(0, 1));
    // Where it names only one side, the other one is asked for.
    return [
      ...supplierIn(payer).map((name) => ({ sort: 'supplier', side: 'from', name }) as const),
      ...supplierIn(beneficiary).map((name) => ({ sort: 'supplier', side: 'to', name }) as const),
    ];
  }
  const party = PARTIES[action];
  const [name, another] = party?.sort === 'owner' ? onPapers(items, names.owner) : [];
  return party && name && !another ? [{ ...party, name }] : [];
}

const SAYS_WAY = /\b(?:(?:ku|ime|ili)?toka|(?:kw|ime|ili)enda|kwa|from|to|into|out)\b/i;

/**
 * "Hiyo ya Kibaha Tyre", beside a paper that says who gave and who got: a lone name turns nothing round, but it may be the side
 * that the paper leaves open. Null where the words say more, or the paper nothing.
 */
export function transferOnPapers(
  batch: SlipBatchDraft,
  reply: string,
  names: PartyNames,
): { readonly reply: string; readonly parties: readonly PartyOnPapers[] } | null {
  const parties = partiesOnPapers(batch, 'balance_transfer', names);
  const [name, another] = namesIn(reply, names.supplier);
  if (parties.length === 0 || !name || another || SAYS_WAY.test(reply)) return null;
  const isOnPaper = batch.items.some(({ hints }) =>
    [hints.payer, hints.beneficiary].some((party) => isSamePayee(party, name)),
  );
  const open = (['from', 'to'] as const).find((side) => parties.every((party) => party.side !== side));
  const others = reply.split(/[,;]\s+/).filter((clause) => !clause.includes(name));
  const added = isOnPaper || !open ? [] : [{ sort: 'supplier', side: open, name } as const];
  return isOnPaper || open ? { reply: others.join(', '), parties: [...parties, ...added] } : null;
}
