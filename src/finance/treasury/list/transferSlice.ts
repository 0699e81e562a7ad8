import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

import { loadBalanceTransferIncludeQa, saveBalanceTransferIncludeQa } from './includeQaChoice';

const NOBODY: ListChoice = { id: '', label: '' };

export interface TransferListState {
  /** Transfers from the first supplier to the second; of one alone, all that it takes part in. */
  readonly transferFirstSupplier: ListChoice;
  readonly transferSecondSupplier: ListChoice;
  readonly transferIncludeQa: boolean;
  /** The list asks the server only once the stored choice is known. */
  readonly isQaChoiceKnown: boolean;
}

export const transferSlice: ListSlice<TransferListState> = {
  id: 'balanceTransfers',
  first: ({ props }) => ({
    transferFirstSupplier: props.initialBalanceTransferSupplierFilter ?? NOBODY,
    transferSecondSupplier: NOBODY,
    transferIncludeQa: false,
    isQaChoiceKnown: false,
  }),
  follow(_state, now, before) {
    const supplier = now.props.initialBalanceTransferSupplierFilter;
    const isNewSupplier = supplier && supplier.id !== before.props.initialBalanceTransferSupplierFilter?.id;
    const isNewList = now.flags !== before.flags;
    return {
      ...((isNewList || isNewSupplier || isNewVisit(now, before)) && {
        transferFirstSupplier: supplier ?? NOBODY,
        transferSecondSupplier: NOBODY,
      }),
      ...((isNewList || now.session.userId !== before.session.userId) && { isQaChoiceKnown: false }),
    };
  },
};

function userKeyOf(list: OpenList): string {
  return list.opening().session.userId || 'signed-in';
}

export function readQaChoice(list: OpenList): () => void {
  let isOpen = true;
  void loadBalanceTransferIncludeQa(userKeyOf(list)).then((transferIncludeQa) => {
    if (isOpen) list.write(transferSlice, { transferIncludeQa, isQaChoiceKnown: true });
  });
  return () => {
    isOpen = false;
  };
}

export function includeTestTransfers(list: OpenList, transferIncludeQa: boolean): void {
  list.write(transferSlice, { transferIncludeQa });
  void saveBalanceTransferIncludeQa(userKeyOf(list), transferIncludeQa);
}
