/*
 * Checks that a batch set as JSON text comes back whole, and that unusable settings give null.
 */
import { setBuildConfig } from '../../../test/platform/buildConfig';
import { getRecordedSalaryBatch } from './recordedSalaryBatch';

it('knows the salary batch that a deployment names, and does without one', () => {
  const batch = { reference: 'HIST-2025-10', count: 41, zeroCount: 2, amountTzs: 18_450_000, source: 'SALARY ACCOUNT' };
  setBuildConfig({ settings: { recordedSalaryBatch: JSON.stringify(batch) } });
  expect(getRecordedSalaryBatch()).toEqual(batch);
  // `{"count": 3}` is a valid record, but without a reference it gives no batch.
  for (const recorded of ['', '{"count": 3}', 'none']) {
    setBuildConfig({ settings: { recordedSalaryBatch: recorded } });
    expect(getRecordedSalaryBatch()).toBeNull();
  }
});
