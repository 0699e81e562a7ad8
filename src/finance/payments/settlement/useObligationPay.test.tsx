import { act, renderHook } from '@testing-library/react-native';

import { type Answer, answerRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { useObligationPay } from './useObligationPay';

const lost = new TransportFailure('ERR_NETWORK', 'Network Error');

it.each<[string, Answer, number]>([
  ['got no answer', lost, 1],
  ['broke the server down', { status: 500 }, 1],
  ['was refused', { status: 422 }, 0],
  ['met a busy server', { status: 503 }, 0],
])('has the orders read again when the window closes over a payment that %s', async (name, answer, readings) => {
  const onSettled = jest.fn();
  const lines = [{ id: name, kind: 'stock_order', label: 'SO-1', outstanding: 100 }];
  const { result, unmount } = renderHook(() =>
    useObligationPay({
      token: 'token',
      creditorName: 'Depot',
      lines,
      supplierAvailable: 100,
      onClose: () => {},
      onSettled,
    }),
  );
  answerRequests(() => answer);
  act(() => result.current.change({ funding: 'supplier_available_funds' }));
  await act(() => result.current.confirm());
  expect([result.current.error !== '', result.current.open.length]).toEqual(readings === 0 ? [true, 0] : [false, 1]);
  expect(onSettled).not.toHaveBeenCalled();
  unmount();
  expect(onSettled).toHaveBeenCalledTimes(readings);
});
