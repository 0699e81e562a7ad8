import { readCostKind } from './costKind';

test('a service station sells fuel, and a service is a repair', () => {
  expect(readCostKind('POS 0047 MSAMVU SERVICE STATION')).toBe('fuel');
  expect(readCostKind('Petrol station Makambako')).toBe('fuel');
  expect(readCostKind('service ya gari')).toBe('repair');
});

test('where a part came from is no work on it', () => {
  expect(readCostKind('spea kutoka Kariakoo')).toBe('spares');
});
