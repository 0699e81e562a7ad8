/*
 * Runs sellerTold over an unposted list of three lines, and expects either the one seller of all
 * of it with the words still to be handled, or null.
 */
import type { NamedRecord } from '../../money/order-frame/recordNames';
import type { ExpenseImportSession } from '../importTypes';
import { sellerTold } from './sellerTold';

/**
 * The label serves as the id, too, and its lower-case words make up the record's single name.
 */
const seller = (label: string, supplier_type: string): NamedRecord => ({
  sort: 'supplier',
  label,
  row: { id: label, supplier_type },
  names: [label.toLowerCase().split(' ')],
});
const AGENTS = seller('Mpaka Clearing Agents', 'Border agent');
const RECORDS = [AGENTS, seller('Nuru Petroleum Tunduma', 'Fuel'), seller('Gurudumu Tyres', 'Tyres')];

const line = (truckHint: string, description: string, total: number, expenseTypeLabel: string) => ({
  file: { truckHint, description, total, qty: 1, unitPrice: total, expenseDate: '2026-10-18' },
  expenseTypeLabel,
  status: 'not_posted',
});
/**
 * No line may have a supplierId and there must be at least two, or sellerTold returns null before
 * it reads a clause.
 */
const BILL = [
  line('T 103 DQC', 'Entry fees', 390_000, 'Border clearance'),
  line('T 381 DZB', 'Entry fees', 410_000, 'Border clearance'),
  line('T 381 DZB', 'Overnight', 20_000, 'Parking'),
];

// A clause that only names the seller is left out of the rest, but one that also speaks of their
// funds is kept whole. Null comes where the clause points to a single truck or kind of cost, asks,
// denies the name or brings a figure.
test.each([
  ['Bill ya Mpaka Clearing Agents imeingia sasa hivi', ''],
  ['ni ya agent wetu Mpaka Clearing, tutawalipa ijumaa', 'tutawalipa ijumaa'],
  ['Mpaka Clearing sent this. Use our money with them', 'Use our money with them'],
  ['toa kwenye balance ya Mpaka Clearing', 'toa kwenye balance ya Mpaka Clearing'],
  ['ya T 103 DQC ni ya Mpaka Clearing', null],
  ['parking ni ya Mpaka Clearing', null],
  ['Mpaka Clearing wanadai ngapi?', null],
  ['hawa sio Mpaka Clearing', null],
  ['waongezee Mpaka Clearing 2,000,000', null],
  ['Gurudumu wametuma list yao kesho', null],
])('whoever is named beside a list of several lines has sold all of it: %s', (words, rest) => {
  const open = { rows: BILL, payers: [] } as unknown as ExpenseImportSession;
  expect(sellerTold(words, RECORDS, open)).toEqual(rest === null ? null : { seller: AGENTS.label, rest });
});
