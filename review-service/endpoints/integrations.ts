/*
 * Answers requests about tracking profiles and the Selcom credential, working directly on the
 * records under call.var.side.records.integrations. Profile handlers find a profile, change it in
 * place and send it back through masked, so passwords and tokens don't leave in readable form. A
 * Selcom credential moves through three steps: it is saved as a candidate, tested, and then made
 * active, and activation is refused until the candidate's test gave balance_ok. Each step passes
 * through readStep, which checks the account's password, and ends in replyToStep, which writes the
 * audit entry.
 */
import { createHash, createPrivateKey, randomUUID } from 'node:crypto';

import { type Call, endpoints, refuse, reply } from '../call';
import { type Field, flag, InvalidValue, optional, orElse, readFields, recordAt, text, wrongField } from '../fields';
import type { TrackingProfile } from '../records/integrations';

const DISBURSEMENT_ACCOUNT = '0700200300';

/** Settings for GPS tracking services and for payments through Selcom. */
export const integrationEndpoints = endpoints()
  .get('/settings/tracking/profiles/options', (call) =>
    reply(
      call,
      profilesOf(call).map(({ id, name, is_default }) => ({ id, name, is_default })),
    ),
  )
  .get('/settings/tracking/profiles', (call) => reply(call, profilesOf(call).map(masked)))
  .post('/settings/tracking/profiles', async (call) => {
    // The spread comes first so that the stricter name replaces the one in PROFILE, which falls
    // back to an empty string.
    const sent = await readFields(call, { ...PROFILE, name: text });
    // The fixed values follow the spread and win over what was sent. Secrets that weren't sent
    // become empty strings, which masked reports as not set, and is_default starts as false
    // because makeDefault decides it.
    const profile: TrackingProfile = {
      ...sent,
      id: randomUUID(),
      wialon_token: sent.wialon_token ?? '',
      wialon_password: sent.wialon_password ?? '',
      connection_status: 'unknown',
      is_default: false,
      is_active: true,
      truckCount: 0,
    };
    // The profile must be in the list before makeDefault runs, because that function only marks
    // profiles it finds there.
    profilesOf(call).push(profile);
    if (sent.is_default) makeDefault(call, profile);
    return reply(call, masked(profile), 'Profile created.');
  })
  .get('/settings/tracking/profiles/:id', (call) => reply(call, masked(profileAt(call))))
  .put('/settings/tracking/profiles/:id', async (call) => {
    const profile = profileAt(call);
    // The fields are read before change is called, so a request that fails to read leaves the
    // profile as it was.
    change(call, profile, await readFields(call, { ...PROFILE, name: text }));
    return reply(call, masked(profile), 'Profile saved.');
  })
  .delete('/settings/tracking/profiles/:id', (call) => {
    const profile = profileAt(call);
    // A profile with trucks stays. The count is checked before the list is touched.
    if (profile.truckCount > 0) return refuse(call, 409, `${profile.truckCount} trucks are still assigned to it.`);
    const profiles = profilesOf(call);
    profiles.splice(profiles.indexOf(profile), 1);
    return reply(call, null, 'Profile deleted.');
  })
  .post('/settings/tracking/profiles/:id/default', (call) => {
    makeDefault(call, profileAt(call));
    return reply(call, null, 'Default changed.');
  })
  .post('/settings/tracking/profiles/:id/test', async (call) => testLogin(call, profileAt(call)))
  // Older servers have only one tracking service.
  .get('/settings/tracking', (call) => reply(call, masked(firstProfile(call))))
  .put('/settings/tracking', async (call) => {
    const profile = firstProfile(call);
    // Name and slug are taken out so that change keeps the stored ones. This is why both are
    // optional in SentProfile.
    const { name, slug, ...sent } = await readFields(call, PROFILE, profile);
    change(call, profile, sent);
    return reply(call, null, 'Settings saved.');
  })
  .post('/settings/tracking/test', async (call) => testLogin(call, firstProfile(call)))

  .get('/settings/integrations/selcom', (call) => {
    // The key goes out masked and the PEM only as a fingerprint. Without a candidate its fields
    // are undefined and candidateCanActivate is false, the same condition that the activate step
    // checks.
    const { active, candidate } = selcomOf(call);
    return reply(call, {
      credentialName: active.name,
      apiKey: { set: true, masked: maskKey(active.apiKey) },
      pemSet: true,
      pemFingerprint: active.fingerprint,
      connectionStatus: active.test,
      outboundIp: '203.0.113.20',
      outboundMatchesExpected: true,
      candidateName: candidate?.name,
      candidateSavedAt: candidate?.savedAt,
      candidateLastTestKind: candidate?.test,
      candidateCanActivate: candidate?.test === 'balance_ok',
      lookupPaused: true,
      liveSend: false,
      disbursementAccount: DISBURSEMENT_ACCOUNT,
      neverDebitAccount: '0110200300',
    });
  })
  .get('/settings/integrations/selcom/audit', (call) => reply(call, selcomOf(call).audit))
  .post('/settings/integrations/selcom/candidate', async (call) => {
    const { credential_name, api_key, pem } = await readStep(call);
    // If the key was sent, the PEM must be the missing one. If both are missing, the error names
    // api_key.
    if (!api_key || !pem) throw wrongField(api_key ? 'pem' : 'api_key', 'Enter both the API key and its PEM.');
    // This replaces an earlier candidate. The empty test result means that the new one must be
    // tested before it can be activated. The PEM isn't kept, only the first 12 hex digits of the
    // hash of its text.
    selcomOf(call).candidate = {
      name: credential_name,
      apiKey: api_key,
      fingerprint: `SHA256:${createHash('sha256').update(pem).digest('hex').slice(0, 12)}`,
      savedAt: new Date().toISOString(),
      test: '',
    };
    return replyToStep(call, 'candidate', 'saved', api_key);
  })
  .post('/settings/integrations/selcom/test', async (call) => {
    const { api_key } = await readStep(call);
    const selcom = selcomOf(call);
    const { candidate } = selcom;
    // A key sent with the request is tested in preference to the saved candidate's.
    const key = api_key ?? candidate?.apiKey;
    if (!key) return refuse(call, 422, 'Save a new credential first.');
    const kind = key.startsWith('HARBO-') ? 'balance_ok' : 'auth_failed';
    // The result is kept only when the tested key is the candidate's own. Testing another key
    // gives an answer and an audit entry but doesn't make the candidate ready to activate.
    if (candidate && key === candidate.apiKey) selcom.candidate = { ...candidate, test: kind };
    return replyToStep(call, 'test', kind, key);
  })
  .post('/settings/integrations/selcom/activate', async (call) => {
    // The fields aren't needed here. The call is made because it throws if the password is wrong.
    await readStep(call);
    const selcom = selcomOf(call);
    // This refuses a missing candidate as well as one that is untested or failed its test.
    if (selcom.candidate?.test !== 'balance_ok') return refuse(call, 409, 'Test the new credential first.');
    // The candidate must be copied across before it is cleared. Once it is cleared, a repeated
    // activation gets the 409 above.
    selcom.active = selcom.candidate;
    selcom.candidate = null;
    return replyToStep(call, 'activate', 'activated', selcom.active.apiKey);
  });

/** Not trimmed, because a password can begin or end with a space. Null means no change. */
const password: Field<string | null> = (sent) => (typeof sent === 'string' && sent ? sent : null);

/**
 * Null in the two secret fields means "not sent", which change and testLogin rely on. The password
 * reader must stay above this constant, because it is read as soon as the object is built.
 */
const PROFILE = {
  name: orElse(text, ''),
  slug: orElse(text, ''),
  wialon_base_url: orElse(text, ''),
  wialon_login_page_url: orElse(text, ''),
  wialon_oauth_client_id: orElse(text, ''),
  wialon_username: orElse(text, ''),
  wialon_token: optional(text),
  wialon_password: password,
  is_default: flag,
};

/**
 * Returns the stored array itself, so a push or splice by a caller changes the records.
 */
function profilesOf(call: Call): TrackingProfile[] {
  return call.var.side.records.integrations.trackingProfiles;
}

function profileAt(call: Call): TrackingProfile {
  return recordAt(call, profilesOf(call), 'profile');
}

function firstProfile(call: Call): TrackingProfile {
  const [profile] = profilesOf(call);
  if (!profile) throw new Error('There is no tracking service.');
  return profile;
}

type SentProfile = Partial<Pick<TrackingProfile, 'name' | 'slug'>> & {
  readonly wialon_token: string | null;
  readonly wialon_password: string | null;
  readonly is_default: boolean;
};

/** Passwords and tokens that weren't sent don't change. */
function change(call: Call, profile: TrackingProfile, { is_default, ...sent }: SentProfile): void {
  // The secrets are assigned after the other fields, so a null never lands in the profile. If the
  // token is 'abc' and null arrives, 'abc' stays.
  const { wialon_token = null, wialon_password = null } = sent;
  Object.assign(profile, sent, {
    wialon_token: wialon_token ?? profile.wialon_token,
    wialon_password: wialon_password ?? profile.wialon_password,
  });
  // Sending false doesn't take the default away. That happens only when another profile is chosen.
  if (is_default) makeDefault(call, profile);
}

function makeDefault(call: Call, chosen: TrackingProfile): void {
  // Profiles are compared by identity, so the chosen one must be the stored object and not a copy.
  // All others lose the mark in the same pass.
  for (const profile of profilesOf(call)) profile.is_default = profile === chosen;
}

function masked({ truckCount, wialon_token, wialon_password, ...profile }: TrackingProfile) {
  // An empty value stays empty, and any other gets the same six dots, so the mask doesn't show the
  // length.
  const secret = (value: string) => ({ set: value !== '', masked: value && '••••••' });
  return {
    ...profile,
    credential_source: 'database',
    wialon_token: secret(wialon_token),
    wialon_password: secret(wialon_password),
  };
}

async function testLogin(call: Call, profile: TrackingProfile) {
  const sent = await readFields(call, PROFILE);
  // Sent secrets come before stored ones, and a password before a token. Stored secrets are joined
  // with || because there an empty string means not set, while unsent ones are null.
  const secret = sent.wialon_password ?? sent.wialon_token ?? (profile.wialon_password || profile.wialon_token);
  const isKnown = secret !== '' && !secret.startsWith('wrong');
  // The outcome is stored on the profile even when the login was typed in for this test and not
  // saved.
  profile.connection_status = isKnown ? 'connected' : 'error';
  const error = isKnown ? undefined : 'The provider refused this login.';
  return reply(call, { success: isKnown, status: profile.connection_status, error });
}

function selcomOf(call: Call) {
  return call.var.side.records.integrations.selcom;
}

const privateKey: Field<string> = (sent, label) => {
  // This stays outside the try so that its own error isn't replaced by the message about the PEM.
  const value = text(sent, label);
  try {
    // The key object is thrown away; only parsing matters. An encrypted key fails too, since no
    // passphrase is given.
    createPrivateKey(value);
    return value;
  } catch {
    throw new InvalidValue("This PEM doesn't contain a private key.");
  }
};

async function readStep(call: Call) {
  const sent = await readFields(call, {
    current_password: text,
    credential_name: text,
    api_key: optional(text),
    pem: optional(privateKey),
  });
  if (sent.current_password !== call.var.account.password) {
    throw wrongField('current_password', 'The password is wrong.');
  }
  return sent;
}

function replyToStep(call: Call, action: string, kind: string, apiKey: string) {
  const { first_name, last_name } = call.var.account;
  // The newest entry comes first, and the key is masked before it is stored.
  selcomOf(call).audit.unshift({
    at: new Date().toISOString(),
    actorName: `${first_name} ${last_name}`,
    action,
    result: kind,
    apiKeyMasked: maskKey(apiKey),
  });
  // Only a passed test reports can_activate and a balance. Saving and activating both answer
  // false.
  const isTested = kind === 'balance_ok';
  return reply(call, {
    kind,
    can_activate: isTested,
    available_balance: isTested ? 'TZS 48,200,000' : undefined,
    disbursement_account: DISBURSEMENT_ACCOUNT,
  });
}

function maskKey(key: string): string {
  // A key ending in 1234 becomes ••••1234.
  return `••••${key.slice(-4)}`;
}
