/*
 * Finds a Chromium-family browser for the tests and returns the path of its program. The variable
 * CHROMIUM comes first, then a search of PATH and of fixed install paths, and last an installation
 * with apt-get. Each step runs only if the one before found nothing, except that a wrong CHROMIUM
 * ends the search with an error.
 */
import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const COMMANDS = [
  'chromium',
  'chromium-browser',
  'google-chrome-stable',
  'google-chrome',
  'microsoft-edge-stable',
  'microsoft-edge',
];
const PROGRAMS = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
];

/**
 * The browser for the tests: the one in the variable CHROMIUM, or an installed one. On Debian, Chromium is installed if
 * there is none.
 */
export function findBrowser(): string {
  const named = process.env.CHROMIUM;
  if (named) {
    if (existsSync(named)) return named;
    throw new Error(`CHROMIUM names ${named}, which doesn't exist.`);
  }
  const installed = findInstalled();
  if (installed) return installed;

  // Windows has no getuid, so the optional call gives undefined there, which also counts as not
  // being root.
  if (process.getuid?.() !== 0 || !existsSync('/etc/debian_version')) {
    throw new Error(
      'The browser tests need Chromium, Chrome or Edge: install one, or name its program in the variable CHROMIUM.',
    );
  }
  console.log('No browser found. Installing Chromium.');
  aptGet('update');
  aptGet('install', '-y', 'chromium');
  return '/usr/bin/chromium';
}

function findInstalled(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  // The order of COMMANDS outranks the order of PATH: with the folders /a and /b, /b/chromium is
  // found before /a/google-chrome.
  return [...COMMANDS.flatMap((command) => folders.map((folder) => join(folder, command))), ...PROGRAMS].find(
    existsSync,
  );
}

function aptGet(...words: string[]): void {
  // Throws if apt-get fails, so findBrowser then never returns the path of a browser that wasn't
  // installed.
  execFileSync('apt-get', ['-qq', ...words], {
    env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    stdio: ['ignore', 'ignore', 'inherit'],
  });
}
