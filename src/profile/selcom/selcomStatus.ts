import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { codeToWords } from '@/core/text/codeToWords';
import { getBuildSetting } from '@/platform/buildConfig';

export const SELCOM_CREDENTIAL_NAME = 'HARBO-PRODUCTION-03';

/** What the server reports about the company's credential at Selcom. It never contains a secret. */
export interface SelcomStatus {
  readonly credential: string;
  readonly apiKeyMasked: string;
  readonly pem: string;
  readonly isBlocked: boolean;
  readonly connection: string;
  readonly outboundIp: string;
  readonly outboundMatches: boolean;
  readonly candidateName: string;
  readonly candidateSavedAt: string;
  readonly candidateTest: string;
  readonly canActivate: boolean;
  readonly lastCheckAt: string;
  readonly lastCheckMessage: string;
  readonly isLookupPaused: boolean;
  readonly isLiveSend: boolean;
  readonly disbursementAccount: string;
  readonly operatingAccount: string;
}

export function readSelcomStatus(reply: unknown): SelcomStatus {
  const row: JsonRecord = isJsonRecord(reply) ? reply : {};
  const apiKey = isJsonRecord(row.apiKey) && row.apiKey.set ? fieldText(row.apiKey.masked) : '';
  const text = (name: string) => fieldText(row[name]);
  return {
    credential: text('credentialName') || text('credentialSource'),
    apiKeyMasked: apiKey,
    pem: row.pemSet ? joinFilled(['present', text('pemFingerprint')], ' · ') : '',
    isBlocked: Boolean(row.activeCredentialBlocked),
    connection: text('connectionStatus'),
    outboundIp: text('outboundIp'),
    outboundMatches: row.outboundMatchesExpected === true,
    candidateName: text('candidateName'),
    candidateSavedAt: text('candidateSavedAt'),
    candidateTest: text('candidateLastTestKind'),
    canActivate: row.candidateCanActivate === true,
    lastCheckAt: text('lastCheckAt'),
    lastCheckMessage: text('lastCheckMessage'),
    isLookupPaused: Boolean(row.lookupPaused || row.recipientLookupHeld),
    isLiveSend: Boolean(row.liveSend),
    disbursementAccount: text('disbursementAccount') || disbursementAccountSetting(),
    operatingAccount: text('neverDebitAccount') || getBuildSetting('operatingBankAccountNumber') || '—',
  };
}

export function disbursementAccountSetting(): string {
  return getBuildSetting('selcomDisbursementAccountNumber') || '—';
}

/** The lines of the status card. `lastKind` is the result of the last step on this screen. */
export function buildSelcomStatusLines(status: SelcomStatus, lastKind: string): readonly (readonly [string, string])[] {
  const { candidateName, candidateSavedAt, outboundIp } = status;
  const expected = getBuildSetting('selcomExpectedOutboundIp');
  const match = outboundIp && expected && `(${status.outboundMatches ? 'matches' : 'does not match'} ${expected})`;
  const check = [status.lastCheckAt || '—', codeToWords(lastKind || status.connection), status.lastCheckMessage];
  return [
    ['Current credential', status.credential || '—'],
    ['API key', status.apiKeyMasked || 'not set'],
    ['PEM', status.pem || 'not set'],
    ['Status', status.isBlocked ? 'blocked — not used for new calls' : codeToWords(status.connection) || 'unknown'],
    ['Server outbound IP', joinFilled([outboundIp || 'checking…', match], ' ')],
    ['Candidate', candidateName ? joinFilled([candidateName, 'saved', candidateSavedAt], ' ') : 'none'],
    [
      'Candidate test',
      joinFilled([codeToWords(status.candidateTest) || 'not run', status.canActivate && '· ready to activate'], ' '),
    ],
    ['Last check', joinFilled(check, ' ')],
    ['Recipient lookup', status.isLookupPaused ? 'paused until we agree on one controlled verification' : 'not paused'],
    ['Live send', status.isLiveSend ? 'on (not changed by this screen)' : 'off'],
  ];
}

export function readAuditLines(reply: unknown): readonly string[] {
  return readRecords(reply).map((entry) =>
    joinFilled(
      ['at', 'actorName', 'action', 'result', 'apiKeyMasked'].map((name) => fieldText(entry[name])),
      ' · ',
    ),
  );
}
