import { memoizeByText } from '@/core/text/memoizeByText';
import { normalizeAssistantText } from '@/records/matching/assistantText';

/** Simplifies a type's name, so that "Tyre", "Tyres" and "tyres " are equal. */
export const typeKey = memoizeByText((name) =>
  normalizeAssistantText(name)
    .replace(/([a-z]{2})ies\b/g, '$1y')
    .replace(/([a-z]{2}[^s\W])s\b/g, '$1'),
);
