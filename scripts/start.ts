import { type ChildProcess, spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { hostname, networkInterfaces } from 'node:os';
import { createInterface } from 'node:readline';

import { SIGN_IN_PASSWORD } from '../review-service/records/accounts';
import { type ReviewService, startReviewService } from '../review-service/startReviewService';

/** If another program uses one of these ports, the next free one is taken. */
const API_PORT = 4010;
const WEB_PORT = 8081;

/** Normal messages of the bundler and the browser, which aren't shown. */
const SMALL_TALK = [
  /^(Starting |React Compiler enabled|Waiting on |Logs for your project|\s*$)/,
  /Bundled \d+ms|Download the React DevTools|Running application|"rootTag"/,
  /^(Development-level warnings|Performance optimizations)/,
];

/**
 * `npm start` starts the review service and the app. `npm start -- --phone` also lets phones in the same network
 * connect.
 */
async function main(): Promise<void> {
  const forPhone = process.argv.includes('--phone');
  const host = forPhone ? networkAddress() : 'localhost';
  const service = await onFreePort(API_PORT, (port) => startReviewService(port, forPhone ? '0.0.0.0' : undefined));
  // A later API port means that another `npm start` is running. Its bundler may not have taken its port yet, so this
  // one looks further up.
  const webPort = await onFreePort(WEB_PORT + service.port - API_PORT, probePort);
  const address = `http://${forPhone ? host : 'app.localhost'}:${webPort}`;

  console.log('Preparing the app. The first time takes about a minute.');
  const bundler = startBundler(webPort, {
    DEFAULT_API_BASE: `http://${host}:${service.port}/api`,
    // The live service has another host name, which is how the two are told apart.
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
    // Settings in .env files could connect the app to the company's real server.
    env: { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', EXPO_NO_DOTENV: '1', ...settings },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  createInterface({ input: bundler.stdout }).on('line', (line) => {
    if (!SMALL_TALK.some((pattern) => pattern.test(line))) console.log(line);
  });
  return bundler;
}

/** Loads the page and its script once, so that the user doesn't have to wait in front of a blank window. */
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

${forPhone ? 'Phones in the same network can open this address too.' : 'To open it on a phone: npm start -- --phone'}
Press Ctrl+C to stop. All records are invented, and your changes are lost at the next start.
`);
}

function networkAddress(): string {
  const addresses = Object.values(networkInterfaces()).flatMap((list) => list ?? []);
  const found = addresses.find(({ family, internal }) => family === 'IPv4' && !internal);
  if (!found) throw new Error("Phones can't connect, because this computer isn't in a network.");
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
