import { canShowSelcomProof, paymentProofPdfSections, proofFileBase, unwrapProof } from './paymentProof';

it.each([
  [{ money_delivered: true }, true],
  [{ money_delivered: false, providerRef: 'R1' }, true],
  [{ provider_receipt: ' ', receipt: 'R1' }, false],
  [null, false],
])('of %j a proof is offered: %s', (row, expected) => {
  expect(canShowSelcomProof(row)).toBe(expected);
});

it('takes only money that has arrived for a proof, and prints what is missing as unknown', () => {
  const stored = { money_sent: true, provider_receipt: 'AB 12/3', principal: '250000', combined: true };
  expect(unwrapProof({ ...stored, money_sent: 'true' })).toBeNull();
  expect(unwrapProof({ ...stored, provider_receipt: '' })).toBeNull();
  const proof = unwrapProof({ proof: { ...stored, allocations: [{ kind: 'order', request_id: 'o1', amount: 100 }] } });
  if (!proof) throw new Error('There is a proof.');
  expect(proofFileBase(proof)).toBe('harbo-selcom-confirmation-AB-12-3');
  const [section] = paymentProofPdfSections(proof);
  expect(section?.rows.slice(6, 8)).toEqual([
    ['Principal', 'TZS 250,000'],
    ['Actual fees', '—'],
  ]);
  expect(section?.rows.slice(-3, -1)).toEqual([
    ['Combined transfer total', '—'],
    ['Allocated to order o1', 'TZS 100'],
  ]);
});
