import { act, renderHook } from '@testing-library/react-native';

import { answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { useNamedSelcomReview } from './useNamedSelcomReview';

const QUOTED = { quote_complete: true, named_send_authorised: true };
const posts = (action: string) => sentRequests.filter(({ url }) => url.endsWith(action)).length;

it.each([
  ['no answer', 'pending', new TransportFailure('ERR_NETWORK', 'Network Error')],
  ['a server that broke down', 'pending', { status: 500, data: { message: 'Oops' } }],
  ['a reply that names no outcome', 'pending', { data: { data: QUOTED } }],
  [
    'a reply from before it',
    'pending',
    { data: { data: { ...QUOTED, payment_workflow_state: 'ready_for_confirmation' } } },
  ],
  ['a refusal', 'confirm', { status: 422, data: { message: 'Too late.' } }],
])('after a send with %s, the next step is %s', async (name, expected, answer) => {
  answerRequests(({ url }) => (url.endsWith('execute') ? answer : { data: { data: QUOTED } }));
  const open = async () => {
    const { result, unmount } = renderHook(() => useNamedSelcomReview('token', name));
    await act(async () => {});
    return { result, unmount, step: () => result.current.review.step.kind };
  };
  const first = await open();
  await act(async () => first.result.current.execute());
  expect(first.step()).toBe(expected);
  first.unmount();

  // The new panel's preview says that the payment can be sent. Only a status check may allow it again.
  const second = await open();
  expect(second.step()).toBe(expected);
  if (expected === 'pending') await act(async () => second.result.current.execute());
  expect(posts('execute')).toBe(1);
  await act(async () => second.result.current.checkStatus());
  expect(second.step()).toBe('confirm');
});

it('stays closed while a send is on its way, and after a status reply that says nothing', async () => {
  let status: object = { data: { data: QUOTED } };
  let fail = (_: Error) => {};
  answerRequests(({ url }) => {
    if (url.endsWith('execute')) return new Promise((_, reject) => (fail = reject));
    return url.endsWith('status') ? status : { data: { data: QUOTED } };
  });
  const first = renderHook(() => useNamedSelcomReview('token', 'slow'));
  await act(async () => {});
  await act(async () => first.result.current.execute());
  first.unmount();

  const { result } = renderHook(() => useNamedSelcomReview('token', 'slow'));
  await act(async () => {});
  await act(async () => result.current.checkStatus());
  expect(result.current.review.step.kind).toBe('pending');
  await act(async () => fail(new TransportFailure('ERR_NETWORK', 'Network Error')));
  status = { data: { success: true, data: null } };
  await act(async () => result.current.checkStatus());
  expect(result.current.review.step.kind).toBe('pending');
  expect(result.current.error).toBe('Status check failed. Nothing new was sent.');
});
