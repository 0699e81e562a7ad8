import { screen } from '@testing-library/react-native';

import { HrScreen } from '@/hr/shell/HrScreen';

import { createSide } from '../../../../review-service/side';
import { answerDialog, openScreen, press, type } from '../../../../test/openScreen';
import { setHasCalendar } from '../../../../test/platform/datePicker';

beforeAll(() => jest.useFakeTimers());
beforeEach(() => setHasCalendar(false));

it('asks before a typed amount is lost, and keeps it while another list is open', async () => {
  const live = createSide('live');
  await openScreen(<HrScreen notice={null} initialQuery="payroll" onOpenModule={() => {}} />, 'Accountant', live);
  await press(/^Pay [A-Z]/);
  await type(/^Pay now/, '10000');
  const month = screen.getByLabelText('Payroll month').props.value;
  for (const name of ['15th installment', 'Next', 'Previous', 'Cancel', 'Clear selection', /^Pay [A-Z]/]) {
    await press(name);
    await answerDialog('Discard unsaved payment?', 'Keep editing');
  }
  await type('Payroll month', month.slice(0, -1));
  await answerDialog('Discard unsaved payment?', 'Keep editing');
  await press('HR monthly expenses');
  await press('Employee payments');
  await press('Wafanyakazi');
  await type(/^Month\./, '2024-02-01');
  await answerDialog('Discard unsaved payment?', 'Keep editing');
  await press('Mishahara');
  expect(screen.getByLabelText(/^Pay now/).props.value).toBe('10,000');

  await press('15th installment');
  await answerDialog('Discard unsaved payment?', 'Discard');
  await press('Month-end installment');
  expect(screen.getByLabelText(/^Pay now/).props.value).not.toBe('10,000');
});
