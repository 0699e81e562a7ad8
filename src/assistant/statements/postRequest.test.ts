/*
 * Checks which Swahili, English and mixed phrases `isPostInvoicesText` takes as a wish to post all
 * missing invoices, and which it refuses, such as negations, payments, single invoices, or only
 * some or later.
 */
import { emptyAssistantSession } from '../turn/session';
import { isPostInvoicesText } from './postRequest';

/** The first texts create all missing invoices of an open statement. The others must not. */
test.each([
  [
    true,
    [
      ...['Post zisizokuwa', 'Post those invoice', 'post zote', 'Weka zote', 'anza kuzipost', 'Weka invoice'],
      ...['Weka invoice zote zilizokosekana', 'ruhusa post invoice', 'Post invoice zote za KOPEL'],
    ],
  ],
  [
    false,
    [
      ...[
        'Kagua invoice za KOPEL',
        'Fungua invoice zote',
        'Unda invoice',
        'Post invoice INV-7',
        "Don't post those invoices",
      ],
      ...['Fanya utafiti kuhusu invoice hazijalipwa', 'Weka ratiba kila Jumatano nitumie invoice hazijalipwa'],
      ...[
        'Lipa invoice zote za KOPEL',
        'Invoice hizi weka malipo',
        'Save all invoices as Excel',
        'Umepost invoice zote?',
        ...[
          'Post zote isipokuwa ya mwisho',
          'Post invoice zote za lori T 514 ABC',
          'post zote za machi',
          'post zote kesho',
        ],
      ],
    ],
  ],
])('asks to post invoices: %s', (asks, texts) => {
  const session = { ...emptyAssistantSession(), customerInvoiceStatementDraft: {} };
  // Keeps just the texts judged wrongly, so a failure prints those phrases. "za KOPEL" passes
  // although the draft is empty, since this check doesn't compare the customer's name.
  expect(texts.filter((text) => isPostInvoicesText(text, session) !== asks)).toEqual([]);
});
