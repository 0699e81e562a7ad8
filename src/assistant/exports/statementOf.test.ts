/*
 * Rewords messages about "our" list while a customer's own list lies open, and checks that one
 * about "their" list comes back unchanged.
 */
import { emptyAssistantSession } from '../turn/session';
import { createTurn } from '../turn/turn';
import { withStatementOfWhom } from './statementOf';

const session = { ...emptyAssistantSession(), customerInvoiceStatementDraft: { customerLabel: 'Safina Cold Foods' } };

test.each([
  ['nipe list yetu niwapelekee', 'nipe list ya invoice hazijalipwa za Safina Cold Foods niwapelekee'],
  ['andaa statement yetu niwatumie', 'andaa list ya invoice hazijalipwa za Safina Cold Foods pdf niwatumie'],
  ['list yao iko sawa?', 'list yao iko sawa?'],
])('"%s", while their list lies open, is "%s"', async (words, meant) => {
  // The token must not be empty: without one, "yetu" is never resolved and the words come back as
  // they were.
  const turn = createTurn(words, session, { token: 'none', role: 'Accountant', showAllModules: false });
  expect((await withStatementOfWhom(turn)).words).toBe(meant);
});
