import { useDay } from '@/core/time/useDay';

export function todayText(): string {
  return new Date().toLocaleDateString();
}

export function useToday(): string {
  return useDay(todayText);
}
