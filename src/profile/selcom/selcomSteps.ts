import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';

import { pemLooksPrivate } from './pemUpload';
import { disbursementAccountSetting, SELCOM_CREDENTIAL_NAME, type SelcomStatus } from './selcomStatus';

export type SelcomStep = 'candidate' | 'test' | 'activate';

/** Both values are secrets, so the device never saves them. */
export interface SelcomCredentialDraft {
  readonly apiKey: string;
  readonly pem: string;
}

export const EMPTY_CREDENTIAL_DRAFT: SelcomCredentialDraft = { apiKey: '', pem: '' };

interface StepState {
  readonly password: string;
  readonly typed: SelcomCredentialDraft;
  /** The credential of the last successful test. Empty if the server's saved one was tested. */
  readonly tested: SelcomCredentialDraft;
  readonly status: SelcomStatus | undefined;
}

/** The steps that are possible now. The server decides whether the saved credential may be activated. */
export function allowedSelcomSteps({ password, typed, tested, status }: StepState): ReadonlySet<SelcomStep> {
  const steps = new Set<SelcomStep>();
  if (!password) return steps;
  const isComplete = typed.apiKey.trim() !== '' && pemLooksPrivate(typed.pem);
  if (isComplete) steps.add('candidate');
  if (isComplete || status?.candidateSavedAt) steps.add('test');
  // A credential typed after the test would go live untested.
  if (status?.canActivate && isSameCredential(typed, tested)) steps.add('activate');
  return steps;
}

export function isSameCredential(one: SelcomCredentialDraft, other: SelcomCredentialDraft): boolean {
  return one.apiKey.trim() === other.apiKey.trim() && one.pem.trim() === other.pem.trim();
}

export function buildSelcomStepBody(password: string, { apiKey, pem }: SelcomCredentialDraft) {
  return {
    current_password: password,
    credential_name: SELCOM_CREDENTIAL_NAME,
    ...(apiKey.trim() && { api_key: apiKey.trim() }),
    ...(pem.trim() && { pem: pem.trim() }),
  };
}

export function readSelcomResultCode(reply: unknown): string {
  return isJsonRecord(reply) ? fieldText(reply.kind) || fieldText(reply.connection_status) : '';
}

/** The message after a step, in two lines. */
export function selcomStepMessage(step: SelcomStep, reply: unknown): string {
  const answer: JsonRecord = isJsonRecord(reply) ? reply : {};
  const kind = readSelcomResultCode(reply);
  const balance = fieldText(answer.available_balance);
  const facts = [
    kind && `Result: ${kind}`,
    answer.can_activate === true && 'Safe to activate after this balance-only test',
    balance && `Balance ${balance}`,
    `Disbursement ${fieldText(answer.disbursement_account) || disbursementAccountSetting()}`,
  ];
  const done = step === 'activate' ? 'Activated.' : 'Saved.';
  return `${fieldText(answer.message) || done}\n${joinFilled(facts, ' · ')}`;
}
