import { amountValue, readableAmount } from '@/core/money/amounts';
import { formatWholeAmountTyping, parseWholeAmountInput } from '@/core/money/amountTyping';

/** A booked amount as the forms have it, in whole units; empty for none. */
export function editableAmount(booked: unknown): string {
  const amount = Math.round(Math.abs(readableAmount(booked)));
  return amount > 0 ? formatWholeAmountTyping(String(amount)) : '';
}

/** What a form sends: an amount that nobody touched keeps its cents. NaN when the typed one can't be read. */
export function editedAmount(typed: string, booked: unknown): number {
  return typed !== '' && typed === editableAmount(booked)
    ? Math.abs(amountValue(booked))
    : parseWholeAmountInput(typed);
}
