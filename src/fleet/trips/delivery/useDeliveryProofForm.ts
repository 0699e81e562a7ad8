import { useEffect, useState } from 'react';

import { parseApiError } from '@/core/http/errorSentences';
import { documentPicker } from '@/platform/documentPicker';

import { updateTripForms } from '../forms/sendTripChange';
import { useTripsState, useTripsViewModel } from '../screen/useTripsState';
import { type DeliveryProofDraft, type DeliveryProofForm, EMPTY_DELIVERY_PROOF } from './deliveryProof';
import { createDeliveryViewModel } from './deliveryViewModel';

const FILE_TYPES = ['application/pdf', 'image/png', 'image/jpeg'];
const UNNAMED_PROOF = { name: 'delivery-proof', mime: 'application/pdf' };

/**
 * The form for a route's next proof of delivery, with the saved ones. It stays while the route's card is out of sight.
 */
export function useDeliveryProofForm(routeId: string) {
  const trips = useTripsViewModel();
  const form = useTripsState(({ forms }) => forms.proofs.get(routeId) ?? EMPTY_DELIVERY_PROOF);
  const [viewModel] = useState(() => createDeliveryViewModel(trips.token, routeId));
  const read = () => trips.read().forms.proofs.get(routeId) ?? EMPTY_DELIVERY_PROOF;
  const change = (next: Partial<DeliveryProofForm>) =>
    updateTripForms(trips, { proofs: new Map(trips.read().forms.proofs).set(routeId, { ...read(), ...next }) });
  const type = (typed: Partial<DeliveryProofDraft>) => change({ ...typed, isSaved: false });
  const load = () =>
    viewModel.read().then(
      (saved) => change({ saved }),
      (error) => change({ message: parseApiError(error, 'Could not load delivery evidence.') }),
    );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the saved proofs load once for each route
  useEffect(() => void load(), [viewModel]);

  const save = async (withFile: boolean) => {
    if (read().isSaving) return;
    change({ isSaving: true, isSaved: false, message: '' });
    const { isSaved, message } = await viewModel.save(
      read(),
      withFile ? () => documentPicker.choose(FILE_TYPES, UNNAMED_PROOF) : null,
    );
    if (isSaved) change({ receiver: '', note: '' });
    // Reload after a failure too, because the proof may have been saved all the same.
    await load();
    change({ isSaving: false, isSaved, ...(!isSaved && { message }) });
  };

  return { form, type, save, fail: (message: string) => change({ message }) };
}
