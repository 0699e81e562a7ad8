import type { ReactNode } from 'react';

const FACT = /\b(?:(?:TZS|USD) -?\d|T \d{3} [A-Z]{3}\b)/g;

/** Keeps amounts and number plates on one line: "TZS 5,000" never breaks after "TZS". */
export function keepFactsTogether(text: string): ReactNode {
  return text.replace(FACT, (fact) => fact.replaceAll(' ', '\u00A0'));
}

export function renderFactsOnOneLine(text: string): ReactNode {
  return text;
}
