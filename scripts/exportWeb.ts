import { spawn } from 'node:child_process';

/** Test builds must not use the settings in .env files. */
const QUIET = { EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', EXPO_NO_DOTENV: '1', CI: '1' };

/** Builds the web app into a folder. The bundler's output is only shown if the build fails. */
export async function exportWeb(folder: string, environment: Readonly<Record<string, string>> = {}): Promise<void> {
  const expo = [require.resolve('expo/bin/cli'), 'export', '--platform', 'web', '--output-dir', folder];
  const bundler = spawn(process.execPath, expo, { env: { ...process.env, ...QUIET, ...environment } });
  let output = '';
  bundler.stdout.on('data', (text) => {
    output += text;
  });
  bundler.stderr.on('data', (text) => {
    output += text;
  });
  const code = await new Promise((resolve) => bundler.on('close', resolve));
  if (code !== 0) throw new Error(`The web build failed.\n${output}`);
}
