import { addressHost } from '@/core/environment/addressHost';
import { apiBaseForEnvironment, getApiEnvironment } from '@/core/environment/apiEnvironment';
import { getBuildSetting } from '@/platform/buildConfig';

import type { ApiRequest } from './apiRequest';

export { AUTH_TOKEN_KEY } from '@/core/session/secureTokenStore';

export const DEFAULT_API_BASE = getBuildSetting('defaultApiBase');
/** The company's web app. It serves only pages, so API requests never go to its host. */
export const SPA_WEB_ORIGIN = getBuildSetting('webOrigin');
/** Always the address of the live service, because the stored environment is loaded later. */
export const API_BASE_URL = getApiBaseUrl();

/** Paths that the server knows under another name. */
const PATH_REWRITES: ReadonlyMap<string, string> = new Map();

let activeBase = withoutEndSlash(API_BASE_URL);

function withoutEndSlash(address: string): string {
  return address.trim().replace(/\/+$/, '');
}

/** The base address of requests in the current environment. */
export function getApiBaseUrl(): string {
  if (getApiEnvironment() === 'synthetic') return withoutEndSlash(apiBaseForEnvironment('synthetic'));
  const address = withoutEndSlash(getBuildSetting('apiUrl')) || DEFAULT_API_BASE;
  const host = addressHost(address);
  return host === null || isWebAppHost(host) ? DEFAULT_API_BASE : address;
}

function isWebAppHost(host: string): boolean {
  const webHost = addressHost(SPA_WEB_ORIGIN) ?? '';
  const domain = webHost.split('.').slice(1).join('.');
  return host === webHost || (domain !== '' && host.startsWith('ceo.') && host.endsWith(`.${domain}`));
}

/**
 * The base addresses to try one after another if a server can't be reached. App Review never falls back to the live
 * service.
 */
export function getApiBaseCandidates(): readonly string[] {
  const primary = withoutEndSlash(getApiBaseUrl());
  if (addressHost(primary) === addressHost(apiBaseForEnvironment('synthetic'))) return [primary];
  const bases = [primary, ...getBuildSetting('furtherApiBases').split(','), DEFAULT_API_BASE].map(withoutEndSlash);
  return [...new Set(bases)].filter((base) => base !== '');
}

/** The full address of a request. Its `url` may already be one. */
export function buildRequestUrl({ baseURL, url }: Pick<ApiRequest, 'baseURL' | 'url'>): string {
  return isAbsolute(url) ? url : `${withoutEndSlash(baseURL)}/${url.replace(/^\/+/, '')}`;
}

function isAbsolute(url: string): boolean {
  return /^https?:\/\//i.test(url);
}

/** True for addresses outside the company's servers. They must not receive the session token. */
export function isExternalUrl(url: string): boolean {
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

/** The host name of the current service, to show it to users. */
export function readHostFromApiBaseUrl(): string {
  const base = getApiBaseUrl();
  return addressHost(base) ?? base;
}
