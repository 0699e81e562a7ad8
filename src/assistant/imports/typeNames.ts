import { normalizeAssistantText } from '@/records/matching/assistantText';

/** The name of an expense type in the form in which types are compared: "Tyre", "Tyres" and "tyres " are one. */
export function typeKey(name: string): string {
  return normalizeAssistantText(name)
    .replace(/([a-z]{2})ies\b/g, '$1y')
    .replace(/([a-z]{2}[^s\W])s\b/g, '$1');
}
