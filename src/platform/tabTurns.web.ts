/** The browser's twin. A page without a secure address has no such turns. */
export async function inTabTurn<Done>(name: string, work: () => Promise<Done>): Promise<Done> {
  const { locks }: { locks?: LockManager } = navigator;
  return locks ? locks.request(name, work) : work();
}
