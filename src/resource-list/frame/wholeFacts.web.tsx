import type { ReactNode } from 'react';

const FACT = /(\b(?:TZS|USD) -?\d[\d,]*|\bT \d{3} [A-Z]{3}\b|\b\d{4}-\d\d-\d\d\b)/;
const WHOLE = { whiteSpace: 'nowrap' } as const;

/** The browser's twin: browsers also end a line inside a day. */
export function wholeFacts(text: string): ReactNode {
  const parts = text.split(FACT);
  if (parts.length === 1) return text;
  return parts.map((part, place) =>
    place % 2 === 0 ? (
      part
    ) : (
      // biome-ignore lint/suspicious/noArrayIndexKey: a text has no other parts than these, and always in this order.
      <span key={place} style={WHOLE}>
        {part}
      </span>
    ),
  );
}
