import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { type FormPart, textPart } from '@/core/view-models/mergeFormWithLatest';
import { getBuildSetting } from '@/platform/buildConfig';

export interface TrackingProviderForm {
  readonly name: string;
  readonly slug: string;
  readonly baseUrl: string;
  readonly loginPageUrl: string;
  readonly oauthClientId: string;
  readonly username: string;
  /** If one of these secrets is empty, the server keeps the saved one. */
  readonly apiToken: string;
  readonly password: string;
}

/** Two users can correct different fields at the same time. Secrets are only sent if the user has typed new ones. */
export const TRACKING_FORM_PARTS: readonly FormPart<TrackingProviderForm>[] = [
  textPart('Supplier name', 'name'),
  textPart('Slug', 'slug'),
  textPart('Base API URL', 'baseUrl'),
  textPart('Login page URL', 'loginPageUrl'),
  textPart('OAuth Client ID', 'oauthClientId'),
  textPart('Username', 'username'),
];

export function emptyForm(): TrackingProviderForm {
  return {
    name: '',
    slug: '',
    baseUrl: '',
    loginPageUrl: '',
    oauthClientId: '',
    username: '',
    apiToken: '',
    password: '',
  };
}

/** The server never sends saved secrets, so their fields start empty. */
export function readTrackingProviderForm(record: JsonRecord): TrackingProviderForm {
  return {
    ...emptyForm(),
    name: fieldText(record.name ?? 'Default supplier'),
    slug: fieldText(record.slug),
    baseUrl: fieldText(record.wialon_base_url),
    loginPageUrl: fieldText(record.wialon_login_page_url),
    oauthClientId: fieldText(record.wialon_oauth_client_id),
    username: fieldText(record.wialon_username),
  };
}

/** The server uses these field names for every GPS supplier. */
export function buildLegacyPayload(form: TrackingProviderForm) {
  return {
    wialon_base_url: form.baseUrl.trim(),
    wialon_login_page_url: form.loginPageUrl.trim(),
    wialon_oauth_client_id: form.oauthClientId.trim(),
    wialon_username: form.username.trim(),
    ...(form.apiToken.trim() && { wialon_token: form.apiToken.trim() }),
    ...(form.password && { wialon_password: form.password }),
  };
}

export function buildPayload(form: TrackingProviderForm, isDefault: boolean) {
  return {
    name: form.name.trim(),
    slug: form.slug.trim(),
    ...buildLegacyPayload(form),
    ...(isDefault && { is_default: true }),
  };
}

export interface NavirecUrls {
  readonly api: string;
  readonly loginPage: string;
}

export function getNavirecUrls(): NavirecUrls {
  return { api: getBuildSetting('navirecApiAddress'), loginPage: getBuildSetting('navirecLoginPageAddress') };
}

/** A missing setting would otherwise match every address. */
function holds(text: string, part: string): boolean {
  return part !== '' && text.toLowerCase().includes(part.toLowerCase());
}

export function isNavirecUrl(text: string): boolean {
  return holds(text, getBuildSetting('navirecDomain'));
}

export function isRemovedWialonUrl(text: string): boolean {
  const markers = getBuildSetting('removedProviderAddressMarkers').split(',');
  return markers.some((marker) => holds(text, marker.trim()));
}

interface CorrectedForm {
  readonly form: TrackingProviderForm;
  readonly changed: boolean;
  /** Tells the user which addresses are used. */
  readonly note: string;
}

/** Corrects common mistakes with Navirec's two addresses, such as swapping them. */
export function autofixSwappedTrackingUrls(form: TrackingProviderForm): CorrectedForm {
  const [base, login] = [form.baseUrl.trim(), form.loginPageUrl.trim()];
  const known = getNavirecUrls();
  if (!known.api || !known.loginPage || !(isNavirecUrl(base) || isNavirecUrl(login))) {
    return { form, changed: false, note: '' };
  }
  const baseUrl = atHostOf(known.api, base);
  const loginPageUrl = atHostOf(known.loginPage, isNavirecUrl(login) ? login : base);
  const isMoved = baseUrl !== form.baseUrl || loginPageUrl !== form.loginPageUrl;
  const corrected = {
    ...form,
    baseUrl,
    loginPageUrl,
    name: form.name.trim() ? form.name : 'Navirec',
    slug: form.slug.trim() ? form.slug : 'navirec',
  };
  return {
    form: corrected,
    changed: isMoved || corrected.name !== form.name || corrected.slug !== form.slug,
    note: isMoved ? `Navirec uses the API address ${known.api} and the login page ${known.loginPage}.` : '',
  };
}

/** Keeps a typed address with the right host, and ends it with one slash. Otherwise returns the known address. */
function atHostOf(known: string, typed: string): string {
  return holds(typed, hostOf(known)) ? `${typed.replace(/\/+$/, '')}/` : known;
}

function hostOf(address: string): string {
  return address.replace(/^\w+:\/\//, '').split('/', 1)[0] ?? '';
}

const REMOVED =
  'Wialon has been removed. Save Navirec or another non-Wialon provider. Trucks still assigned to Wialon stay unavailable until you reassign them.';

/** The first problem in the form, or null. Empty passwords are fine, because the server keeps the saved ones. */
export function validateTrackingForm(form: TrackingProviderForm): string | null {
  const addresses = [form.baseUrl.trim(), form.loginPageUrl.trim()];
  const names = `${form.name} ${form.slug}`;
  if (addresses.some(isRemovedWialonUrl) || /\bwialon\b|tramigo/i.test(names)) return REMOVED;
  if (addresses.some(isNavirecUrl)) {
    if (form.username.trim() || form.apiToken.trim()) return null;
    return `Navirec needs the username and password from ${getNavirecUrls().loginPage}.`;
  }
  return addresses.some(Boolean) ? null : 'Enter the provider API address.';
}
