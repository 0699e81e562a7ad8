import { shiftClock } from './browser/clock';

// Jest's settings only change the time of its fake timers. This moves the real clock to the same time.
jest.useFakeTimers();
const start = Date.now();
jest.useRealTimers();
shiftClock(start - Date.now());
