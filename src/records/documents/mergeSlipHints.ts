/*
 * Puts what a slip says into a draft, either adding it to what is there or filling gaps only. The
 * draft itself stays unchanged; callers get a new object.
 */
import type { SlipHints } from './slipHints';

interface SlipFields {
  readonly amount?: number;
  readonly date?: string;
  readonly reference?: string;
  readonly description?: string;
}

/**
 * A missing, zero or negative addition leaves the current amount as it is, unrounded. Otherwise
 * the sum is rounded: 1,000.4 and 500.3 give 1,501.
 */
export function accumulateSlipAmount(current: number | undefined, added: number | undefined): number | undefined {
  return added !== undefined && added > 0 ? Math.round((current ?? 0) + added) : current;
}

/**
 * Text that is already contained isn't added again, so the same slip read twice leaves no double.
 * If both are blank, the result is undefined rather than an empty string.
 */
export function appendSlipText(
  current: string | undefined,
  addition: string | undefined,
  separator = '\n',
): string | undefined {
  const [text, added] = [current?.trim() ?? '', addition?.trim() ?? ''];
  if (!text || !added) return text || added || undefined;
  return text.includes(added) ? text : `${text}${separator}${added}`;
}

/** With `accumulateAmount`, the amounts of several slips add up. Otherwise, only empty fields are filled. */
export function mergeSlipHints<Draft extends SlipFields>(
  draft: Draft,
  { amount, date, reference, narration }: SlipHints,
  { accumulateAmount = false }: { readonly accumulateAmount?: boolean } = {},
): Draft {
  // An amount of 0 counts as empty and gets filled.
  const addsAmount = accumulateAmount || !((draft.amount ?? 0) > 0);
  return {
    ...draft,
    amount: addsAmount ? accumulateSlipAmount(draft.amount, amount) : draft.amount,
    date: draft.date || date,
    reference: accumulateAmount ? appendSlipText(draft.reference, reference, ', ') : draft.reference || reference,
    description: accumulateAmount ? appendSlipText(draft.description, narration) : draft.description || narration,
  };
}
