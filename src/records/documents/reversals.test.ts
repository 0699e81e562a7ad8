/*
 * Checks which sent line, by its index, a reversal without a plate takes back.
 */
import { readCreditNotes } from './reversals';

const line = (words: string, total: number, plate = '') => ({
  ...{ words, total, plate, day: '2026-12-28', hasOwnTruck: plate !== '', qty: 1 },
});
const SENT = line('Sent RASHID ATHUMANI allowance', 90_000, 'T103DNG');
/**
 * As much as SENT, so the amount alone cannot tell them apart.
 */
const OTHER = line('Sent JUMA MWINYI allowance', 90_000, 'T504DWS');

// Without a name, two equal amounts leave nothing reversed; "Received from office" reverses
// nothing, though its amount is negative too.
test.each([
  ['to the same name', [OTHER, SENT, line('Reversal RASHID ATHUMANI wrong amount', -90_000)], [1]],
  ['the only one of so much', [SENT, line('Imerudishwa, namba si sahihi', -90_000)], [0]],
  ['one of two', [OTHER, SENT, line('Reversed - wrong number', -90_000)], []],
  ['none', [SENT, line('Received from office', -90_000)], []],
])('a reversal without a truck takes back what was sent: %s', (_, lines, reversed) => {
  expect([...readCreditNotes(lines).reversed]).toEqual(reversed);
});
