import type { Booked } from '@/assistant/money/booking/postOnce';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { moduleTitle } from '../../actions/moduleAccess';
import type { MoneyKind, MoneyTexts } from '../moneyKind';

/** To a summary. */
export const ANSWERS = ['ndio', 'ghairi'];
/** What was doubted is right. */
export const AS_IT_WAS = 'ndio, kama ilivyo';

/** The company's own funds are meant then. */
export const SOURCE_NOT_NAMED = 'Chanzo hakikutajwa, kwa hiyo ni fedha za kampuni. Kama ni kingine, andika "kutoka …".';

export function paragraphs(...texts: readonly (string | undefined)[]): string {
  return texts.filter(Boolean).join('\n\n');
}

export function whatIsBooked(booked: readonly Booked[]): string {
  const titles = booked.map(({ title }) => title).filter(Boolean);
  return titles.length > 0 ? `Zilizorekodiwa: ${titles.join(', ')}.` : '';
}

export function textsOf<Draft extends JsonRecord>({ texts }: MoneyKind<Draft>, draft: Draft | null): MoneyTexts {
  return typeof texts === 'function' ? texts(draft) : texts;
}

/** Where people look such a record up. */
export function moduleNameOf<Draft extends JsonRecord>({ modules, moduleOf }: MoneyKind<Draft>, draft: Draft): string {
  return moduleTitle(moduleOf?.(draft) ?? modules[0]);
}

/** A change that the user may type. */
export function exampleOf<Draft extends JsonRecord>({ changeWords }: MoneyKind<Draft>): string {
  return changeWords.includes('kiasi') ? '"kiasi 600000" au "tarehe jana"' : `"${changeWords[0]} …"`;
}
