const { existsSync, readdirSync, rmSync, statSync } = require('node:fs');
const { tmpdir } = require('node:os');
const { join, resolve } = require('node:path');
const { install, timers } = require('@sinonjs/fake-timers');
const { build } = require('esbuild');

const [logic] = require('../../jest.config.js').projects;

const root = resolve(__dirname, '../..');
const platform = readdirSync(`${root}/test/platform`).map((file) => file.replace(/\.tsx?$/, ''));
const ENDS = ['', '.ts', '.tsx', '.js', '.json'];
const fileAt = (place) =>
  ENDS.map((end) => `${root}/${place}${end}`).find((file) => existsSync(file) && statSync(file).isFile());

/** What unit tests put in the place of a device, and whoever hears what was known of each answer. */
const standIns = {
  name: 'stand-ins',
  setup({ onResolve, onLoad }) {
    onResolve({ filter: /^@\// }, ({ path }) => {
      const place = path.slice(2);
      const isStandIn = platform.some((name) => place === `platform/${name}`);
      return { path: fileAt(`${isStandIn ? 'test' : 'src'}/${place}`) };
    });
    onResolve({ filter: /^\.\/signsOfAnswer$/ }, () => ({ path: fileAt('test/talks/signsHeard') }));
    onResolve({ filter: /^axios$/ }, () => ({ path: require.resolve('axios/dist/node/axios.cjs') }));
    // The form for shared files would open a module with it.
    onResolve({ filter: /^@react-navigation\/native$/ }, ({ path }) => ({ path, namespace: 'none' }));
    onLoad({ filter: /.*/, namespace: 'none' }, () => ({
      contents: 'exports.createNavigationContainerRef = () => ({ isReady: () => false });',
    }));
  },
};

const KEPT = ['nextTick', 'setImmediate', 'clearImmediate', 'queueMicrotask', 'hrtime'];

/** Time passes as in unit tests: as fast as the work allows. */
function fakeTime() {
  const clock = install({
    now: logic.fakeTimers.now,
    toFake: Object.keys(timers).filter((name) => !KEPT.includes(name)),
  });
  globalThis.jest = { advanceTimersByTimeAsync: (ms) => clock.tickAsync(ms) };
}

/** Built as one file, the app can be talked to within two seconds. */
async function main(talks) {
  const app = join(tmpdir(), `talks-${process.pid}.js`);
  await build({
    ...{ entryPoints: [`${__dirname}/playTalks.ts`], outfile: app, bundle: true, platform: 'node', logLevel: 'error' },
    ...{ jsx: 'automatic', loader: { '.png': 'text' }, define: { __DEV__: 'false' }, plugins: [standIns] },
  });
  fakeTime();
  try {
    await require(app).playTalks(talks);
  } finally {
    rmSync(app);
  }
}

main(resolve(process.argv[2])).then(() => process.exit());
