import { emptyPayableInstitutionDraft, prepareDestinationDraft } from './destinationDraft';
import { destinationPublicLabel, lookupPublicLabel, maskDestinationAccount } from './destinationRules';
import { type PayoutChannel, SELCOM_PAYABLE_INSTITUTIONS, searchInstitutions } from './institutions';
import { readPayoutDestinations } from './payoutDestination';

it.each<[string, PayoutChannel, string]>([
  ['tigo', 'mobile_money', 'MIXXBYYAS'],
  ['tpb', 'bank', 'TCB'],
  ['peoples', 'bank', ''],
  ['people’s', 'bank', 'PBZ'],
  ['bank of', 'bank', 'BOA BOBTZ BOI NBC PBZ FINCA NMB'],
  ['M-Pesa', 'mobile_money', 'MPESA MIXXBYYAS'],
])('finds "%s" among the %s institutions', (text, channel, codes) => {
  expect(
    searchInstitutions(text, channel)
      .map(({ code }) => code)
      .join(' '),
  ).toBe(codes);
});

it('lists every institution for an empty search', () => {
  const counts = [searchInstitutions('', 'bank').length, searchInstitutions(' ', 'mobile_money').length];
  expect([...counts, SELCOM_PAYABLE_INSTITUTIONS.length]).toEqual([38, 5, 43]);
});

it.each<[string, string, string, string]>([
  ['crdb', '0012-3456 78', 'Asha', '0012345678'],
  ['crdb', '1234567', 'Asha', 'CRDB Bank account numbers are 8–18 digits. Leading zeros are kept.'],
  ['crdb', '', 'Asha', 'Account number is required. Example 01Jxxxxxxxx.'],
  ['crdb', '12345678', ' ', 'Account holder name is required for bank destinations.'],
  ['mpesa', '0712 345 678', '', '255712345678'],
  ['mpesa', '712345678', '', '255712345678'],
  ['mpesa', '+255 712 345 678', '', '255712345678'],
  [
    'mpesa',
    '0812345678',
    '',
    'Mobile number must be a Tanzania mobile number. Example 075xxxxxxx. The HARBO login phone is not used.',
  ],
  ['NMB Bank', '12345678', 'Asha', 'Choose a supported bank.'],
])('checks a new account at %s with the number "%s"', (institutionCode, account, holder, result) => {
  const draft = { ...emptyPayableInstitutionDraft(), institutionCode, account, holder };
  const check = prepareDestinationDraft(institutionCode === 'mpesa' ? 'mobile_money' : 'bank', draft);
  expect(check.ok ? check.draft.account : check.message).toBe(result);
});

it('reads saved accounts from any list, without taking a masked number for a whole one', () => {
  const row = { id: 7, nickname: 'Yard', institution_code: 'NMB', account_or_msisdn: '123••••678', is_active: 0 };
  for (const reply of [[row], { destinations: [row] }, { items: [row] }]) {
    expect(readPayoutDestinations(reply)).toMatchObject([{ id: '7', account: '', isActive: false, isFavourite: true }]);
  }
});

it('shows an account without its number, and a recipient as verified only once the user has confirmed', () => {
  const accountMasked = maskDestinationAccount('12345678');
  const parts = { nickname: 'Yard', holder: 'Depot Traders', institutionCode: 'NMB', accountMasked };
  expect(destinationPublicLabel(parts)).toBe('Yard · Depot Traders · NMB Bank · 123••••678');
  expect(destinationPublicLabel({ nickname: 'NMB Bank', institutionCode: 'nmb' })).toBe('NMB Bank');
  expect(maskDestinationAccount('12345')).toBe('••••');
  const found = { state: 'found', accountName: 'Asha' };
  expect([lookupPublicLabel(found), lookupPublicLabel({ ...found, confirmed: true })]).toMatchObject([
    { verified: false },
    { verified: true },
  ]);
});
