import { parseApiError } from '@/core/http/errorSentences';
import { readCustomerInvoiceStatementRowsFromAsset } from '@/records/documents/customerStatementFile';
import { isPictureFile } from '@/records/documents/pickedFile';
import { isOcrNativeAvailable } from '@/records/documents/pictureText';

import { canAccessModule } from '../actions/moduleAccess';
import { INVOICE_TEXTS } from '../money/invoice/scannedInvoice';
import { openDraft } from '../turn/draftSlots';
import { createTurn } from '../turn/turn';
import { closedDraftNote, closing } from '../turn/waitingAnswers';
import type { Upload, UploadResult } from '../uploads/upload';
import { afterBulkPost } from './customerStatement';
import { startCustomerInvoiceStatementFromFile } from './customerStatementCheck';
import { asksToPostAllOf } from './postRequest';
import { executeCustomerStatementBulkPost } from './statementBulkPost';
import { extractCustomerQueryFromStatementCommand } from './statementCommands';
import { CustomerNotFound } from './statementCustomer';
import type { CustomerStatementDraft } from './statementDraft';
import { nextSteps } from './statementTurn';

const WHOSE = 'Ni mteja gani? Andika jina — mfano KOPEL, Velmora.';
const NO_READER =
  'Kisoma maandishi ya picha hakipatikani sasa hivi. Jaribu tena baadaye, au bandika orodha ya invoice: "Statement ya invoice KOPEL" na namba zake.';

/** Without "statement", "excel" and the like. */
function nameAlone(text: string): string {
  return extractCustomerQueryFromStatementCommand(`customer statement ${text}`);
}

/** "Kagua invoice za KOPEL" */
function lastNameIn(words: string): string {
  const name = /\b(?:za|ya|kwa|of|for)\s+(?!.*\b(?:za|ya|kwa|of|for)\s)(.+)$/i.exec(words)?.[1] ?? '';
  return nameAlone(name);
}

function nameInFileName(name: string): string {
  return nameAlone(name.replace(/\.\w+$/, '').replace(/[_-]+/g, ' '));
}

async function checkFor(
  names: readonly string[],
  check: (name: string) => ReturnType<typeof startCustomerInvoiceStatementFromFile>,
) {
  for (const name of names) {
    try {
      return await check(name);
    } catch (error) {
      if (!(error instanceof CustomerNotFound)) throw error;
    }
  }
  return null;
}

/** Checks the statement in a file, and creates what is missing when the words beside it ask for that. */
export async function handOverCustomerStatement(upload: Upload): Promise<UploadResult> {
  const { words, name = '', session, options, onProgress } = upload;
  const [file] = upload.files;
  const { token, role, showAllModules } = options;
  const waiting = { said: `Uploaded customer invoice statement: ${file.name}`, session };
  if (!token) return { ...waiting, message: INVOICE_TEXTS.signIn };
  if (!canAccessModule('invoices', role, showAllModules)) return { ...waiting, message: INVOICE_TEXTS.refusal };

  const lines = await readCustomerInvoiceStatementRowsFromAsset(file);
  if (lines.length === 0 && isPictureFile(file) && !isOcrNativeAvailable()) return { ...waiting, message: NO_READER };
  const typed = [name, words].flatMap((text) => [extractCustomerQueryFromStatementCommand(text), lastNameIn(text)]);
  const { lastTopic, lastCustomerLabel = '' } = session.conversationMemory;
  const spokenOf = lastTopic === 'customer_invoice_statement' ? lastCustomerLabel : '';
  const names = [...typed, name, nameInFileName(file.name), spokenOf].filter((each) => each.length > 1);
  const checked = await checkFor([...new Set(names)], (customer) =>
    startCustomerInvoiceStatementFromFile(token, customer, file.name, lines, (done, all) =>
      onProgress?.(`Ninakagua invoice ${done} kati ya ${all}…`),
    ),
  );
  if (!checked) {
    const unknown = [name, ...typed].find(Boolean);
    const message = unknown ? `Sikupata mteja "${unknown}". ${WHOSE}` : WHOSE;
    return { ...waiting, message, asksForName: true };
  }
  const { draft, message } = checked;
  const turn = createTurn(words, session, options);
  const note = closedDraftNote(closing(turn));
  const opened = openDraft(session, 'customerInvoiceStatementDraft', draft);
  const next = await postAtOnce(draft, { ...turn, session: opened });
  return {
    said: `Customer invoice statement upload: ${file.name} · ${draft.customerLabel}`,
    session: opened,
    suggestions: nextSteps(draft),
    ...next,
    message: [message, next?.message].filter(Boolean).join('\n\n') + note,
  };
}

/** Whoever hands a statement over with the word to post it has agreed with the customer. */
async function postAtOnce(draft: CustomerStatementDraft, turn: ReturnType<typeof createTurn>) {
  const { token, role, showAllModules } = turn.options;
  if (!token || draft.result.notPosted === 0 || !asksToPostAllOf(draft, turn)) return null;
  const agreed = { ...draft, agreedToPost: true };
  try {
    return afterBulkPost(await executeCustomerStatementBulkPost(token, agreed, { role, showAllModules }), turn);
  } catch (error) {
    const session = { ...turn.session, customerInvoiceStatementDraft: agreed };
    return { message: parseApiError(error, 'Imeshindikana kuweka invoice kutoka statement.'), session };
  }
}
