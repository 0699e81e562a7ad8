/*
 * Expects withoutUseOfFile to cut a closing clause that tells what the file is for, and to leave
 * words whole where sending or giving is itself the request.
 */
import { emptyAssistantSession } from '../turn/session';
import { createTurn } from '../turn/turn';
import { withoutUseOfFile } from './forOthers';

const OPTIONS = { token: 'none', role: 'Accountant', showAllModules: false } as const;
const EXCEL = 'give me an excel of their open invoices';

test.each([
  [`${EXCEL} that I can mail them`, EXCEL],
  [`${EXCEL}, I want to send it to them`, EXCEL],
  ['email them the excel', 'email them the excel'],
  ['tell me what I can give them', 'tell me what I can give them'],
])('"%s" orders "%s"', (words, order) => {
  expect(withoutUseOfFile(createTurn(words, emptyAssistantSession(), OPTIONS)).words).toBe(order);
});
