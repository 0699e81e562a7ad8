/*
 * Checks when a question about debt is answered from the supplier's own statement, and when the
 * answer is null, by the first TZS figure in the reply.
 */
import type { ExpenseImportSession } from './importTypes';
import { tellOwedOnStatement } from './owedOnStatement';

/**
 * 500,000 + 250,000 charged less 300,000 received leaves the 450,000 of the first case.
 */
const open = {
  ...{ isStatement: true, supplierLabel: 'Mkuki Energies', credits: ['2026-10-12 Receipt TZS 300,000'] },
  rows: [{ file: { total: 500_000 } }, { file: { total: 250_000 } }],
} as unknown as ExpenseImportSession;

it.each([
  ['tunadaiwa kiasi gani kwa mujibu wao?', open, 'TZS 450,000'],
  ['tunadaiwa na nani?', open, undefined],
  // An amount that can't be read leaves the sum open.
  ['tunadaiwa kiasi gani kwa mujibu wao?', { ...open, credits: ['Receipt'] }, undefined],
])('"%s" tells what a statement comes to', (words, session, owed) => {
  expect(tellOwedOnStatement(words, session)?.match(/TZS [\d,]+/)?.[0]).toBe(owed);
});
