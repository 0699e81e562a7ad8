export interface SearchTermOptions {
  /** Searches "123 456" as two numbers instead of one text. */
  readonly spaceSeparatedNumericTerms?: boolean;
}

export function normalizeSearchCompact(value: string | null | undefined): string {
  return (value ?? '').toLowerCase().replace(/\s+/g, '');
}

/** Prepares a search term once, to test many texts for it. */
function termTest(query: string): (haystack: string) => boolean {
  const term = query.trim().toLowerCase();
  const compactTerm = normalizeSearchCompact(term);
  return (haystack) => haystack.toLowerCase().includes(term) || normalizeSearchCompact(haystack).includes(compactTerm);
}

/** True if the text contains the query, ignoring spaces: "t123" finds "T 123 ABC". */
export function matchesLooseSearch(haystack: string, query: string): boolean {
  return termTest(query)(haystack);
}

/** Splits a search text at commas, semicolons, line breaks and vertical bars. */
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

/** Reads a list's search text once, and returns the test for each row. */
export function createLooseSearchTest(text: string, options?: SearchTermOptions): (haystack: string) => boolean {
  const tests = parseMultiSearchTerms(text, options).map(termTest);
  return (haystack) => tests.length === 0 || tests.some((test) => test(haystack));
}

export function matchesLooseSearchAny(haystack: string, text: string, options?: SearchTermOptions): boolean {
  return createLooseSearchTest(text, options)(haystack);
}
