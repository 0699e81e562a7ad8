import type { ListChoice } from '@/navigation/screens/resourceListProps';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import { isNewVisit } from '@/resource-list/engine/isNewVisit';

import { loadBalanceTransferIncludeQa, saveBalanceTransferIncludeQa } from './includeQaChoice';

const NOBODY: ListChoice = { id: '', label: '' };

export interface TransferListState {
  /** Two chosen suppliers show transfers from the first to the second. One shows all its transfers. */
  readonly transferFirstSupplier: ListChoice;
  readonly transferSecondSupplier: ListChoice;
  readonly transferIncludeQa: boolean;
  /** The list loads only after the saved choice about test transfers is known. */
  readonly isQaChoiceKnown: boolean;
}

export const transferSlice: ListSlice<TransferListState> = {
  id: 'balanceTransfers',
  createInitialState: ({ props }) => ({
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
  return list.getSetup().session.userId || 'signed-in';
}

export function loadTestTransferSetting(list: OpenList): () => void {
  let isOpen = true;
  void loadBalanceTransferIncludeQa(userKeyOf(list)).then((transferIncludeQa) => {
    if (isOpen) list.write(transferSlice, { transferIncludeQa, isQaChoiceKnown: true });
  });
  return () => {
    isOpen = false;
  };
}

export function changeTestTransferSetting(list: OpenList, transferIncludeQa: boolean): void {
  list.write(transferSlice, { transferIncludeQa });
  void saveBalanceTransferIncludeQa(userKeyOf(list), transferIncludeQa);
}
