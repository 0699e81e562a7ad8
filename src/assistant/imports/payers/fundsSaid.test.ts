/*
 * Checks when "there" is rewritten as a payment from the supplier's balance, clause by clause,
 * with the other clauses kept.
 */
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { withFundsPointedAt } from './fundsSaid';

/**
 * This label must equal the name in MPAKA, or the words stay as they are.
 */
const open = { rows: [{ supplierLabel: 'Mpaka Clearing Agents' }] } as unknown as ExpenseImportSession;
const FUNDS = 'zote zimelipwa kutoka salio lao';
const MPAKA = { sort: 'supplier', name: 'Mpaka Clearing Agents' } as const;
const CASH = { sort: 'account', name: 'Petty cash Tunduma' } as const;

// The first account or supplier in the list decides: MPAKA before CASH is rewritten, CASH before
// MPAKA isn't. "Ya parking" narrows the order to some lines, so that clause stays too.
test.each([
  ['good, take it from there. post the new ones', [MPAKA], `good, ${FUNDS}. post the new ones`],
  ['basi zitoke hapo hapo', [MPAKA, CASH], FUNDS],
  ['sawa toa kutoka Mpaka Clearing Agents', [MPAKA], FUNDS],
  ['sawa lipia humohumo, post', [MPAKA], `${FUNDS}, post`],
  ['pay them from that same money', [MPAKA], FUNDS],
  ['tulipe kwa hela hiyohiyo', [MPAKA], FUNDS],
  ['take it from there', [CASH, MPAKA], 'take it from there'],
  ['itoe ya parking humo', [MPAKA], 'itoe ya parking humo'],
])('behind a balance that was told, "%s" says what has paid', (words, spokenOf, heard) => {
  expect(withFundsPointedAt(words, open, spokenOf)).toBe(heard);
});
