import { getBuildConfig } from '@/platform/buildConfig';
import { getDeviceInfo } from '@/platform/deviceInfo';

interface ReleaseFacts {
  readonly version?: string;
  readonly nativeBuild?: string;
  readonly iosBuild?: string;
  readonly androidBuild?: string;
  readonly platform: 'web' | 'ios' | 'android';
}

export interface AppRelease {
  readonly version: string;
  /** Empty if the build number is unknown. */
  readonly build: string;
  readonly label: string;
}

export function appReleaseParts(facts: ReleaseFacts): AppRelease {
  if (facts.platform === 'web') return { version: 'Website', build: '', label: 'HARBO website' };
  const version = known(facts.version) || 'unknown';
  const iosBuild = known(facts.iosBuild);
  const androidBuild = known(facts.androidBuild);
  const ownBuild = facts.platform === 'android' ? androidBuild : iosBuild;
  const build = known(facts.nativeBuild) || ownBuild || iosBuild || androidBuild;
  return { version, build, label: build ? `Version ${version} · Build ${build}` : `Version ${version}` };
}

export function getAppRelease(): AppRelease {
  const config = getBuildConfig();
  const device = getDeviceInfo();
  return appReleaseParts({
    version: config.version ?? device.installedVersion,
    nativeBuild: device.installedBuild,
    iosBuild: config.iosBuildNumber,
    androidBuild: config.androidVersionCode,
    platform: device.os,
  });
}

const NO_VALUES: ReadonlySet<string> = new Set(['—', 'undefined', 'null']);

function known(text: string | undefined): string {
  const trimmed = text?.trim() ?? '';
  return NO_VALUES.has(trimmed) ? '' : trimmed;
}
