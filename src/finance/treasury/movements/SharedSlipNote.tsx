import { useListState } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';

import { sharedSlipSlice } from './sharedSlips';

/** Names the file that the form was filled from. */
export function SharedSlipNote({ formKey }: { readonly formKey: string }) {
  const slip = useListState((list) => list.read(sharedSlipSlice));
  return slip.file !== '' && slip.formKey === formKey ? <FormHelp text={`Shared receipt: ${slip.file}`} /> : null;
}
