/*
 * Keeps a small record of what the conversation was last about, and uses it to turn short
 * follow-ups into complete requests. After a command, the record is copied and filled in from the
 * action, then from the rows that were read and from names in the user's text. Labels from open
 * drafts can be laid over it afterwards. A follow-up is tested against fixed phrases, and the
 * first test that matches and has its remembered value builds the new request. Nothing is stored
 * here: the exported functions return a new record or a text, which the caller has to keep.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import type { NamedEntity } from '@/records/matching/mentions';
import { extractTruckPlateFromText } from '@/records/trucks/plates';

import type { AnswerSubjects } from '../answers/records/recordsAnswer';
import type { Period } from '../language/periodRanges';
import { collapseWhitespace, createPhraseRegex, createStartPhraseRegex } from '../language/phrases';
import type { AmountLimit, AssistantAction, ReportFormat } from '../requests/assistantAction';
import type { UnderstoodRequest } from '../requests/readRequest';
import type { AssistantSession } from './session';

/**
 * What the last messages were about. It makes "hiyo tena" (that again) and "iko wapi?" (where is it?) understandable.
 */
export interface ConversationMemory {
  /**
   * Time of the last command in ISO form. Adding labels from open drafts doesn't renew it.
   */
  readonly updatedAt?: string;
  readonly lastUserCommand?: string;
  readonly lastActionKind?: string;
  readonly lastModuleId?: string;
  /** A truck, an owner, a supplier, a bank or the title of a list. */
  readonly lastEntityLabel?: string;
  readonly lastCustomerLabel?: string;
  readonly lastSupplierLabel?: string;
  /**
   * The last question or order that was fully understood. "Na Twiga Tiles?" (and Twiga Tiles?) asks it again for
   * another name.
   */
  readonly lastAsked?: PreviousQuestion;
  readonly lastTopic?: 'customer_invoice_statement' | 'supplier_statement' | 'bank_reconciliation';
}

/** What the assistant understood from a request. */
export interface PreviousQuestion {
  readonly says: readonly string[];
  readonly names: readonly NamedEntity[];
  readonly plates: readonly string[];
  readonly numbers: readonly string[];
  readonly periods: readonly Period[];
  readonly currency?: 'TZS' | 'USD';
  readonly format?: ReportFormat;
  readonly limit?: AmountLimit;
  readonly except?: UnderstoodRequest['except'];
  readonly leftOut?: UnderstoodRequest['leftOut'];
  readonly search?: UnderstoodRequest['search'];
  /** The record or name that the answer was about. */
  readonly told?: AnswerSubjects;
  /** The request before, if this one continued it. */
  readonly after?: PreviousQuestion;
}

/** Where the rows of an answer came from. */
interface ReadRows {
  readonly moduleId: ModuleId;
  readonly title: string;
}

/**
 * Lets the functions below fill in a copy field by field, while the memory that callers hold stays
 * readonly.
 */
type Changing = { -readonly [Field in keyof ConversationMemory]: ConversationMemory[Field] };

const LONGEST_COMMAND = 200;
/** Words that may stand between "customer" and the name. */
const CONNECTORS = '(?:(?:statement|taarifa|invoice|ankara|ya|za|la|wa|of|for|kwa)\\s+)*';
/**
 * The connectors are skipped before the name is captured, so "customer statement ya Twiga Tiles"
 * gives "Twiga Tiles". The name has to begin with a letter and is captured up to 41 characters,
 * which can include words that follow it.
 */
const CUSTOMER = new RegExp(`\\b(?:mteja|customer|wateja)\\s+${CONNECTORS}([a-z][a-z0-9\\s&.-]{1,40})`, 'i');
const SUPPLIER = new RegExp(`\\b(?:supplier|wasambazaji|msambazaji)\\s+${CONNECTORS}([a-z][a-z0-9\\s&.-]{1,30})`, 'i');
const PAPERS = createPhraseRegex('statement, invoice, ankara');

const CUSTOMER_STATEMENT = createPhraseRegex('statement ya invoice, customer statement');
const SUPPLIER_STATEMENT = createPhraseRegex('supplier statement, statement ya supplier, wasambazaji');
const RECONCILIATION = createPhraseRegex('bank reconciliation, linganisha benk');

export function emptyConversationMemory(): ConversationMemory {
  return {};
}

export function updateConversationMemory(
  memory: ConversationMemory | null | undefined,
  commandText: string,
  action: AssistantAction,
  snapshot?: ReadRows | null,
): ConversationMemory {
  const next: Changing = {
    ...memory,
    updatedAt: new Date().toISOString(),
    lastUserCommand: commandText.slice(0, LONGEST_COMMAND),
    lastActionKind: action.kind,
  };
  // The order counts: what the action says is written first, so the module and title of rows that
  // were really read replace it below. An empty module or title leaves it standing.
  rememberSubject(next, action);
  if (snapshot?.moduleId) next.lastModuleId = snapshot.moduleId;
  if (snapshot?.title) next.lastEntityLabel = snapshot.title;

  // The capture may run on past the name, so it is cut at the first word for a paper: "mteja Twiga
  // Tiles invoice" gives "Twiga Tiles". If nothing is left, the customer from before stays.
  const customer = CUSTOMER.exec(commandText)?.[1]?.split(PAPERS)[0]?.trim();
  if (customer) next.lastCustomerLabel = customer;
  const said = collapseWhitespace(commandText);
  // These three tests don't exclude each other. If a message matches several, the last match sets
  // the topic.
  if (CUSTOMER_STATEMENT.test(said)) next.lastTopic = 'customer_invoice_statement';
  if (SUPPLIER_STATEMENT.test(said)) {
    next.lastTopic = 'supplier_statement';
    // A supplier is only remembered from a message that asks for a supplier statement, whereas a
    // customer's name is taken from any command.
    const supplier = SUPPLIER.exec(commandText)?.[1]?.trim();
    if (supplier) next.lastSupplierLabel = supplier;
  }
  if (RECONCILIATION.test(said)) next.lastTopic = 'bank_reconciliation';
  return next;
}

/**
 * Changes `next` in place. Kinds of action that aren't listed keep the module and label of an
 * earlier message.
 */
function rememberSubject(next: Changing, action: AssistantAction): void {
  switch (action.kind) {
    case 'export_data':
    case 'export_module_list':
    case 'fetch_data':
      next.lastModuleId = action.moduleId;
      return;
    case 'truck_location':
      next.lastEntityLabel = action.plateQuery;
      return;
    case 'ceo_intel': {
      const plate = extractTruckPlateFromText(action.query);
      // A query without a plate must not wipe out the label that is already remembered.
      if (plate) next.lastEntityLabel = plate;
      return;
    }
    case 'export_truck_owner_report':
    case 'email_truck_owner_report':
      next.lastEntityLabel = action.ownerQuery;
      return;
    case 'export_supplier_balance_report':
      next.lastEntityLabel = action.supplierQuery;
      return;
    case 'export_bank_balance_report':
      next.lastEntityLabel = action.bankQuery;
  }
}

/** Adds what the open drafts are about. They are more exact than the user's words. */
export function patchMemoryFromAssistantSession(
  memory: ConversationMemory,
  session: AssistantSession,
): ConversationMemory {
  const next: Changing = { ...memory };
  const customer = labelIn(session.customerInvoiceStatementDraft, 'customerLabel');
  if (customer) {
    next.lastCustomerLabel = customer;
    next.lastTopic = 'customer_invoice_statement';
  }
  const supplier = labelIn(session.expenseImport, 'supplierLabel');
  if (supplier) {
    next.lastSupplierLabel = supplier;
    next.lastTopic = 'supplier_statement';
  }
  // The account's own label is preferred, and the bank as it was asked for stands in while that is
  // empty. Being last, an open reconciliation also decides the topic when several drafts are open.
  const account = labelIn(session.bankReconDraft, 'accountLabel') || labelIn(session.bankReconDraft, 'bankQuery');
  if (account) {
    next.lastEntityLabel = account;
    next.lastTopic = 'bank_reconciliation';
  }
  return next;
}

/**
 * Gives an empty string for a closed draft, a missing field or a value that isn't text, so callers
 * need only one test before they overwrite anything.
 */
function labelIn(draft: Readonly<Record<string, unknown>> | null, field: string): string {
  const label = draft?.[field];
  return typeof label === 'string' ? label : '';
}

/** If a request contains only these words, it is about the same list as before. */
const SAME_LIST = createPhraseRegex(
  'export, toa, pakua, download, nipe, nipatie, share, save, hifadhi, pdf, excel, xlsx, csv, picha, picture, photo, png, ' +
    'spreadsheet, karatasi, whatsapp, hiyo, hizo, hii, tena, again, same, kwa, kama, ya, as, in, to, it, that, tafadhali, ' +
    'please, faili, file, data, orodha, list',
  'gi',
);
const SAME_AGAIN = createStartPhraseRegex('hiyo, hizo, hii, hilo, tena, same, vilevile, endelea');
const LIST = createStartPhraseRegex('data, orodha, list');
const WHERE = createPhraseRegex(
  'iko wapi, ipo wapi, liko wapi, lipo wapi, yuko wapi, yupo wapi, location, gps, gprs, where is it',
);
/**
 * The remembered label may also be an owner, a bank or a list's title. Only one that begins like
 * "T 123" or "T123" counts as a truck.
 */
const PLATE_START = /^T\s?\d/i;
/** If a question contains only these words, it is about the same truck as before. */
const SAME_TRUCK = createPhraseRegex(
  'iko, ipo, liko, lipo, yuko, yupo, wapi, location, gps, gprs, where, is, it, its, the, na, je, ya, lori, gari, truck, ' +
    'hilo, hiyo, hii, yake, sasa, leo, now, nipe, onyesha, show, tafadhali, please',
  'gi',
);
const THAT_CUSTOMER = createPhraseRegex(
  'huyo mteja, kwa huyo mteja, ile statement, ile ya jana, kama nilivyosema, as i said, same customer',
);
const ITS_STATEMENT = createPhraseRegex('post, weka, apost, invoice, statement');
const THAT_SUPPLIER = createPhraseRegex('huyo supplier, kwa huyo msambazaji, ile taarifa ya supplier');
const THAT_BANK = createPhraseRegex('ile benk, hiyo benk, same bank, ile reconciliation');

/**
 * Tells whether anything but the given words, spaces and punctuation is left. "Iko wapi?" leaves
 * nothing, but "iko wapi invoice" leaves "invoice" and so isn't about the same truck. `words`
 * needs the global flag, or only its first match would be removed.
 */
function leaves(said: string, words: RegExp): boolean {
  return said.replace(words, '').replace(/[\s.,!?]+/g, '') !== '';
}

/** Turns a short follow-up, such as "iko wapi?" (where is it?), into a complete request. */
export function expandWithConversationMemory(text: string, memory: ConversationMemory | null | undefined): string {
  const typed = text.trim();
  if (!memory || !typed) return typed;
  // Lower case and single spaces serve the tests only. What the user typed is returned or appended
  // as it was, apart from spaces at its ends.
  const said = collapseWhitespace(typed.toLowerCase());
  const { lastModuleId, lastUserCommand, lastEntityLabel, lastCustomerLabel } = memory;

  // Tested first, so "hiyo pdf" after "Nipe orodha ya lori" becomes "Nipe orodha ya lori — hiyo
  // pdf". Without a remembered command, the tests below still get their turn.
  if (SAME_AGAIN.test(said) && lastUserCommand) return `${lastUserCommand} — ${typed}`;
  if (LIST.test(said) && lastModuleId && !leaves(said, SAME_LIST)) return `Nipe data ya ${lastModuleId}`;
  const truck = PLATE_START.test(lastEntityLabel ?? '') && lastEntityLabel;
  if (truck && WHERE.test(said) && !leaves(said, SAME_TRUCK)) return `Lori ${truck} iko wapi?`;
  if (THAT_CUSTOMER.test(said) && lastCustomerLabel) {
    // "Ile statement" asks for the customer's invoice statement, while "huyo mteja" alone only
    // names the customer again.
    return ITS_STATEMENT.test(said) ? `Statement ya invoice ${lastCustomerLabel}` : `Mteja ${lastCustomerLabel}?`;
  }
  if (THAT_SUPPLIER.test(said) && memory.lastSupplierLabel) return `Supplier statement ${memory.lastSupplierLabel}`;
  if (THAT_BANK.test(said) && lastEntityLabel) return `Bank reconciliation ${lastEntityLabel}`;
  return typed;
}
