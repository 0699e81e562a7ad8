import { costKindIn } from './costKind';

test('a service station sells fuel, and a service is a repair', () => {
  expect(costKindIn('POS 0047 MSAMVU SERVICE STATION')).toBe('fuel');
  expect(costKindIn('Petrol station Makambako')).toBe('fuel');
  expect(costKindIn('service ya gari')).toBe('repair');
});

test('where a part came from is no work on it', () => {
  expect(costKindIn('spea kutoka Kariakoo')).toBe('spares');
});
