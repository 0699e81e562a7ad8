import {
  type BankStatementMetadata,
  buildBankQueryFromMetadata,
  extractBankStatementMetadata,
  formatBankStatementMetadataSummary,
  metadataConfidence,
} from './bankStatementHeader';

it.each<[string, BankStatementMetadata]>([
  [
    'CRDB BANK PLC|Account Name: QIM LOGISTICS Page 1|Account No: 0150-1234-5678|Branch: Tower Currency USD|' +
      'Period: 01/10/2026 to 31/10/2026|Opening Balance 01/10/2026 1,234.50|Available Balance as at 31/10/2026: 2,000,000|' +
      'Posting Date Details|Account: 9988776655',
    {
      bankName: 'CRDB',
      accountNumber: '015012345678',
      accountName: 'QIM LOGISTICS',
      branchName: 'Tower',
      currency: 'USD',
      openingBalance: 1234.5,
      closingBalance: 2_000_000,
      periodFrom: '01/10/2026',
      periodTo: '31/10/2026',
    },
  ],
  ['Posting Date Value|Stanbic Tsh', { bankName: 'STANBIC', currency: 'TZS' }],
  ['Akaunti 0712345678', {}],
  ['Taarifa|Posting Date|Paid at NMB Bank|KCB', { bankName: 'NMB' }],
  ['Summary of Book Balance at the end: 1,234,567.00', { closingBalance: 1_234_567 }],
  ['', {}],
])('reads the head of %s', (text, found) => {
  expect(extractBankStatementMetadata(text.split('|'))).toEqual(found);
});

it.each<[BankStatementMetadata, string | undefined, string]>([
  [{ bankName: 'CRDB', accountNumber: '015012345678', currency: 'USD' }, 'CRDB 015012345678 USD', 'high'],
  [{ bankName: 'NMB', accountName: 'QIM LOGISTICS LTD TZ', currency: 'TZS' }, 'NMB QIM LOGISTICS LTD', 'medium'],
  [{}, undefined, 'low'],
])('finds the account of %j', (metadata, query, confidence) => {
  expect(buildBankQueryFromMetadata(metadata)).toBe(query);
  expect(metadataConfidence(metadata)).toBe(confidence);
});

it('tells what it has read', () => {
  expect(formatBankStatementMetadataSummary({ periodTo: '31/10/2026', closingBalance: 1_234_567.4 }, 12)).toBe(
    [
      '📄 **Nimesoma statement yako:**',
      '• Kipindi: ? → 31/10/2026',
      '• Salio la mwisho (statement): TZS 1,234,567',
      '• Mistari ya miamala: **12**',
      '',
      'Sina haja uandike tena jina la benk — nitaendesha reconciliation moja kwa moja.',
    ].join('\n'),
  );
});
