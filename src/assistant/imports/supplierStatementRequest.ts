import { normalizeAssistantText } from '@/records/matching/assistantText';

import { collapseWhitespace, createPhraseRegex } from '../language/phrases';
import type { AssistantTurnResult, Turn } from '../turn/turn';

const COMMAND = createPhraseRegex(
  'supplier statement, statement ya supplier, statement ya wasambazaji, kagua statement, check supplier statement, ' +
    'verify supplier statement, post supplier statement, wasambazaji statement, taarifa ya msambazaji, ' +
    'kagua taarifa ya supplier',
);
const NAME_AFTER = /(?:supplier statement|statement ya supplier|kagua statement)\s+(?:ya|for|of|kwa)\s+(.+)/i;
const NAME_BETWEEN = /\b(?:supplier|wasambazaji)\s+(.+?)\s+statement\b/i;
/** The name in "supplier ni QIM" (the supplier is QIM). */
const NAME_SAID = /\b(?:supplier|msambazaji)\s+(?:ni|is)\s+([^,;.]+)/i;
const FILE_WORDS = createPhraseRegex('excel, pdf, picha, picture, upload, file, import', 'gi');
const OTHER_WORDS = createPhraseRegex(
  'supplier, statement, msambazaji, wasambazaji, taarifa, kagua, check, post, verify, ya',
  'gi',
);

export function isSupplierStatementImportCommand(text: string): boolean {
  return COMMAND.test(normalizeAssistantText(text));
}

function extractSupplierQueryFromStatementCommand(text: string): string {
  const name = NAME_SAID.exec(text)?.[1] ?? NAME_AFTER.exec(text)?.[1] ?? NAME_BETWEEN.exec(text)?.[1] ?? '';
  return collapseWhitespace(name.replace(FILE_WORDS, ' '));
}

/** The supplier in a message such as "Supplier statement QIM", or just "QIM". */
export function readStatementSupplier(text: string): string {
  const name = text.replace(FILE_WORDS, ' ').replace(OTHER_WORDS, ' ');
  return extractSupplierQueryFromStatementCommand(text) || collapseWhitespace(name);
}

/** Explains how to upload a statement, if the user asks for one without a file. */
export async function askForSupplierStatement({ typedText, session }: Turn): Promise<AssistantTurnResult | null> {
  if (!isSupplierStatementImportCommand(typedText)) return null;
  return {
    message:
      'Pakia supplier statement (Excel/PDF/picha) hapa chini. Nitalinganisha na expenses za mfumo — sema jina la ' +
      'supplier kama "Supplier statement QIM".',
    session,
    suggestions: ['Supplier statement QIM', 'Kagua statement', 'Unaweza nini?'],
  };
}
