/*
 * Gives a component today's date as text in the default locale.
 */
import { useCurrentDay } from '@/core/time/useCurrentDay';

export function formatToday(): string {
  return new Date().toLocaleDateString();
}

export function useToday(): string {
  return useCurrentDay(formatToday);
}
