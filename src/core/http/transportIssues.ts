import { readHostFromApiBaseUrl } from './apiBase';

export type TransportKind = 'timeout' | 'reset' | 'dns' | 'tls' | 'network';

/** The first kind with a matching word counts. */
const SIGNS: readonly (readonly [TransportKind, readonly string[]])[] = [
  ['timeout', ['timed out', 'timeout', 'econnaborted', 'aborted']],
  ['reset', ['econnreset', 'connection reset', 'socket hang up', 'connection broken', 'network connection lost']],
  ['dns', ['unable to resolve host', 'name or service not known', 'dns']],
  ['tls', ['ssl', 'handshake', 'certificate']],
  ['network', ['network request failed', 'network error', 'err_network', 'failed to connect']],
];

const SENTENCES: Readonly<Record<TransportKind, string>> = {
  timeout: 'The request timed out. Check your connection and try again.',
  reset: 'The connection dropped or was reset. Try again in a moment.',
  dns: 'Could not look up the server on this network. Check DNS or VPN.',
  tls: 'A secure connection could not be established. Check date/time, VPN, or try another network.',
  network: 'Could not reach the server. If this device is online, the server may be unavailable.',
};

export function classifyTransportIssue(text: string): TransportKind | null {
  const lower = text.toLowerCase();
  return SIGNS.find(([, signs]) => signs.some((sign) => lower.includes(sign)))?.[0] ?? null;
}

export function userMessageForTransportKind(kind: TransportKind | null, host: string): string {
  return kind ? SENTENCES[kind] : `Could not reach the server (${host}). Check internet or VPN and try again.`;
}

/** The sentence for the user if an error message is about the connection, otherwise null. */
export function classifyNetworkFailureMessage(text: string): string | null {
  const kind = classifyTransportIssue(text);
  return kind && userMessageForTransportKind(kind, readHostFromApiBaseUrl());
}
