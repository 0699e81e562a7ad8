/*
 * Checks the two helpers for overlapping work: one refuses a second action while the first runs,
 * the other marks earlier requests as outdated.
 */
import { createActionGuard } from './actionGuard';
import { createLatestRequestGuard } from './latestRequestGuard';

describe('the press guard', () => {
  it('sends nothing for a second press and opens again after a failure', async () => {
    const seen: boolean[] = [];
    const guard = createActionGuard((busy) => seen.push(busy));
    const send = jest.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue('saved');

    // Not awaited yet, so the guard is still busy when the second press comes.
    const first = guard.run(send);
    await expect(guard.run(send)).resolves.toBeUndefined();
    await expect(first).rejects.toThrow('offline');
    await expect(guard.run(send)).resolves.toBe('saved');

    expect(send).toHaveBeenCalledTimes(2);
    // The refused press changes nothing, so only the two real runs appear, each as a pair.
    expect(seen).toEqual([true, false, true, false]);
  });
});

describe('the gate for late answers', () => {
  it('lets only the newest pass through, and none once it is closed', () => {
    const gate = createLatestRequestGuard();
    const older = gate.enter();
    const newer = gate.enter();
    expect([older.current, newer.current]).toEqual([false, true]);
    gate.close();
    // Closing ends even the newest pass.
    expect(newer.current).toBe(false);
  });
});
