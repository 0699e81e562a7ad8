/** The lists of one answer. One that can't be read is neither empty nor 0: its lines stay out, and its name is told. */
export interface Sources {
  /** Null when it can't be read. */
  read<Rows>(name: string, reading: Promise<Rows>): Promise<Rows | null>;
  unread(): readonly string[];
  /** The end of the answer. */
  unreadLines(): readonly string[];
}

export function createSources(): Sources {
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
    unreadLines: () => (unread.size > 0 ? ['', unreadLine([...unread])] : []),
  };
}

export function unreadLine(names: readonly string[]): string {
  return `Sikuweza kusoma: ${names.join(', ')}.`;
}

/** What people call the lists. */
export const SOURCE = {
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
