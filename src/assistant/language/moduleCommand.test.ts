/*
 * Checks which module or tab a request opens, with what search text, filter and confidence, and
 * how module names are found in text. Rows name only the fields that matter, since extra fields in
 * a result are ignored; null means that nothing may open.
 */
import { impliesModuleNavigation, matchModuleCommand } from './moduleCommand';
import { findModuleIdInText, matchBareModulePhrase, moduleIdsMatchingWord, modulePhraseCatalog } from './modulePhrases';

// "open three" shows scoring by substring: the id "hr" inside "three" gives 12 and a two-letter
// phrase another 12, yet the word stays whole as the search text.
test.each([
  [
    'open unpaid invoices',
    { moduleId: 'invoices', invoiceFilter: 'unpaid', confidence: 90, reason: 'unpaid_invoices' },
  ],
  ['fungua ankara zilizolipwa', { moduleId: 'invoices', invoiceFilter: 'paid', confidence: 88 }],
  ['dashboard', { moduleId: 'stats', tab: 'Dashboard' }],
  ['habari', null],
  ['expenses', { moduleId: 'reports-expenses', confidence: 55, reason: 'bare_module_name' }],
  ['invoices', { moduleId: 'invoices' }],
  ['trips', { moduleId: 'trips', confidence: 55 }],
  ['open trucks T 123 ABC', { moduleId: 'trucks', searchQuery: 'T 123 ABC', confidence: 78 }],
  ['Trucks T 123 ABC', null],
  ['safari T 123 ABC', { moduleId: 'trips', searchQuery: 'T 123 ABC', confidence: 78 }],
  ['live tracking', { moduleId: 'routes', tab: 'Tracking', confidence: 75 }],
  ['gps T 123 ABC', { moduleId: 'routes', searchQuery: 'T 123 ABC', confidence: 80 }],
  ['statement for customer KOPEL', { moduleId: 'customers', searchQuery: 'kopel', reason: 'customer_statement' }],
  ['bank statement NMB', { moduleId: 'banks', searchQuery: 'NMB', confidence: 90 }],
  ['Bank statement NMB', { moduleId: 'banks', searchQuery: 'NMB', confidence: 90 }],
  ['open roles admin', { moduleId: 'roles', searchQuery: 'admin', confidence: 59.25 }],
  ['open three', { moduleId: 'hr', searchQuery: 'three', confidence: 24 }],
  ['tafuta kwa KOPEL', { moduleId: 'customers', searchQuery: 'kopel', confidence: 6 }],
])('"%s" opens %j', (text, match) => {
  // `toMatchObject` needs an object, so a missing match is checked apart.
  if (match) expect(matchModuleCommand(text)).toMatchObject(match);
  else expect(matchModuleCommand(text)).toBeNull();
});

test('names of modules', () => {
  // The total changes with any phrase added or removed, so it must be updated along with the
  // catalog.
  expect(modulePhraseCatalog().flatMap(({ phrases }) => phrases)).toHaveLength(317);
  expect(matchBareModulePhrase('Ankara zote.')).toEqual({ moduleId: 'invoices', phrase: 'ankara zote' });
  expect(matchBareModulePhrase('malipo ya order')?.moduleId).toBe('payment-plans');
  // A name counts here even as part of a longer word.
  expect(findModuleIdInText('tripsheet')).toEqual({ moduleId: 'reports-trips', phrase: 'trips' });
  expect(moduleIdsMatchingWord('stock')).toEqual(['reports-stocks', 'stock-items', 'stocks', 'stock-orders']);
  expect([impliesModuleNavigation('ratiba'), impliesModuleNavigation('')]).toEqual([true, false]);
});
