import { amountOrZero, amountValue } from '@/core/money/amounts';
import { formatWholeAmountTyping, parseWholeAmountInput } from '@/core/money/amountTyping';

/** A saved amount as the forms show it: rounded to whole units, or empty if there is none. */
export function formatEditableAmount(booked: unknown): string {
  const amount = Math.round(Math.abs(amountOrZero(booked)));
  return amount > 0 ? formatWholeAmountTyping(String(amount)) : '';
}

/** The amount to send. If the user hasn't changed it, it keeps its cents. NaN if the typed text isn't a number. */
export function parseEditedAmount(typed: string, booked: unknown): number {
  return typed !== '' && typed === formatEditableAmount(booked)
    ? Math.abs(amountValue(booked))
    : parseWholeAmountInput(typed);
}
