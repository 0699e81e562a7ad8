/*
 * Writes the part of a reply that lists the costs waiting behind the one on view, with the invoice
 * of each, what holds it up, and the line it repeats. Every waiting fill becomes a draft of its
 * own and is resolved alongside the others against books requested once for the whole list. The
 * closing sentence depends on the draft's isAllOffered, not on what these lines turn out to say.
 */
import { formatMoneyWhole } from '@/core/money/moneyText';

import { type CustomerExpenseDraft, type ListedFill, notUnderstood, startDraft } from './expenseDraft';
import { readBooks, resolveDraftEntities } from './expenseResolution';
import { invoiceOfFill } from './expenseTexts';
import { repeatedFills } from './repeatedFills';

const YES_TO_ALL = 'Jibu **ndio** kuweka zote zilizo tayari; zisizo tayari zitasubiri.';
const NONE_READY = 'Hakuna iliyo tayari kuwekwa sasa.';

interface ToldOfFill {
  readonly invoice: string;
  readonly blocked?: string;
}

function tellFill(fill: ListedFill, { invoice, blocked }: ToldOfFill, first: number | undefined): string {
  const { place, truck_plate, expense_date, description, expense_type_hint, quantity = 0, currency } = fill;
  const { total_amount: total = 0 } = fill;
  // A total of 0 beside 200 litres reads "200L, bado haina bei", but with no litres either, the
  // zero amount itself is shown.
  return [
    ...[place ? `  ${place}.` : '  •', expense_date, truck_plate || '(lori?)', description ?? expense_type_hint],
    total > 0 || quantity === 0 ? formatMoneyWhole(total, currency?.toUpperCase()) : `${quantity}L, bado haina bei`,
    ...(invoice ? [`— ${invoice}`] : []),
    ...(blocked ? [`— ⚠ ${blocked}`] : []),
    ...(first ? [`— ni sawa na mstari ${first}: inawekwa mara moja tu`] : []),
  ].join(' ');
}

/** Behind the first cost of a list, the others are named with the invoices that they come off: one yes books them all. */
export async function tellOthers(token: string, draft: CustomerExpenseDraft): Promise<string> {
  const { next = [], isAllOffered } = draft;
  const repeated = repeatedFills(draft);
  const books = readBooks(token);
  const lines = await Promise.all(
    next.map(async (fill) => {
      const resolved = await resolveDraftEntities(token, startDraft(fill, ''), books);
      // Only one reason is told: words not understood hide whatever resolving found, and a block
      // hides a warning.
      const blocked = fill.unheard ? notUnderstood(fill.unheard, fill.place) : (resolved.blocked ?? resolved.warning);
      return tellFill(fill, { invoice: invoiceOfFill(resolved), blocked }, repeated.get(fill));
    }),
  );
  return `\n\nZinazofuata kwenye orodha:\n${lines.join('\n')}\n${isAllOffered ? YES_TO_ALL : NONE_READY}`;
}
