import { accountWithRole, SIGN_IN_PASSWORD } from '../review-service/records/accounts';
import { startReviewService } from '../review-service/startReviewService';
import { setBuildConfig } from '../test/platform/buildConfig';

/** Starts a review service and signs in a user. Import modules that read the build settings only after this call. */
export async function startSession(role = 'Admin') {
  const service = await startReviewService(0);
  const base = `http://localhost:${service.port}/api`;
  setBuildConfig({ settings: { defaultApiBase: base, reviewApiBase: base.replace('localhost', '127.0.0.1') } });
  const { createHttpClient } = await import('@/core/http/apiClient');
  const { extractLoginPayload } = await import('@/core/session/loginPayload');
  const { registerSessionTokenBridge } = await import('@/core/session/tokenBridge');

  const client = createHttpClient();
  const identifier = accountWithRole(service.live.records.accounts, role).email;
  const body = { identifier, password: SIGN_IN_PASSWORD };
  const signedIn = await client.api.post('/login', body, { __qimSkipAuthRefresh: true });
  let token = extractLoginPayload(signedIn.data).token;
  registerSessionTokenBridge(
    () => token,
    async (renewed) => {
      token = renewed;
    },
  );
  return { service, base, ...client, headers: { Authorization: `Bearer ${token}` } };
}
