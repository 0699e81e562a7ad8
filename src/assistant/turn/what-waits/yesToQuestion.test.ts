/*
 * Answers a top-up question with two bare yeses in one talk: the second follows the refusal
 * itself, and must get it again with the first suggestion.
 */
import { startTalk } from '../../../../test/talk';

beforeAll(() => jest.useFakeTimers());

test('a yes to a question that wants a name brings the names, and no second summary of what was taken', async () => {
  const talk = startTalk('Accountant');
  const { suggestions = [] } = await talk.says('topup gurudumu 200,000');
  for (const yes of ['ndio', 'sawa']) {
    const { message } = await talk.says(yes);
    expect(message).toMatch(/^"Ndio" haijibu swali hili/);
    expect(message).toContain(`"${suggestions[0]}"`);
  }
});
