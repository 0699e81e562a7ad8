/** Work of one name runs in one tab of a browser at a time; the others wait for their turn. A phone has no tabs. */
export function inTabTurn<Done>(_name: string, work: () => Promise<Done>): Promise<Done> {
  return work();
}
