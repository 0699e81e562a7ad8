/*
 * Checks that a paper of uncertain type still shows its date and receiver, but neither of its two
 * possible amounts.
 */
import { classifyDocumentText } from '@/records/documents/classifyDocument';

import { factsOn } from './paperFacts';

it('tells what a paper is about, though not what it is', () => {
  const paper = classifyDocumentText('Escort Mbeya\nTo: SIMBA MWAKATOBE\n19/10/2026\n250,000 or 220,000');
  expect([paper.kind, factsOn(paper)]).toEqual(['uncertain', '2026-10-19 · to SIMBA MWAKATOBE']);
});
