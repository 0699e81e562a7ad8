import { type ChildProcess, spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { hostname, networkInterfaces } from 'node:os';
import { createInterface } from 'node:readline';

import { SIGN_IN_PASSWORD } from '../review-service/records/accounts';
import { type ReviewService, startReviewService } from '../review-service/startReviewService';

/** Where others are at home on these, the next free ones serve as well. */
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
  const host = forPhone ? networkAddress() : 'localhost';
  const service = await onFreePort(API_PORT, (port) => startReviewService(port, forPhone ? '0.0.0.0' : undefined));
  // Far enough from that of another start, whose bundler may not have taken its port yet.
  const webPort = await onFreePort(WEB_PORT + service.port - API_PORT, probePort);
  const address = `http://${forPhone ? host : 'app.localhost'}:${webPort}`;

  console.log('Preparing the app. The first time takes about a minute.');
  const bundler = startBundler(webPort, {
    DEFAULT_API_BASE: `http://${host}:${service.port}/api`,
    // The app tells the two services apart by their host names.
    REVIEW_API_BASE: `http://${forPhone ? `${hostname().replace(/\.local$/, '')}.local` : '127.0.0.1'}:${service.port}/api`,
    WEB_ORIGIN: address,
  });
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => bundler.kill());
  bundler.once('exit', (code) => process.exit(code ?? 0));

  await prepareFirstPage(`http://localhost:${webPort}`);
  printWelcome(service, address, forPhone);
}

function startBundler(port: number, settings: Readonly<Record<string, string>>): ChildProcess {
  const bundler = spawn(process.execPath, [require.resolve('expo/bin/cli'), 'start', '--port', String(port)], {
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
async function prepareFirstPage(origin: string): Promise<void> {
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

async function onFreePort<T>(first: number, open: (port: number) => Promise<T>): Promise<T> {
  for (let port = first; ; port += 1) {
    try {
      return await open(port);
    } catch (error) {
      if (!(error instanceof Error && 'code' in error && error.code === 'EADDRINUSE')) throw error;
    }
  }
}

async function probePort(port: number): Promise<number> {
  const probe = createServer();
  await new Promise<void>((resolve, reject) => {
    probe.once('error', reject);
    probe.listen(port, () => probe.close(() => resolve()));
  });
  return port;
}

main().catch((error: unknown) => {
  console.error(error);
  process.exitCode = 1;
});
