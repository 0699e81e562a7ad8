import { buildExceptionBoardTables } from './exceptionBoardTables';

it('finds rows by their plain digits and by what stands beside them, and leads to their records', () => {
  const open = jest.fn();
  const reply = {
    lines: [
      { truckId: 2, plate: 'T 202 ABC', status: 'active', revenue: 0, profit: 0 },
      { truckId: 1, plate: 'T 101 ABC', status: 'active', revenue: 1250000, verifiedCosts: '900000', profit: 350000 },
    ],
    rows: [{ tripId: 1, routeId: 2, plate: 'T 303 ABC', current: 'Border', missingPod: true }],
    diesel: { unmatchedFills: 'none' },
  };
  const shown = (query: string) =>
    buildExceptionBoardTables(reply, query, open).flatMap(({ rows }) => rows.map(({ cells }) => cells.plate));
  expect(shown('1250000')).toEqual(['T 101 ABC']);
  expect(shown(' POD ')).toEqual(['T 303 ABC']);
  // The truck with the most profit comes first.
  expect(shown('')).toEqual(['T 101 ABC', 'T 202 ABC', 'T 303 ABC']);
  const [truck] = buildExceptionBoardTables(reply, '', open).flatMap(({ rows }) => rows);
  expect(truck?.cells).toMatchObject({ revenue: '1,250,000', verified: '900,000' });
  truck?.onPress?.();
  expect(open).toHaveBeenCalledWith('trucks', '1');
});
