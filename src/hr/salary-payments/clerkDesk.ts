import type { Desk } from '@/core/desks/desk';
import type { OpenSubmission } from '@/core/http/openSubmission';
import type { FundingSource } from '@/records/funding/fundingSources';
import type { Choice } from '@/ui/typeahead/pickedChoice';

import type { ClerkForm } from './clerkForm';
import { createClerkRecording } from './clerkRecording';
import { type ClerkDeskState, type ClerkHost, createClerkRoom } from './clerkRoom';
import { withChosen } from './fundingLists';
import { createLinkedExpense } from './linkedExpense';

export interface ClerkDesk extends Desk<ClerkDeskState> {
  /** The month's figures were read again, or another employee is chosen. */
  follow(host: ClerkHost): void;
  /** Says how batches end and takes out of the form what they paid, while it is open. Returns how to stop. */
  followBatches(): () => void;
  change(part: Partial<ClerkForm>): void;
  chooseSource(source: FundingSource | null): void;
  /** Finds expense payments as long as none is chosen. */
  linkExpense(linked: Choice): void;
  review(): Promise<void>;
  record(): Promise<void>;
  /** Records only those of whom the preview says that they can be paid, once another preview finds them all ready. */
  leaveOut(): Promise<void>;
  settle(open: OpenSubmission): Promise<void>;
}

export function createClerkDesk(token: string, host: ClerkHost): ClerkDesk {
  const room = createClerkRoom(token, host);
  const { desk, setForm, choose, follow } = room;
  return {
    ...desk,
    follow,
    ...createLinkedExpense(room),
    ...createClerkRecording(room),
    change(part) {
      if (part.installment || part.selection || part.ticked) choose(part);
      else setForm(part);
    },
    chooseSource(source) {
      if (source) desk.store.setState(({ lists }) => ({ lists: withChosen(lists, source) }));
      setForm({ fundingId: source?.id ?? '', ...(source && { fundingKind: source.kind }) });
    },
  };
}
