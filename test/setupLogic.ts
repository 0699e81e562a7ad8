import { shiftClock } from './browser/clock';

// Jest's configuration only sets the clock of its fake timers: the real one follows.
jest.useFakeTimers();
const start = Date.now();
jest.useRealTimers();
shiftClock(start - Date.now());
