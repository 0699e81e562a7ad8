import { useListState } from '@/resource-list/engine/useOpenList';
import { FormHelp } from '@/resource-list/forms/FormBox';

import { sharedSlipSlice } from './sharedSlips';

/** Names the slip that the form was filled from, and says which of its values the user should check. */
export function SharedSlipNote({ formKey }: { readonly formKey: string }) {
  const slip = useListState((list) => list.read(sharedSlipSlice));
  if (slip.file === '' || slip.formKey !== formKey) return null;
  return (
    <>
      <FormHelp text={`Shared receipt: ${slip.file}`} />
      {slip.doubt !== '' && <FormHelp text={slip.doubt} />}
    </>
  );
}
