/*
 * Builds small pieces of the Swahili replies about a money draft from the conversation's config,
 * the draft and the records already booked; it keeps no state.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';

import { moduleTitle } from '../../actions/moduleAccess';
import type { BookedRecord } from '../confirmAndPost';
import type { MoneyConversationConfig, MoneyTexts } from '../moneyConversationConfig';

/** Suggested answers to a summary. */
export const SUMMARY_ANSWERS = ['ndio', 'ghairi'];

/**
 * Undefined and empty texts drop out, so a caller can pass optional parts without leaving blank
 * gaps.
 */
export function joinParagraphs(...texts: readonly (string | undefined)[]): string {
  return texts.filter(Boolean).join('\n\n');
}

/**
 * Records without a title are left out; with no titles at all it gives '', which `joinParagraphs`
 * skips.
 */
export function bookedPaymentsMessage(booked: readonly BookedRecord[]): string {
  const titles = booked.map(({ title }) => title).filter(Boolean);
  return titles.length > 0 ? `Zilizorekodiwa: ${titles.join(', ')}.` : '';
}

export function readMoneyTexts<Draft extends JsonRecord>(
  { texts }: MoneyConversationConfig<Draft>,
  draft: Draft | null,
): MoneyTexts {
  // Texts given as a function are worked out from the draft on each call, and it may get null.
  return typeof texts === 'function' ? texts(draft) : texts;
}

/** The title of the module that lists the draft's record. */
export function draftModuleTitle<Draft extends JsonRecord>(
  { modules, moduleOf }: MoneyConversationConfig<Draft>,
  draft: Draft,
): string {
  // The first module stands in where the config has no `moduleOf`, or that gives none for this
  // draft.
  return moduleTitle(moduleOf?.(draft) ?? modules[0]);
}

/** An example of a reply that changes the draft. */
export function changeReplyExample<Draft extends JsonRecord>({ changeWords }: MoneyConversationConfig<Draft>): string {
  return changeWords.includes('kiasi') ? '"kiasi 600000" au "tarehe jana"' : `"${changeWords[0]} …"`;
}
