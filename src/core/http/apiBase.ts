import { addressHost } from '@/core/environment/addressHost';
import { apiBaseForEnvironment, getApiEnvironment } from '@/core/environment/apiEnvironment';
import { buildSetting } from '@/platform/buildConfig';

import type { ApiRequest } from './apiRequest';

export { AUTH_TOKEN_KEY } from '@/core/session/secureTokenStore';

export const DEFAULT_API_BASE = buildSetting('defaultApiBase');
/** The company's web app. It serves pages, so no API call ever goes to its host. */
export const SPA_WEB_ORIGIN = buildSetting('webOrigin');
/** The live service: the stored environment is read later than this. */
export const API_BASE_URL = getApiBaseUrl();

/** Paths that the server knows under another name. */
const PATH_REWRITES: ReadonlyMap<string, string> = new Map();

let activeBase = withoutEndSlash(API_BASE_URL);

function withoutEndSlash(address: string): string {
  return address.trim().replace(/\/+$/, '');
}

/** Where requests go in the current environment. */
export function getApiBaseUrl(): string {
  if (getApiEnvironment() === 'synthetic') return withoutEndSlash(apiBaseForEnvironment('synthetic'));
  const address = withoutEndSlash(buildSetting('apiUrl')) || DEFAULT_API_BASE;
  const host = addressHost(address);
  return host === null || isWebAppHost(host) ? DEFAULT_API_BASE : address;
}

function isWebAppHost(host: string): boolean {
  const webHost = addressHost(SPA_WEB_ORIGIN) ?? '';
  const domain = webHost.split('.').slice(1).join('.');
  return host === webHost || (domain !== '' && host.startsWith('ceo.') && host.endsWith(`.${domain}`));
}

/** The bases to try one after another when no server is reached. App Review never falls back to the live service. */
export function getApiBaseCandidates(): readonly string[] {
  const primary = withoutEndSlash(getApiBaseUrl());
  if (addressHost(primary) === addressHost(apiBaseForEnvironment('synthetic'))) return [primary];
  const bases = [primary, ...buildSetting('furtherApiBases').split(','), DEFAULT_API_BASE].map(withoutEndSlash);
  return [...new Set(bases)].filter((base) => base !== '');
}

/** Where a request goes; its URL may be an absolute address itself. */
export function fullAddress({ baseURL, url }: Pick<ApiRequest, 'baseURL' | 'url'>): string {
  return isAbsolute(url) ? url : `${withoutEndSlash(baseURL)}/${url.replace(/^\/+/, '')}`;
}

function isAbsolute(url: string): boolean {
  return /^https?:\/\//i.test(url);
}

/** True for an address that isn't the company's server: what is sent there is none of its business. */
export function isForeignAddress(url: string): boolean {
  const hosts = getApiBaseCandidates().map(addressHost);
  return isAbsolute(url) && !hosts.includes(addressHost(url));
}

export function rewriteNodeApiPath(url: string, rewrites = PATH_REWRITES): string {
  if (url === '' || isAbsolute(url)) return url;
  const queryStart = url.indexOf('?');
  const path = queryStart < 0 ? url : url.slice(0, queryStart);
  const rewritten = rewrites.get(withoutEndSlash(path) || '/');
  return rewritten === undefined ? url : rewritten + url.slice(path.length);
}

export function setActiveApiBase(base: string): void {
  activeBase = withoutEndSlash(base) || activeBase;
}

export function getActiveApiBaseUrl(): string {
  return activeBase;
}

/** The host of the service in use, for sentences. */
export function readHostFromApiBaseUrl(): string {
  const base = getApiBaseUrl();
  return addressHost(base) ?? base;
}
