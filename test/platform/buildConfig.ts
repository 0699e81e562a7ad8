import type { BuildConfig } from '../../src/platform/buildConfig';

let config: BuildConfig = { settings: {} };

export function setBuildConfig(next: Partial<BuildConfig>): void {
  config = { settings: {}, ...next };
}

export function getBuildConfig(): BuildConfig {
  return config;
}

export function getBuildSetting(name: string): string {
  const value = config.settings[name];
  return typeof value === 'string' ? value.trim() : '';
}
