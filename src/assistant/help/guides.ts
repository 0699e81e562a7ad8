/*
 * Keeps step-by-step instructions by topic and finds the one that fits what a user wrote. The
 * message is lower-cased and run through an ordered list of tests; the first that passes gives a
 * topic, and the topic is looked up among the guides. Tests and guides are tied together by that
 * string alone. The guide found can then be turned into a numbered text, which needs nothing but
 * the guide itself.
 */
import type { ModuleId } from '@/core/navigation/moduleIds';
import { findModule } from '@/navigation/modules/registry';
import { containsAny } from '../language/phrases';

export interface AssistantGuide {
  /**
   * Must be unique: the lookup stops at the first entry with the topic, so a second one with the
   * same topic would never be found.
   */
  readonly topic: string;
  readonly title: string;
  readonly moduleId: ModuleId;
  /**
   * Tells the user where to go. Without it, or with an empty one, the message leaves out the line
   * about the related module.
   */
  readonly moduleTitle?: string;
  readonly steps: readonly string[];
}

/**
 * Takes the module's title from the registry, so a renamed module shows its new name in its
 * guides. The lookup runs for each of these guides while this module loads, not when a guide is
 * asked for. An entry whose place is called something other than its module, such as "Profile →
 * Staff activity" for `users`, is written out as an object instead.
 */
function guide(topic: string, title: string, moduleId: ModuleId, steps: readonly string[]): AssistantGuide {
  return { topic, title, moduleId, moduleTitle: findModule(moduleId).title, steps };
}

/**
 * Steps are written without numbers: formatGuideMessage counts them by position, so a step put in
 * the middle renumbers those behind it. The commands quoted in the steps are only text, and a
 * change to how a command is understood has to be carried over here by hand.
 */
export const ASSISTANT_GUIDES: readonly AssistantGuide[] = [
  guide('create_invoice', 'Create invoice (unda ankara)', 'invoices', [
    'Say "Unda invoice". The assistant asks for the route (customer and truck, or the route number), the person on the invoice, the invoice number and the amount.',
    'You can also give everything in one message.',
    'Reply "ndio" or "yes" to confirm, or "ghairi" or "cancel" to stop.',
    'You can also scan the invoice: tap the receipt button or say "Pakia invoice". The assistant finds the route by truck and date. It refuses a second invoice with the same number for that truck.',
  ]),
  guide('scan_invoice', 'Scan invoice (pakia invoice)', 'invoices', [
    'Tap the receipt button or say "Pakia invoice".',
    'The assistant reads the plate, date, number and amounts from the photo.',
    'The customer on the invoice can be different from the customer of the trip. To change it, say "badilisha customer QIM" or "invoice person VELMORA".',
    'An invoice in USD shows its amounts in USD and TZS. Amounts in TZS don’t include the 18% VAT.',
    'The assistant finds the going or return route by truck and date.',
    'Say "ndio" to confirm. On a phone, also use your fingerprint, face or PIN.',
    'If the truck already has this invoice, the assistant tells you before it records anything.',
    'If another registration name already has an invoice with this number, the new number gets a 0 in front.',
  ]),
  guide('balance_transfer', 'Balance transfer (supplier → supplier)', 'bank-transfers', [
    'Give everything in one message: "Fanya transfer kutoka SELCOM kwenda PUMA kiasi 500000".',
    'Or say "Fanya balance transfer" and answer step by step.',
    'Reply "ndio" or "yes" to confirm, or "ghairi" or "cancel" to stop.',
    'After the transfer, the voucher opens as a PDF. Say "Export Excel" to get it as an Excel file.',
  ]),
  guide('supplier_balance_add', 'Add supplier balance (ongeza salio)', 'supplier-balances', [
    'Give everything in one message: "Add balance to QIM 20000000".',
    'Or say "Ongeza salio" and answer step by step.',
    'Say "ndio" to confirm, or "ghairi" to cancel. On a phone, also use your fingerprint, face or PIN.',
    'The assistant then shows the new balance.',
  ]),
  guide('bank_details_customer', 'Send bank details to a customer', 'banks', [
    'Ask for the account by its name: "Export bank details PDF ya NMB TZS", "Nipe picha ya akaunti CRDB" or "Maelezo ya benk Velmora USD".',
    'Or open Bank Accounts, open the account and use its export button.',
    'The file contains the account name, bank, branch, number and currency.',
    'It never contains the balance, so you can send it to customers.',
  ]),
  guide('unpaid_invoices', 'Unpaid invoices', 'invoices', [
    'Say "open unpaid invoices", or open Invoices and tap Unpaid.',
    'Open a row to see its payments and record new ones.',
    'Export the list from the toolbar.',
  ]),
  guide('truck_owner_report', 'Truck owner report (ripoti ya mmiliki)', 'truck-owners', [
    'Say "TRUCK OWNER REPORT Tuvi", "Ripoti ya mmiliki wa lori Tuvi", or the name of the owner and "report".',
    'As a file: "Export truck owner report ya Tuvi PDF".',
    'By e-mail: "Nitumie ripoti ya truck owner Tuvi kwenye barua pepe".',
    'All owners: "Export truck owners balance report PDF".',
    'Say "ndio" to start the export.',
  ]),
  guide('invoice_export', 'Export invoice list', 'invoices', [
    'Say "export invoices PDF unpaid".',
    'Or open Invoices, choose a search or status, and use the export buttons.',
    'The list has columns for truck plate and registration name.',
  ]),
  guide('monthly_expense', 'Monthly expense (indirect)', 'monthly-expenses', [
    'For one truck: "Monthly expense truck T 125 DEF Insurance 500000 month 5".',
    'For a registration name: "Monthly expense registration QIM Permit 2 milioni mwezi 6". The amount is split between the trucks that have this name on that date.',
    'Change the split before you confirm: "iondoe truck T 999 AAA", "ongeza truck T 125 DEF" or "magari yote".',
    'To pay an expense that is split between trucks, say "Lipa registration QIM Insurance 2 milioni".',
    'To correct an expense, say "Edit monthly expense Insurance T 125 DEF kiasi 600000".',
    'To pay an expense, say "Lipa monthly expense Insurance T 125 DEF". The expense needs a supplier.',
    'Say "ndio" to confirm. On a phone, also use your fingerprint, face or PIN. Every change appears in the staff activity report.',
  ]),
  guide('financial_export', 'Financial export by registration', 'reports-expense-type-export', [
    'Open Financial Export.',
    'Choose the dates and registration names, then load the report.',
    'Add transfer periods for trucks that changed their registration name.',
    'The ZIP file contains an Excel file for each registration name.',
  ]),
  guide('routes_needing_invoice', 'Routes going/return without invoice', 'routes-needing-invoice', [
    'Open Going/return bila invoice.',
    'The list shows all routes without an invoice.',
    'Tap a row to create or link its invoice.',
  ]),
  {
    topic: 'daily_activity',
    title: 'Staff activity report',
    moduleId: 'users',
    moduleTitle: 'Profile → Staff activity',
    steps: [
      'Open Profile → Staff activity. Only administrators can see it.',
      'Pick a user and dates.',
      'Every day at 05:00 Tanzanian time, an e-mail reports on the day before.',
    ],
  },
  guide('tracking', 'Route tracking', 'routes', [
    'Open the Track tab or Routes.',
    'Filter by customer or stage.',
    'Export the tracking summary from the toolbar.',
  ]),
];

/**
 * An unknown topic gives undefined and no error. Topics are typed as plain strings, so the
 * compiler does not notice when one in GUIDE_TESTS is misspelt; that test would then win and still
 * yield no guide.
 */
export function findGuideByTopic(topic: string): AssistantGuide | undefined {
  return ASSISTANT_GUIDES.find((entry) => entry.topic === topic);
}

/**
 * Receives text that findGuideForText has already lower-cased. The regular expressions among the
 * tests have no `i` flag and rely on that.
 */
type TextTest = (text: string) => boolean;
/**
 * Makes a test from a comma-separated list, of which one piece is enough. Where two sorts of words
 * are needed, two such tests are joined with &&: "invoice hazijalipwa" has one of each and leads
 * to `unpaid_invoices`, while "invoice" alone does not.
 */
const has =
  (pieces: string): TextTest =>
  (text) =>
    containsAny(text, pieces);

/** The first match decides. The words also match inside longer words. */
const GUIDE_TESTS: readonly (readonly [TextTest, topic: string])[] = [
  [
    has(
      'balance transfer, transfer balance, transfer money, hamisha salio, hamisha pesa, transfer salio, supplier balance',
    ),
    'balance_transfer',
  ],
  [has('pakia invoice, scan invoice, skana invoice, pakia ankara'), 'scan_invoice'],
  [has('unda invoice, create invoice, tengeneza ankara, fanya invoice'), 'create_invoice'],
  [has('bank detail, customer transfer, send bank, benk, malipo'), 'bank_details_customer'],
  [
    (text) => has('unpaid, haijalipwa, hazijalipwa, zisizolipwa')(text) && has('invoice, ankara')(text),
    'unpaid_invoices',
  ],
  [(text) => /export.*invoice|invoice.*export|pdf.*invoice/s.test(text), 'invoice_export'],
  [has('monthly expense, indirect expense, gharama ya mwezi'), 'monthly_expense'],
  [(text) => has('financial export, expense type')(text) || /ripoti.*matumizi/s.test(text), 'financial_export'],
  [
    (text) => /route.*invoice/s.test(text) || has('bila invoice, without invoice, haija invoice, bila ankara')(text),
    'routes_needing_invoice',
  ],
  [has('truck owner report, ripoti ya mmiliki, mmiliki wa lori report'), 'truck_owner_report'],
  [has('staff activity, daily activity, user activity'), 'daily_activity'],
  [has('track, fuatilia'), 'tracking'],
];

export function findGuideForText(text: string): AssistantGuide | undefined {
  const said = text.toLowerCase();
  // The narrower test has to stand first. "Export unpaid invoices PDF" has both `unpaid` and
  // `invoice`, so it stops at `unpaid_invoices`, although the export pattern further down matches
  // it too; with the two swapped, the user would get the guide for exporting the list.
  const topic = GUIDE_TESTS.find(([test]) => test(said))?.[1];
  return topic === undefined ? undefined : findGuideByTopic(topic);
}

export function formatGuideMessage({ title, steps, moduleTitle }: AssistantGuide): string {
  const related = moduleTitle ? ['', `Related module: ${moduleTitle}`] : [];
  // The index starts at 0, hence the + 1. The three steps of `tracking` give seven lines: the
  // title, an empty line, steps 1 to 3, another empty line and the related module.
  return [title, '', ...steps.map((step, index) => `${index + 1}. ${step}`), ...related].join('\n');
}
