/*
 * Tests the group detail through the rendered screen, with requests answered by a fake transport
 * and time run by fake timers. Opening a group sets the answers, renders and settles; the checks
 * then read the shown text or the PUT bodies that were sent.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { setBuildConfig } from '../../../../test/platform/buildConfig';
import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { GroupAmountDetail } from './GroupAmountDetail';

beforeAll(() => jest.useFakeTimers());

/**
 * Runs five seconds of fake time inside `act`, so that requests and timers finish and React has
 * rendered before the next check.
 */
const settle = () => act(() => jest.advanceTimersByTimeAsync(5000));
const source = (kind: string, amount: number) => ({ kind, name: kind, code: '', amount });
/**
 * The sources add up to `allocated`: 400,000 + 50,000. The shared cost comes from the GET answer
 * instead.
 */
const GROUP = {
  id: '',
  name: 'Yard',
  test: false,
  method: 'equal',
  sources: [source('employee', 400_000), source('component', 50_000)],
  employees: 1,
  components: 1,
  costs: 1,
  trucks: 0,
  allocated: 450_000,
};

/**
 * Each GET answers with the same `cost` object, so a test can change it later.
 */
async function openGroup(cost: object): Promise<void> {
  setBuildConfig({ settings: { defaultApiBase: 'http://api.test/api' } });
  answerRequests(({ method }) => ({ data: { data: method === 'GET' ? { costs: [cost] } : {} } }));
  render(<GroupAmountDetail token="token" group={GROUP} />);
  await settle();
}

it('shares out what the salaries, their components and the costs come to', async () => {
  await openGroup({ id: 'c1', name: 'Rent', amount: 30_000 });
  // 400,000 + 50,000 + 30,000: the loaded cost counts on top of the group's own sources.
  screen.getByText('Total TZS 480,000.');
});

it("corrects a shared cost without undoing a colleague's correction", async () => {
  const cost = { id: 'c1', name: 'Rent', amount: 30_000 };
  await openGroup(cost);
  fireEvent.press(screen.getByLabelText('Edit Rent'));
  fireEvent.changeText(screen.getByLabelText('Cost name for Rent'), 'Yard rent');
  // Plays the colleague: the draft was opened with the old values, and the next GET brings these.
  Object.assign(cost, { name: 'Rent of the yard', amount: 45_000.5 });
  const sent = () => sentRequests.flatMap(({ method, body }) => (method === 'PUT' ? [body] : []));
  const save = async () => {
    fireEvent.press(screen.getByRole('button', { name: /^Save / }));
    await settle();
  };
  await save();
  screen.getByText(/^A colleague has changed this meanwhile: Cost name \(Rent of the yard\)\./);
  expect(sent()).toEqual([]);
  await save();
  // The typed name wins. The amount, which the user didn't touch, goes out as the colleague's
  // 45,000.5 and not as the 30,000 from when the draft was opened.
  expect(sent()).toEqual([{ name: 'Yard rent', amount: 45_000.5 }]);
});
