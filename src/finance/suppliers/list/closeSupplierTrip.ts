import { closeTripForCreateReuse } from '@/records/trips/closeTrip';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

export async function closeSupplierTrip(list: OpenList, tripId: string, reload: ReloadHandler): Promise<void> {
  if (!tripId.trim()) return;
  const options = { confirmText: 'Funga trip', destructive: true };
  if (!(await confirmAction('Funga trip', 'Una uhakika unataka kufunga trip hii?', options))) return;
  await sendForm(list, {
    send: (token) => closeTripForCreateReuse(token, tripId),
    reload,
    success: () => ['Imefanikiwa', 'Trip imefungwa.'],
    failure: ['Hitilafu', 'Imeshindwa kufunga trip.'],
  });
}
