import { act, renderHook } from '@testing-library/react-native';

import { answerRequests, sentRequests, TransportFailure } from '../../../../test/platform/httpTransport';
import { useSelcomPayoutPanel } from './useSelcomPayoutPanel';

const NMB = { code: 'NMB', name: 'NMB Bank', channel: 'bank', accountLabel: '', accountExample: '' } as const;

it('saves an account with its holder only as it was looked up, and looks up once', async () => {
  answerRequests(() => ({ data: { lookup: { verified: true }, lookupName: 'Asha' } }));
  const { result } = renderHook(() => useSelcomPayoutPanel('token'));
  const posted = () => sentRequests.filter(({ method }) => method === 'POST').map(({ body }) => body);
  act(() => result.current.chooseInstitution('NMB Bank', NMB));
  act(() => result.current.change({ account: '0123-456 789' }));
  await act(() => result.current.lookUp());
  act(() => result.current.confirm());
  await act(() => result.current.save());
  expect(posted()).toMatchObject([
    { recipient_name: 'LOOKUP', amount: 1000, confirm_recipient: false },
    { account_or_msisdn: '0123456789', account_holder_name: 'Asha', lookup_verified: true },
  ]);

  act(() => result.current.change({ account: '0123-456 780' }));
  await act(() => result.current.save());
  expect(posted()[2]).toMatchObject({ account_holder_name: null, lookup_verified: false });
  act(() => result.current.change({ account: '123' }));
  await act(() => result.current.save());
  expect(result.current.error).toBe('NMB Bank account numbers are 8–18 digits. Leading zeros are kept.');
  act(() => result.current.change({ account: '0123-456 780' }));
  expect(result.current.error).toBe('');

  answerRequests(() => new TransportFailure('ERR_NETWORK', 'Network Error'));
  await act(() => result.current.lookUp());
  expect(posted()).toHaveLength(1);
});
