import { normalizeAssistantText } from '@/records/matching/assistantText';

/** Simplifies a type's name, so that "Tyre", "Tyres" and "tyres " are equal. */
export function typeKey(name: string): string {
  return normalizeAssistantText(name)
    .replace(/([a-z]{2})ies\b/g, '$1y')
    .replace(/([a-z]{2}[^s\W])s\b/g, '$1');
}
