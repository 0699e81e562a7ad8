export interface SearchTermOptions {
  /** "123 456" asks for two numbers instead of one text. */
  readonly spaceSeparatedNumericTerms?: boolean;
}

export function normalizeSearchCompact(value: string | null | undefined): string {
  return (value ?? '').toLowerCase().replace(/\s+/g, '');
}

/** One term, made ready once for the many texts that it is held against. */
function termTest(query: string): (haystack: string) => boolean {
  const term = query.trim().toLowerCase();
  const compactTerm = normalizeSearchCompact(term);
  return (haystack) => haystack.toLowerCase().includes(term) || normalizeSearchCompact(haystack).includes(compactTerm);
}

/** True when the text holds the query, blanks aside: "t123" finds "T 123 ABC". */
export function matchesLooseSearch(haystack: string, query: string): boolean {
  return termTest(query)(haystack);
}

/** Commas, semicolons, line breaks and bars separate several terms. */
export function parseMultiSearchTerms(text: string, options: SearchTermOptions = {}): readonly string[] {
  const typed = text.trim();
  if (!typed) return [];
  if (/[,;|\r\n]/.test(typed)) {
    return typed
      .split(/[,;|\r\n]+/)
      .map((term) => term.trim())
      .filter(Boolean);
  }
  if (options.spaceSeparatedNumericTerms && /^\d+(?:\s+\d+)+$/.test(typed)) return typed.split(/\s+/);
  return [typed];
}

/** The search of a list: reads what was typed once and gives the test for each of its rows. */
export function looseSearchTest(text: string, options?: SearchTermOptions): (haystack: string) => boolean {
  const tests = parseMultiSearchTerms(text, options).map(termTest);
  return (haystack) => tests.length === 0 || tests.some((test) => test(haystack));
}

export function matchesLooseSearchAny(haystack: string, text: string, options?: SearchTermOptions): boolean {
  return looseSearchTest(text, options)(haystack);
}
