/** The tabs of one trip. */
export const DUZADEZOZ_TABS = ['Routes', 'Expenses', 'Invoices', 'Documents', 'Summary'] as const;

/** The tabs of one truck. */
export const TRUCK_WORKSPACE_TABS = [
  'Overview',
  'Trips',
  'Expenses',
  'Fuel',
  'Invoices',
  'Maintenance',
  'Documents',
  'Assignment',
  'Owner',
] as const;
