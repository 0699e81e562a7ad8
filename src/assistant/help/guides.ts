import { findModule } from '@/navigation/modules/registry';
import { containsAny } from '../language/phrases';

/** How something is done, step by step. */
export interface AssistantGuide {
  readonly topic: string;
  readonly title: string;
  readonly moduleId: string;
  readonly moduleTitle?: string;
  readonly steps: readonly string[];
}

function guide(topic: string, title: string, moduleId: string, steps: readonly string[]): AssistantGuide {
  return { topic, title, moduleId, moduleTitle: findModule(moduleId)?.title, steps };
}

export const ASSISTANT_GUIDES: readonly AssistantGuide[] = [
  guide('create_invoice', 'Create invoice (unda ankara)', 'invoices', [
    'Say "Unda invoice". You are asked for the route (customer and truck, or the route number), the invoice person, the number and the amount.',
    'Or give all of it in one message.',
    'Reply ndio or yes to confirm, ghairi or cancel to stop.',
    'Or scan the invoice with the receipt button or "Pakia invoice": the route is found by truck and date, and a second invoice with the same number on that truck is refused.',
  ]),
  guide('scan_invoice', 'Scan invoice (pakia invoice)', 'invoices', [
    'Tap the receipt button or say "Pakia invoice".',
    'Plate, date, number and amounts are read from the photo.',
    'The customer on the invoice may differ from the one of the trip. Change the person with "badilisha customer QIM" or "invoice person VELMORA".',
    'A USD invoice carries USD and TZS; TZS amounts are without the 18 % VAT.',
    'The going or return route is found by truck and date.',
    'Confirm with ndio and the device check.',
    'An invoice that the truck already has is named before anything is posted.',
    'The same number under another registration name gets a 0 in front.',
  ]),
  guide('balance_transfer', 'Balance transfer (supplier → supplier)', 'bank-transfers', [
    'Give all in one message: "Fanya transfer kutoka SELCOM kwenda PUMA kiasi 500000".',
    'Or say "Fanya balance transfer" and answer step by step.',
    'Reply ndio or yes to confirm, ghairi or cancel to stop.',
    'After it succeeded the voucher opens as a PDF, and "Export Excel" is offered.',
  ]),
  guide('supplier_balance_add', 'Add supplier balance (ongeza salio)', 'supplier-balances', [
    'Give all in one message: "Add balance to QIM 20000000".',
    'Or say "Ongeza salio" and answer step by step.',
    'Confirm with ndio, on a phone also with the device check, or cancel.',
    'The new available balance is shown.',
  ]),
  guide('bank_details_customer', 'Send bank details to a customer', 'banks', [
    'Ask with the name of the account: "Export bank details PDF ya NMB TZS", "Nipe picha ya akaunti CRDB" or "Maelezo ya benk Velmora USD".',
    'Or open Bank Accounts, expand the account and export from there.',
    'The file holds account name, bank, branch, number and currency.',
    'It never holds a balance, so it may go to customers.',
  ]),
  guide('unpaid_invoices', 'Unpaid invoices', 'invoices', [
    'Say "open unpaid invoices", or open Invoices and tap Unpaid.',
    'Expand a row to see and record its payments.',
    'Export the list from the toolbar.',
  ]),
  guide('truck_owner_report', 'Truck owner report (ripoti ya mmiliki)', 'truck-owners', [
    'Say "TRUCK OWNER REPORT Tuvi", "Ripoti ya mmiliki wa lori Tuvi", or the name of the owner and "report".',
    'As a file: "Export truck owner report ya Tuvi PDF".',
    'By e-mail: "Nitumie ripoti ya truck owner Tuvi kwenye barua pepe".',
    'All owners: "Export truck owners balance report PDF".',
    'Confirm with ndio before the export.',
  ]),
  guide('invoice_export', 'Export invoice list', 'invoices', [
    'Say "export invoices PDF unpaid".',
    'Or open Invoices, choose a search or status, and use the export buttons.',
    'The list has columns for truck plate and registration name.',
  ]),
  guide('monthly_expense', 'Monthly expense (indirect)', 'monthly-expenses', [
    'For one truck: "Monthly expense truck T 125 DEF Insurance 500000 month 5".',
    'For a registration name: "Monthly expense registration QIM Permit 2 milioni mwezi 6". It is split over the trucks that the name has on that date.',
    'Change the split before you confirm: "iondoe truck T 999 AAA", "ongeza truck T 125 DEF" or "magari yote".',
    'Pay a split: "Lipa registration QIM Insurance 2 milioni".',
    'Correct one: "Edit monthly expense Insurance T 125 DEF kiasi 600000".',
    'Pay one: "Lipa monthly expense Insurance T 125 DEF". The expense needs a supplier.',
    'Confirm with ndio and the device check. All of it appears in the staff activity report.',
  ]),
  guide('financial_export', 'Financial export by registration', 'reports-expense-type-export', [
    'Open Financial Export.',
    'Pick dates and registration names, and load.',
    'Add transfer periods for trucks that changed their registration name.',
    'The ZIP export holds one workbook for each registration name.',
  ]),
  guide('routes_needing_invoice', 'Routes going/return without invoice', 'routes-needing-invoice', [
    'Open Going/return bila invoice.',
    'Look through the routes.',
    'Tap a row to create or link its invoice.',
  ]),
  {
    topic: 'daily_activity',
    title: 'Staff activity report',
    moduleId: 'users',
    moduleTitle: 'Profile → Staff activity',
    steps: [
      'Open Profile → Staff activity. Administrators see it.',
      'Pick a user and dates.',
      'A daily e-mail about the day before goes out at 05:00, Tanzania time.',
    ],
  },
  guide('tracking', 'Route tracking', 'routes', [
    'Open the Track tab or Routes.',
    'Filter by customer or stage.',
    'Export the tracking summary from the toolbar.',
  ]),
];

export function findGuideByTopic(topic: string): AssistantGuide | undefined {
  return ASSISTANT_GUIDES.find((entry) => entry.topic === topic);
}

type TextTest = (text: string) => boolean;
const has =
  (pieces: string): TextTest =>
  (text) =>
    containsAny(text, pieces);

/** The first that fits decides; the pieces may also lie inside longer words. */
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
  const topic = GUIDE_TESTS.find(([test]) => test(said))?.[1];
  return topic === undefined ? undefined : findGuideByTopic(topic);
}

export function formatGuideMessage({ title, steps, moduleTitle }: AssistantGuide): string {
  const related = moduleTitle ? ['', `Related module: ${moduleTitle}`] : [];
  return [title, '', ...steps.map((step, index) => `${index + 1}. ${step}`), ...related].join('\n');
}
