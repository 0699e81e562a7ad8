/*
 * Checks how a second remark about a line joins the first: it is added, changes a part of it or
 * replaces it.
 */
import { withEarlier } from './explainedLines';

/**
 * Both remarks concern the same line, so only their texts differ.
 */
const saying = (ref: string) => ({ lineIndex: 2, kind: 'about' as const, ref });

test.each([
  ['T 105 DYL', 'na float yenyewe', 'T 105 DYL na float yenyewe'],
  ['posho ya T 816 DQV', 'ya T 202 DMW', 'posho ya T 202 DMW'],
  ['posho ya T 816 DQV', 'parking', 'T 816 DQV parking'],
  ['parking', 'ya T 103 DNG', 'parking ya T 103 DNG'],
  ['posho ya T 816 DQV', 'matumizi ya ofisi', 'matumizi ya ofisi'],
  ['ya fundi Juma', 'ya mlinzi', 'ya mlinzi'],
])('of a line that was "%s", "%s" makes "%s"', (before, ref, whole) => {
  expect(withEarlier(saying(before), saying(ref)).ref).toBe(whole);
});
