import Constants from 'expo-constants';

/** Values that were fixed when the app was built. `settings` has those of this deployment, see `app.config.js`. */
export interface BuildConfig {
  readonly name?: string;
  readonly version?: string;
  readonly iosBundleId?: string;
  readonly iosBuildNumber?: string;
  readonly androidPackage?: string;
  readonly androidVersionCode?: string;
  readonly settings: Readonly<Record<string, unknown>>;
}

export function getBuildConfig(): BuildConfig {
  const config = Constants.expoConfig;
  return {
    name: config?.name,
    version: config?.version,
    iosBundleId: config?.ios?.bundleIdentifier,
    iosBuildNumber: config?.ios?.buildNumber,
    androidPackage: config?.android?.package,
    androidVersionCode: config?.android?.versionCode?.toString(),
    settings: config?.extra ?? {},
  };
}

/** A deployment setting as trimmed text. Empty if it is missing or isn't text. */
export function getBuildSetting(name: string): string {
  const value = getBuildConfig().settings[name];
  return typeof value === 'string' ? value.trim() : '';
}
