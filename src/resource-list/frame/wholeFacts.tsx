import type { ReactNode } from 'react';

const FACT = /\b(?:(?:TZS|USD) -?\d|T \d{3} [A-Z]{3}\b)/g;

/** A text to draw: an amount stays beside its currency, and a plate in one piece, where a line ends. */
export function wholeFacts(text: string): ReactNode {
  return text.replace(FACT, (fact) => fact.replaceAll(' ', '\u00A0'));
}

export function factsOnOneLine(text: string): ReactNode {
  return text;
}
