import { type ChildProcess, spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { hostname, networkInterfaces } from 'node:os';
import { createInterface } from 'node:readline';

import { SIGN_IN_PASSWORD } from '../review-service/records/accounts';
import { type ReviewService, startReviewService } from '../review-service/startReviewService';

const API_PORT = 4010;
const WEB_PORT = 8081;

/** What the bundler and the browser say when all is well. */
const SMALL_TALK = [
  /^(Starting |React Compiler enabled|Waiting on |Logs for your project|\s*$)/,
  /Bundled \d+ms|Download the React DevTools|Running application|"rootTag"/,
  /^(Development-level warnings|Performance optimizations)/,
];

/** `npm start`: the review service and the app. `npm start -- --phone` opens both to phones in the same network. */
async function main(): Promise<void> {
  const forPhone = process.argv.includes('--phone');
  const address = forPhone ? networkAddress() : 'localhost';
  await expectFreePort(WEB_PORT);
  const service = await startReviewService(API_PORT, forPhone ? '0.0.0.0' : undefined);

  console.log('Preparing the app. The first time takes about a minute.');
  const bundler = startBundler(
    forPhone
      ? {
          DEFAULT_API_BASE: `http://${address}:${API_PORT}/api`,
          // The app tells the two services apart by their host names.
          REVIEW_API_BASE: `http://${hostname().replace(/\.local$/, '')}.local:${API_PORT}/api`,
        }
      : {},
  );
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => bundler.kill());
  bundler.once('exit', (code) => process.exit(code ?? 0));

  await prepareFirstPage();
  printWelcome(service, `http://${forPhone ? address : 'app.localhost'}:${WEB_PORT}`, forPhone);
}

function startBundler(settings: Readonly<Record<string, string>>): ChildProcess {
  const bundler = spawn(process.execPath, [require.resolve('expo/bin/cli'), 'start', '--port', String(WEB_PORT)], {
    // The settings of a deployment would lead away from the review service.
    env: { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', EXPO_NO_DOTENV: '1', ...settings },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  createInterface({ input: bundler.stdout }).on('line', (line) => {
    if (!SMALL_TALK.some((pattern) => pattern.test(line))) console.log(line);
  });
  return bundler;
}

/** Asks for the page and its script as a browser does, so that nobody waits in front of a white window. */
async function prepareFirstPage(): Promise<void> {
  const origin = `http://localhost:${WEB_PORT}`;
  const page = await untilAnswered(origin);
  const script = /<script src="([^"]+)"/.exec(page)?.[1];
  if (script) await (await fetch(origin + script)).text();
}

async function untilAnswered(address: string): Promise<string> {
  for (;;) {
    try {
      return await (await fetch(address)).text();
    } catch {
      await new Promise((resolve) => setTimeout(resolve, 200));
    }
  }
}

function printWelcome({ live }: ReviewService, address: string, forPhone: boolean): void {
  const signIns = live.records.accounts.map(({ role_names, email, phone_number }) =>
    ['  ', (role_names.join(' and ') || 'no role').padEnd(28), email.padEnd(28), phone_number].join(''),
  );
  console.log(`
Open ${address}

Sign in with an e-mail address or a phone number. The password is ${SIGN_IN_PASSWORD} for everybody.
${signIns.join('\n')}

${forPhone ? 'Phones in the same network open the same address.' : 'To open it on a phone: npm start -- --phone'}
Ctrl+C ends it. All records are invented and come back fresh at the next start.
`);
}

function networkAddress(): string {
  const addresses = Object.values(networkInterfaces()).flatMap((list) => list ?? []);
  const found = addresses.find(({ family, internal }) => family === 'IPv4' && !internal);
  if (!found) throw new Error('This computer is in no network that a phone could share.');
  return found.address;
}

async function expectFreePort(port: number): Promise<void> {
  const probe = createServer();
  await new Promise<void>((resolve, reject) => {
    probe.once('error', reject);
    probe.listen(port, () => probe.close(() => resolve()));
  });
}

main().catch((error: unknown) => {
  const isTaken = error instanceof Error && 'code' in error && error.code === 'EADDRINUSE' && 'port' in error;
  console.error(isTaken ? `Port ${error.port} is taken by another program: end it, then start again.` : error);
  process.exitCode = 1;
});
