import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';
import { Dimensions, TextInput } from 'react-native';

import { pressListeners } from '@/platform/pressListeners';
import { restoreNativeChrome } from '@/reports/sharing/nativeChrome';
import { tapShieldStore } from '@/ui/dialogs/ignoreSecondTap';
import { useRegisterWindow, WindowIdContext } from '@/ui/dialogs/windowOrder';

import { setKeyboardHeight } from '../../../test/platform/keyboard';
import { focusFieldBelow, nextFormFieldId, registerFormField } from './fieldRegistry';
import { KeyboardTextInput } from './KeyboardTextInput';
import type { Measurable } from './measureWindowFrame';
import { useKeyboardCoveredInset } from './overlapStore';
import { ensureFieldVisible } from './reveal';
import { type FormScrollHost, findScrollHost, useFormScrollBinding } from './scrollHosts';
import { useFormFieldKeyboard } from './useFormFieldKeyboard';

const view = (y: number, height: number, width = 300): Measurable => ({
  measureInWindow: (report) => report(0, y, width, height),
});

describe('the return key', () => {
  const focused: string[] = [];
  const field = (name: string, y: number | null) => {
    const id = nextFormFieldId();
    registerFormField({ id, focus: () => focused.push(name), measureY: async () => y });
    return id;
  };

  it('leads to the field below on the screen, whatever the order of mounting', async () => {
    const amount = field('amount', 300);
    const truck = field('truck', 100);
    const date = field('date', 300);
    field('hidden', null);
    expect([await focusFieldBelow(truck), await focusFieldBelow(amount), await focusFieldBelow(date)]).toEqual([
      true,
      true,
      false,
    ]);
    expect(focused).toEqual(['amount', 'date']);
  });

  it('never leads to a field of the page behind a window', async () => {
    const fieldAt = (y: number, window: string) => {
      const wrapper = ({ children }: PropsWithChildren) => <WindowIdContext value={window}>{children}</WindowIdContext>;
      const { inputRef, advance } = renderHook(() => useFormFieldKeyboard(), { wrapper }).result.current;
      const focus = jest.fn();
      Object.assign(inputRef, { current: { ...view(y, 40), focus } });
      return { advance, focus };
    };
    const window = renderHook(useRegisterWindow).result.current;
    const amount = fieldAt(100, window);
    const behind = fieldAt(150, '');
    const note = fieldAt(200, window);
    await amount.advance();
    expect(behind.focus).not.toHaveBeenCalled();
    expect(note.focus).toHaveBeenCalled();
  });
});

describe('the container that shows a field', () => {
  const host = (y: number, height: number, contentHeight: number, activatedAt = 0): FormScrollHost => ({
    frame: { x: 0, y, width: 300, height },
    contentHeight,
    headHeight: 0,
    activatedAt,
    userScrolled: false,
    isInFront: () => true,
    async refreshFrame() {},
    scrollBy() {},
  });
  const page = host(0, 800, 2000);
  const innerList = host(200, 200, 600);
  const shortList = host(200, 200, 205);
  const toolbar = host(0, 60, 100, 5);
  const behind = { ...host(0, 800, 2000, 9), frame: null };
  const belowWindow = { ...host(100, 400, 2000, 9), isInFront: () => false };

  it.each([
    ['the innermost around it', [page, innerList], 250, innerList],
    ['the page when the inner one has nothing to scroll', [page, shortList], 250, page],
    ['the one used last when none is around it', [innerList, toolbar], 700, toolbar],
    ['never one of a screen behind', [page, behind], 900, page],
    ['the form of a window, although the page below it is smaller', [belowWindow, page], 250, page],
    ['the page while a question covers it', [belowWindow], 250, belowWindow],
    ['none', [], 700, undefined],
  ])('is %s', (_name, hosts, y, chosen) => {
    expect(findScrollHost(hosts, y, 40)).toBe(chosen);
  });
});

describe('a focused field', () => {
  const scrolls: number[] = [];
  const container = {
    ...view(0, 800),
    scrollTo: ({ y }: { y: number }) => {
      scrolls.push(y);
    },
  };

  beforeEach(() => {
    jest.useFakeTimers();
    scrolls.length = 0;
    Dimensions.set({ window: { width: 400, height: 800, scale: 1, fontScale: 1 } });
  });
  afterEach(() => jest.useRealTimers());

  it('is scrolled once, again when the keyboard has grown, and not against the user', async () => {
    const host = renderHook(() => useFormScrollBinding<typeof container>()).result.current;
    host.ref(container);
    const field = view(700, 40);
    await ensureFieldVisible(field, 96, 'focus');
    await ensureFieldVisible(field, 96);
    expect(scrolls).toEqual([44]);

    await ensureFieldVisible(field, 210);
    await jest.advanceTimersByTimeAsync(380);
    expect(scrolls).toEqual([44]);
    await jest.advanceTimersByTimeAsync(40);
    await ensureFieldVisible(field, 210);
    expect(scrolls).toEqual([44, 202]);

    host.onScrollBeginDrag();
    const next = view(720, 40);
    await ensureFieldVisible(next, 96);
    expect(scrolls).toHaveLength(2);
    await ensureFieldVisible(next, 96, 'focus');
    expect(scrolls).toHaveLength(3);
  });

  it('is scrolled above the keyboard that opens for it, although the user has scrolled to it before', async () => {
    const host = renderHook(() => useFormScrollBinding<typeof container>()).result.current;
    host.ref(container);
    host.onScrollBeginDrag();
    const field = view(400, 40);
    await ensureFieldVisible(field, 96, 'focus');
    expect(scrolls).toEqual([]);
    renderHook(useKeyboardCoveredInset);
    act(() => setKeyboardHeight(300));
    await ensureFieldVisible(field, 96);
    expect(scrolls).toEqual([44]);
    act(() => setKeyboardHeight(0));
  });

  it('stays visible when the keyboard makes its form smaller', async () => {
    const form = { height: 800 };
    const shrinking = {
      measureInWindow: (report: (x: number, y: number, width: number, height: number) => void) =>
        report(0, 0, 300, form.height),
      scrollTo: container.scrollTo,
    };
    const host = renderHook(() => useFormScrollBinding<typeof shrinking>()).result.current;
    host.ref(shrinking);
    const { inputRef, reveal } = renderHook(() => useFormFieldKeyboard()).result.current;
    Object.assign(inputRef, { current: view(400, 40) });
    reveal();
    act(() => setKeyboardHeight(200));
    await jest.runAllTimersAsync();
    expect(scrolls).toEqual([]);
    form.height = 440;
    host.onLayout();
    await jest.runAllTimersAsync();
    expect(scrolls).toEqual([104]);
    act(() => setKeyboardHeight(0));
  });

  it('ignores a second tap there, because the scrolled form has something else under the finger', async () => {
    renderHook(() => useFormScrollBinding<typeof container>()).result.current.ref(container);
    const tap = { x: 50, y: 720, by: 'finger' } as const;
    pressListeners.tell(tap);
    await ensureFieldVisible(view(300, 40), 96, 'focus');
    expect(tapShieldStore.getState().place).toBeNull();
    await ensureFieldVisible(view(700, 40), 96, 'focus');
    expect(tapShieldStore.getState().place).toEqual(tap);
    jest.runOnlyPendingTimers();
  });

  it('stays inside its own container, which may end far above the window', async () => {
    const panel = { ...view(60, 300), scrollTo: container.scrollTo };
    renderHook(() => useFormScrollBinding<typeof panel>()).result.current.ref(panel);
    await ensureFieldVisible(view(280, 60), 210, 'focus');
    expect(scrolls).toEqual([198]);
  });
});

it('gives back the room of a keyboard that a share sheet closed', () => {
  const { result } = renderHook(useKeyboardCoveredInset);
  act(() => setKeyboardHeight(300));
  expect(result.current).toBe(300);
  act(() => restoreNativeChrome());
  expect(result.current).toBe(0);
});

it.each([
  [null, ''],
  ['undefined', ''],
  [0, '0'],
])('shows the value %j as "%s"', (value, shown) => {
  const changed = jest.fn();
  render(<KeyboardTextInput value={value} onChangeText={changed} />);
  const input = screen.UNSAFE_getByType(TextInput);
  expect(input.props).toMatchObject({ value: shown, returnKeyType: 'next', blurOnSubmit: false });
  fireEvent.changeText(input, 'null');
  expect(changed).toHaveBeenCalledWith('');
});
