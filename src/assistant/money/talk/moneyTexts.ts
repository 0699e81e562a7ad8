import type { JsonRecord } from '@/core/json/jsonRecord';

import { moduleTitle } from '../../actions/moduleAccess';
import type { Booked } from '../confirmAndPost';
import type { MoneyKind, MoneyTexts } from '../moneyKind';

/** Suggested answers to a summary. */
export const ANSWERS = ['ndio', 'ghairi'];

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

/** The title of the module that lists the draft's record. */
export function moduleNameOf<Draft extends JsonRecord>({ modules, moduleOf }: MoneyKind<Draft>, draft: Draft): string {
  return moduleTitle(moduleOf?.(draft) ?? modules[0]);
}

/** An example of a reply that changes the draft. */
export function exampleOf<Draft extends JsonRecord>({ changeWords }: MoneyKind<Draft>): string {
  return changeWords.includes('kiasi') ? '"kiasi 600000" au "tarehe jana"' : `"${changeWords[0]} …"`;
}
