const NOT_IN_NAMES = /[^A-Za-z0-9_\u00C0-\u024F]+/g;

/** A file name without extension that is valid on every system. Words are joined by "_". */
export function safeExportFileName(text: string | null | undefined, limit = 100): string {
  const name = (text ?? 'export').replace(NOT_IN_NAMES, '_').replace(/^_+|_+$/g, '');
  return name.slice(0, limit) || 'export';
}

export function safeExportFileBase(text: string | null | undefined): string {
  return safeExportFileName(text, 48);
}

/** Adds the current time to a file name, so that each export is a new file. */
export function timeStampedFileName(base: string, extension: string): string {
  return `${base}-${Date.now()}${extension}`;
}

/** Adds " (2)", " (3)" and so on until the name is unique, and adds it to `taken`. Ignores upper and lower case. */
export function reserveUniqueName(
  taken: Set<string>,
  nameWith: (suffix: string) => string,
  suffixOf = (copy: number) => ` (${copy})`,
): string {
  for (let copy = 1; ; copy += 1) {
    const name = nameWith(copy === 1 ? '' : suffixOf(copy));
    const key = name.toLowerCase();
    if (taken.has(key)) continue;
    taken.add(key);
    return name;
  }
}
