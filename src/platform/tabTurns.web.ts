/** Browsers have locks only for pages with a secure address (HTTPS). */
export async function inTabTurn<Done>(name: string, work: () => Promise<Done>): Promise<Done> {
  const { locks }: { locks?: LockManager } = navigator;
  return locks ? locks.request(name, work) : work();
}
