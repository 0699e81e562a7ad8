export const DUZADEZOZ_TABS = ['Routes', 'Expenses', 'Invoices', 'Documents', 'Summary'] as const;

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
