/** Loads the lists for one answer. If a list fails, the answer leaves it out and names it at the end. */
export interface AnswerSources {
  /** Returns null if the list can't be loaded. */
  read<Rows>(name: string, reading: Promise<Rows>): Promise<Rows | null>;
  unread(): readonly string[];
  /** The last lines of an answer, which name the lists that failed. */
  unreadLines(): readonly string[];
}

export function createAnswerSources(): AnswerSources {
  const unread = new Set<string>();
  return {
    async read(name, reading) {
      try {
        return await reading;
      } catch {
        unread.add(name);
        return null;
      }
    },
    unread: () => [...unread],
    unreadLines: () => (unread.size > 0 ? ['', unreadSourcesWarning([...unread])] : []),
  };
}

export function unreadSourcesWarning(names: readonly string[]): string {
  return `Sikuweza kusoma: ${names.join(', ')}.`;
}

/** Names of the lists, as users call them. */
export const ANSWER_SOURCE_NAMES = {
  openRoutes: 'safari zilizo wazi',
  allRoutes: 'safari zilizokamilika',
  gps: 'GPS live',
  expenses: 'expenses',
  papers: 'hati za lori',
  trucks: 'orodha ya lori',
  invoices: 'invoice',
  orders: 'order za supplier',
  suppliers: 'suppliers',
  supplierDebts: 'expenses zenye deni kwa supplier',
} as const;
