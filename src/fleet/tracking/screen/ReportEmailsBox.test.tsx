import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';

import { answerRequests, sentRequests } from '../../../../test/platform/httpTransport';
import { ReportEmailsBox } from './ReportEmailsBox';

it('keeps the address that a colleague has added, and leaves out the one that they have deleted', async () => {
  let emails = ['old@x.test', 'left@x.test'];
  answerRequests(() => ({ data: { emails } }));
  render(<ReportEmailsBox token="token" customerId="c" customerLabel="Maua" canChange />);
  const field = await screen.findByLabelText(/^Add email, or several/);
  emails = ['old@x.test', 'colleague@x.test'];
  fireEvent.changeText(field, 'mine@x.test');
  fireEvent.press(screen.getByText('Add email'));
  const sent = () => sentRequests.find(({ method }) => method === 'POST')?.body;
  await waitFor(() =>
    expect(sent()).toEqual({ customer_id: 'c', emails: ['old@x.test', 'mine@x.test', 'colleague@x.test'] }),
  );
});
