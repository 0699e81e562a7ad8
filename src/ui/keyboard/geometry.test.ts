import {
  autoScrollAllowed,
  balanceTransferPinnedSubmitLayout,
  keyboardCoveredInset,
  revealTiming,
  scrollCanMove,
  scrollDeltaToReveal,
  suggestionListMaxHeight,
  visibleContentBottom,
} from './geometry';

it.each([
  ['ios', 800, 800, { bottom: 492, inset: 300 }],
  ['android', 800, 800, { bottom: 492, inset: 300 }],
  // Android has made the window smaller, so that it ends above the keyboard.
  ['android', 500, 800, { bottom: 492, inset: 0 }],
  ['web', 500, 800, { bottom: 492, inset: 0 }],
] as const)(
  'knows what a keyboard of 300 leaves of a window: %s, %i of %i',
  (platform, windowHeight, screenHeight, left) => {
    const window = { platform, windowHeight, screenHeight };
    expect({
      bottom: visibleContentBottom({ ...window, keyboardHeight: 300 }),
      inset: keyboardCoveredInset({ ...window, overlap: 300 }),
    }).toEqual(left);
  },
);

it.each([
  [300, 96, 350, 86],
  [300, 96, 430, 0],
  [76, 96, 100, 0],
  [100, 300, 140, 36],
])('scrolls a field at %i with a reserve of %i above %i by %i', (fieldY, reserveBelow, visibleBottom, delta) => {
  expect(scrollDeltaToReveal({ fieldY, fieldHeight: 40, reserveBelow, visibleBottom })).toBe(delta);
});

it('moves a container only when there is a reason and room', () => {
  expect([scrollCanMove(0, 300), scrollCanMove(312, 300), scrollCanMove(313, 300)]).toEqual([true, false, true]);
  expect([
    autoScrollAllowed({ userScrolled: true, reason: 'adjust' }),
    autoScrollAllowed({ userScrolled: true, reason: 'focus' }),
  ]).toEqual([false, true]);
  expect([
    revealTiming({ elapsedMs: 420, keyboardGrew: false, reserveGrew: false }),
    revealTiming({ elapsedMs: 200, keyboardGrew: false, reserveGrew: true }),
    revealTiming({ elapsedMs: 200, keyboardGrew: false, reserveGrew: false }),
  ]).toEqual(['scroll', 'defer', 'skip']);
});

it.each([
  [300, 260],
  [100, 100],
  [60, 60],
  [20, 48],
  [-50, 48],
])('gives a list with a room of %i a height of %i', (room, height) => {
  expect(suggestionListMaxHeight({ fieldY: 100, fieldHeight: 44, visibleBottom: 150 + room })).toBe(height);
});

it.each([
  [800, 0, { formMaxHeight: 480, submitPadBottom: 34 }],
  [800, 300, { formMaxHeight: 300, submitPadBottom: 8 }],
  [200, 0, { formMaxHeight: 140, submitPadBottom: 34 }],
])(
  'lays out a pinned submit block in a window of %i with a keyboard of %i',
  (windowHeight, keyboardOverlap, layout) => {
    const edges = { safeTop: 24, safeBottom: 34, tabBarHeight: 60 };
    expect(balanceTransferPinnedSubmitLayout({ windowHeight, keyboardOverlap, ...edges })).toEqual(layout);
  },
);
