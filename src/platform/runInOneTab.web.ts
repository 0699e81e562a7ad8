/** Browsers have locks only for pages with a secure address (HTTPS). */
export async function runInOneTab<Done>(name: string, work: () => Promise<Done>): Promise<Done> {
  const { locks }: { locks?: LockManager } = navigator;
  return locks ? locks.request(name, work) : work();
}
