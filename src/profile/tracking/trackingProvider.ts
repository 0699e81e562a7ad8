import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';

import { readTrackingProviderForm, type TrackingProviderForm } from './trackingForm';

export interface TrackingProvider {
  readonly id: string;
  readonly name: string;
  readonly baseUrl: string;
  readonly isDefault: boolean;
  readonly isActive: boolean;
}

export function readTrackingProvider(row: JsonRecord): TrackingProvider {
  return {
    id: fieldText(row.id),
    name: fieldText(row.name),
    baseUrl: fieldText(row.wialon_base_url),
    isDefault: row.is_default === true,
    isActive: row.is_active !== false,
  };
}

export interface TrackingProviderDetails {
  readonly form: TrackingProviderForm;
  /** The saved password as the server masks it. Empty if there is none. */
  readonly passwordMask: string;
  readonly tokenMask: string;
  readonly connectionStatus: string;
  readonly credentialSource: string;
  readonly isDefault: boolean;
}

export function readTrackingProviderDetails(reply: unknown): TrackingProviderDetails {
  const row: JsonRecord = isJsonRecord(reply) ? reply : {};
  return {
    form: readTrackingProviderForm(row),
    passwordMask: maskIn(row.wialon_password),
    tokenMask: maskIn(row.wialon_token),
    connectionStatus: fieldText(row.connection_status) || 'unknown',
    credentialSource: fieldText(row.credential_source),
    isDefault: row.is_default === true,
  };
}

function maskIn(secret: unknown): string {
  return isJsonRecord(secret) && secret.set ? fieldText(secret.masked) || '••••' : '';
}

const LABELS: Readonly<Record<string, string>> = {
  connected: 'Connected',
  mock: 'Mock mode (no live credentials)',
  error: 'Connection error',
};

export function connectionStatusLabel(status: string): string {
  return LABELS[status] ?? 'Status unknown';
}

export interface ProviderTestResult {
  readonly isSuccess: boolean;
  readonly status: string;
  readonly error: string;
}

export function readProviderTestResult(reply: unknown): ProviderTestResult {
  const answer: JsonRecord = isJsonRecord(reply) ? reply : {};
  const isSuccess = answer.success === true;
  return {
    isSuccess,
    status: fieldText(answer.status) || (isSuccess ? 'connected' : 'error'),
    error: fieldText(answer.error) || 'Tracking login failed.',
  };
}
