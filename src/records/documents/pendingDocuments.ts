import { createListeners } from '@/platform/listeners';

import type { DocumentIntake } from './documentIntake';

/** A document that the user has shared into the app, on its way to the form that records it. */
export interface PendingDocument {
  readonly name: string;
  readonly mime?: string;
  readonly uri?: string;
  readonly file?: File;
  /** The file contains more documents, which are still to be recorded. */
  readonly keepInbox: boolean;
  readonly intake: DocumentIntake;
}

/** The paths of the lists that accept payment slips. */
const TAKERS = {
  'bank-transfers': /^\/(?:balance-transfers?|bank-transfers)$/,
  'personal-expenses': /^\/personal-expenses$/,
};

export type WorkflowModule = keyof typeof TAKERS;
export type DocumentModule = WorkflowModule | 'truck-documents';

let workflow: { readonly moduleId: WorkflowModule; readonly document: PendingDocument } | null = null;
let fleet: PendingDocument | null = null;
const followers = createListeners();

/** Tells a list that is already open that a payment slip may be waiting for it. */
export const watchPendingDocuments = followers.add;

/** Replaces a document that is still waiting. */
export function setPendingWorkflowDocument(moduleId: WorkflowModule, document: PendingDocument): void {
  workflow = { moduleId, document };
  followers.tell();
}

export function hasPendingWorkflowDocument(path: string): boolean {
  return workflow !== null && TAKERS[workflow.moduleId].test(path.toLowerCase());
}

/** Returns each document only once. */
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

export function clearPendingDocuments(): void {
  workflow = null;
  fleet = null;
}
