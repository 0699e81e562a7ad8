import type { ReactNode } from 'react';

import { Icon, type IconName } from '@/ui/icons/Icon';

const SIGNS: Readonly<Record<string, IconName>> = { '📅': 'calendar-outline', '📍': 'location-outline' };
const FACT = /(📅|📍|\b(?:TZS|USD) -?\d[\d,]*|\bT \d{3} [A-Z]{3}\b|\b\d{4}-\d\d-\d\d\b)/u;
const SIGN = /(📅|📍)/u;
const WHOLE = { whiteSpace: 'nowrap' } as const;

/** The browser version also keeps dates on one line. It draws 📅 and 📍 as icons, because some computers lack them. */
export function keepFactsTogether(text: string): ReactNode {
  return inParts(text, FACT);
}

/** For text that never wraps. Only 📅 and 📍 are replaced. */
export function renderFactsOnOneLine(text: string): ReactNode {
  return inParts(text, SIGN);
}

function inParts(text: string, kept: RegExp): ReactNode {
  const parts = text.split(kept);
  if (parts.length === 1) return text;
  return parts.map((part, place) => {
    if (place % 2 === 0) return part;
    const sign = SIGNS[part];
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: the parts of a text never change places.
      <span key={place} style={WHOLE}>
        {sign ? <Icon name={sign} size={12} color="currentColor" /> : part}
      </span>
    );
  });
}
