import { act, renderHook } from '@testing-library/react-native';

import { accessTokenWith } from '../../../test/accessTokens';
import { hearFromTab } from '../../../test/platform/otherTabs';
import { useTypedMessage } from './useTypedMessage';

const settle = () => act(async () => {});

async function openChat(user: string) {
  const { result, unmount } = renderHook(() => useTypedMessage(accessTokenWith({ sub: user })));
  await settle();
  const type = async (text: string) => {
    act(() => result.current[1](text));
    await settle();
  };
  return { read: () => result.current[0], type, unmount };
}

it('keeps a half-typed message for its user until it is sent', async () => {
  const first = await openChat('grace');
  await first.type('toa 50000 kwa');
  first.unmount();
  expect((await openChat('halima')).read()).toBe('');
  const again = await openChat('grace');
  expect(again.read()).toBe('toa 50000 kwa');
  await again.type('');
  again.unmount();
  expect((await openChat('grace')).read()).toBe('');
});

it('drops the message that another browser tab has sent, but not a different one', async () => {
  const chat = await openChat('grace');
  await chat.type('toa 50000 kwa QIM');
  act(() => hearFromTab('chat message gone: toa 50000'));
  expect(chat.read()).toBe('toa 50000 kwa QIM');
  act(() => hearFromTab('chat message gone: toa 50000 kwa QIM'));
  expect(chat.read()).toBe('');
});
