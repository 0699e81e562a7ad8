/** Runs work with the same name in only one browser tab at a time. Phones have no tabs. */
export function runInOneTab<Done>(_name: string, work: () => Promise<Done>): Promise<Done> {
  return work();
}
