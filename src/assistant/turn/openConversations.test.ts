/*
 * Checks who answers when a withdrawal draft is open together with the bank reconciliation that it
 * came from, and how the reconciliation goes on once the draft has ended. Two small conversations
 * replace the real stages, and each replies with a fixed text, so the message alone tells who was
 * chosen.
 */
import type { Conversation } from './conversation';
import { withOpenDraft } from './draftSlots';
import { answerOpenConversation, continueParentConversation } from './openConversations';
import { emptyAssistantSession } from './session';
import { createTurn } from './turn';

/** A withdrawal that was started from a bank reconciliation. */
jest.mock('./turnStages', () => {
  // These helpers stand inside the factory because Jest lifts the mock above the imports, before
  // any outer constant has a value.
  const says =
    (message: string): Conversation<unknown>['answer'] =>
    async (turn) => ({ message, session: turn.session });
  const withdrawal: Conversation<unknown> = {
    slot: 'cashWithdrawDraft',
    isStart: () => false,
    changes: (_, { typedText }) => typedText.startsWith('kiasi'),
    // Any digit will do, so "mstari 3 ni INV-7" fits the withdrawal as well; the reconciliation
    // gets it because work is asked before answers to the draft's question.
    belongsToDraft: (_, { typedText }) => /\d/.test(typedText),
    answer: says('withdrawal'),
  };
  const reconciliation: Conversation<unknown> = {
    slot: 'bankReconDraft',
    isStart: () => false,
    belongsToDraft: (_, { typedText }) => typedText.startsWith('mstari') || typedText === 'endelea',
    answer: says('reconciliation'),
    goesOn: async ({ outcome }, { session }) => {
      // Stands for work that can't continue, which the cancelled case below relies on.
      if (outcome === 'cancelled') throw new Error('The ledger is not there.');
      return { message: 'Mstari 4?', session };
    },
  };
  return {
    turnStages: [
      { name: 'a', conversation: reconciliation },
      { name: 'b', conversation: withdrawal },
    ],
  };
});

const work = withOpenDraft(emptyAssistantSession(), 'bankReconDraft', {});
const both = withOpenDraft(work, 'cashWithdrawDraft', {});
const options = { token: null, role: 'CEO', showAllModules: false };

// "Endelea" fits the reconciliation's own test too, yet the draft comes first. "Fungua trucks"
// fits neither, so the result is null and its message undefined.
test.each([
  ['ndio', 'withdrawal'],
  ['endelea', 'withdrawal'],
  ['kiasi 600000', 'withdrawal'],
  ['mstari 3 ni INV-7', 'reconciliation'],
  ['500000', 'withdrawal'],
  ['Fungua trucks', undefined],
])('with a draft before the work that it came from, "%s" is for %s', async (words, answerer) => {
  expect((await answerOpenConversation(createTurn(words, both, options)))?.message).toBe(answerer);
});

// A booked draft gets the work's next question after a blank line; a cancelled one makes it throw,
// and the result must come back unchanged.
test('when the draft has ended, the work goes on; its failure takes nothing from the reply', async () => {
  const ended = { slot: 'cashWithdrawDraft', draft: {} } as const;
  const booked = { message: 'Imerekodiwa.', session: work, ended: { ...ended, outcome: 'booked' as const } };
  expect((await continueParentConversation(booked, options)).message).toBe('Imerekodiwa.\n\nMstari 4?');
  const cancelled = { ...booked, ended: { ...ended, outcome: 'cancelled' as const } };
  expect(await continueParentConversation(cancelled, options)).toEqual(cancelled);
});
