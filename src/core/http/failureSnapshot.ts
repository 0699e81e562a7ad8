/*
 * Holds a single failure in module memory, so each new record replaces the one before, and a
 * restart of the app empties it. The support text is put together from that variable, the build
 * settings and the device facts at the moment it is asked for.
 */
import { getBuildConfig } from '@/platform/buildConfig';
import { getDeviceInfo } from '@/platform/deviceInfo';

import { getActiveApiBaseUrl } from './apiBase';

/** The last failure that the user was told about, for the debug info that users send to support. */
export interface ApiFailureSnapshot {
  readonly at: number;
  readonly userMessage: string;
  readonly technical: string;
  readonly method?: string;
  readonly url?: string;
}

let lastFailure: ApiFailureSnapshot | null = null;

export function recordApiFailureSnapshot(userMessage: string, technical: string, method?: string, url?: string): void {
  // The cuts bound the size of the copied text: a technical text of 10,000 characters keeps its
  // first 8,000. The method is stored whole.
  lastFailure = {
    at: Date.now(),
    userMessage: userMessage.slice(0, 800),
    technical: technical.slice(0, 8000),
    method,
    url: url?.slice(0, 2000),
  };
}

export function getLastApiFailureSnapshot(): ApiFailureSnapshot | null {
  return lastFailure;
}

export function buildCopyDebugInfoText(): string {
  const build = getBuildConfig();
  const device = getDeviceInfo();
  // Anything but iOS gets the Android code. It counts only if the device names no installed build.
  const configuredBuild = device.os === 'ios' ? build.iosBuildNumber : build.androidVersionCode;
  const lines = [
    'HARBO mobile — debug info',
    `Timestamp (UTC): ${new Date().toISOString()}`,
    `App version: ${build.version || device.installedVersion || '—'}`,
    `Build number: ${device.installedBuild || configuredBuild || '—'}`,
    `API base (last successful request): ${getActiveApiBaseUrl()}`,
    `Device / platform: ${`${device.os} ${device.osVersion}`.trim()}`,
    `Last API error (user-facing): ${lastFailure?.userMessage || '(none)'}`,
    'Last API error (technical):',
    lastFailure?.technical || '(none)',
  ];
  // Without a value these two lines are left out, while the ones above show a placeholder.
  if (lastFailure?.method) lines.push(`Last HTTP method: ${lastFailure.method}`);
  if (lastFailure?.url) lines.push(`Last request URL: ${lastFailure.url}`);
  return lines.join('\n');
}
