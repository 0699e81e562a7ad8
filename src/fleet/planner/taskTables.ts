import { capitalize, codeToWords } from '@/core/text/codeToWords';

export const TASK_TYPES = [
  { id: 'general', label: 'General' },
  { id: 'appointment', label: 'Appointment' },
  { id: 'payment_reminder', label: 'Payment Reminder' },
  { id: 'customer_followup', label: 'Customer Follow-up' },
  { id: 'supplier_followup', label: 'Supplier Follow-up' },
  { id: 'truck_task', label: 'Truck Task' },
  { id: 'trip_task', label: 'Trip Task' },
  { id: 'document_followup', label: 'Document Follow-up' },
  { id: 'finance_followup', label: 'Finance Follow-up' },
  { id: 'call', label: 'Call / Communication' },
  { id: 'personal', label: 'Personal Reminder' },
  { id: 'other', label: 'Other' },
] as const;

export const REMINDERS = [
  { id: 'at_due', label: 'At due time' },
  { id: '15m', label: '15 minutes before' },
  { id: '30m', label: '30 minutes before' },
  { id: '1h', label: '1 hour before' },
  { id: '2h', label: '2 hours before' },
  { id: '1d', label: '1 day before' },
  { id: '2d', label: '2 days before' },
  { id: '1w', label: '1 week before' },
  { id: 'custom', label: 'Custom' },
] as const;

export const PRIORITIES = ['low', 'normal', 'high', 'urgent'].map((id) => ({ id, label: capitalize(id) }));

export const REPEATS = [
  { id: 'none', label: 'Does not repeat' },
  ...['daily', 'weekly', 'monthly'].map((id) => ({ id, label: capitalize(id) })),
];

export const TASK_LIST_VIEWS = [
  { id: 'today', label: 'Today' },
  { id: 'upcoming', label: 'Upcoming' },
  { id: 'overdue', label: 'Overdue' },
  { id: 'completed', label: 'Completed' },
  { id: 'all', label: 'All' },
  { id: 'mine', label: 'Mine' },
  { id: 'assigned_by_me', label: 'Assigned by me' },
  { id: 'payments', label: 'Payments' },
  { id: 'appointments', label: 'Appointments' },
] as const;

export type TaskListView = (typeof TASK_LIST_VIEWS)[number]['id'];

/** A type that the app doesn't know is shown by the server's name for it. */
export function typeLabel(id: string): string {
  return TASK_TYPES.find((type) => type.id === id)?.label ?? codeToWords(id);
}

export function reminderLabel(id: string): string {
  return REMINDERS.find((reminder) => reminder.id === id)?.label ?? id;
}
