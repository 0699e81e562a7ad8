import { createListeners } from '@/platform/listeners';

import type { DocumentIntake } from './documentIntake';

/** A paper that was shared into the app and reviewed, on its way to the form that records it. */
export interface PendingDocument {
  readonly name: string;
  readonly mime?: string;
  /** Where the file lies on the device. */
  readonly uri?: string;
  /** The browser's own file. */
  readonly file?: File;
  /** The file holds further papers, which are still to be recorded. */
  readonly keepInbox: boolean;
  readonly intake: DocumentIntake;
}

/** The lists that take slips, each by its address. */
const TAKERS = {
  'bank-transfers': /^\/(?:balance-transfers?|bank-transfers)$/,
  'personal-expenses': /^\/personal-expenses$/,
};

export type WorkflowModule = keyof typeof TAKERS;
export type DocumentModule = WorkflowModule | 'truck-documents';

let workflow: { readonly moduleId: WorkflowModule; readonly document: PendingDocument } | null = null;
let fleet: PendingDocument | null = null;
const followers = createListeners();

/** Tells a list that is open already that a slip may wait for it. */
export const followPendingDocuments = followers.add;

/** For a list of money. Takes the place of an earlier one, as below. */
export function setPendingWorkflowDocument(moduleId: WorkflowModule, document: PendingDocument): void {
  workflow = { moduleId, document };
  followers.tell();
}

export function hasPendingWorkflowDocument(path: string): boolean {
  return workflow !== null && TAKERS[workflow.moduleId].test(path.toLowerCase());
}

/** Hands over, once, what waits for the list at this address. */
export function takePendingWorkflowDocument(path: string): PendingDocument | null {
  if (!workflow || !hasPendingWorkflowDocument(path)) return null;
  const { document } = workflow;
  workflow = null;
  return document;
}

export function setPendingFleetDocument(document: PendingDocument): void {
  fleet = document;
}

export function takePendingFleetDocument(): PendingDocument | null {
  const taken = fleet;
  fleet = null;
  return taken;
}

export function forgetPendingDocuments(): void {
  workflow = null;
  fleet = null;
}
