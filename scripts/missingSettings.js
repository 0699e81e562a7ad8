// @ts-check

/** Expo's build commands. Xcode and Gradle run the last one. */
const BUILDS = ['export', 'prebuild', 'export:embed'];

/**
 * Explains what will not work in the app because of missing settings. The build itself succeeds without them.
 *
 * @param {string | undefined} platform Undefined if the build is for several platforms.
 * @param {Readonly<Record<string, string | undefined>>} env
 * @returns {string[]}
 */
function missingSettings(platform, env) {
  const missing = [];
  if (!env.DEFAULT_API_BASE && !env.API_URL) {
    missing.push("DEFAULT_API_BASE is not set: the app looks for the company's server on the device that it runs on.");
  }
  if (!env.WEB_ORIGIN) {
    missing.push('WEB_ORIGIN is not set: links to records lead to http://app.localhost:8081.');
  }
  if (platform === 'web') return missing;
  if (!env.PUSH_PROJECT_ID && !env.GOOGLE_SERVICES_FILE) {
    missing.push('PUSH_PROJECT_ID is not set: no phone gets push notifications.');
  }
  if (platform === 'ios') return missing;
  if (env.PUSH_PROJECT_ID && !env.GOOGLE_SERVICES_FILE) {
    missing.push('PUSH_PROJECT_ID is set and GOOGLE_SERVICES_FILE is not: Android phones get no push notifications.');
  }
  if (env.GOOGLE_SERVICES_FILE && !env.PUSH_PROJECT_ID) {
    missing.push('GOOGLE_SERVICES_FILE is set and PUSH_PROJECT_ID is not: no phone gets push notifications.');
  }
  return missing;
}

let isTold = false;

/** Prints the warnings when the build ends. By then, the settings in .env files are loaded too. */
function tellMissingSettings() {
  const [, , command = '', ...words] = process.argv;
  if (isTold || !BUILDS.includes(command)) return;
  isTold = true;
  const flag = words.findIndex((word) => word === '-p' || word === '--platform');
  const platform = flag < 0 ? undefined : words[flag + 1];
  process.once('exit', (code) => {
    if (code !== 0) return;
    for (const line of missingSettings(platform, process.env)) console.warn(`\n! ${line}`);
  });
}

module.exports = { missingSettings, tellMissingSettings };
