import { readdirSync } from 'node:fs';
import { join, parse } from 'node:path';
import { type BuildOptions, build } from 'esbuild';

const ROOT = join(__dirname, '..');
const APP = ['index.ts'];
const TEST_ADAPTERS = readdirSync(join(ROOT, 'test/platform'));

/**
 * The compiler checks only the files for phones. Browsers, tests and benches replace some of them. Bundling the app as
 * each of them sees it fails if a replacement lacks an export that the app uses.
 */
const VIEWS: Readonly<Record<string, BuildOptions>> = {
  browsers: { entryPoints: APP, resolveExtensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.js'] },
  tests: {
    entryPoints: APP,
    alias: Object.fromEntries(
      TEST_ADAPTERS.map((file) => [`@/platform/${parse(file).name}`, join(ROOT, 'test/platform', file)]),
    ),
  },
  benches: { entryPoints: ['bench/*.bench.ts'], tsconfig: 'bench/tsconfig.json' },
};

async function main(): Promise<void> {
  const loader = { '.css': 'empty', '.png': 'empty', '.ttf': 'empty' } as const;
  const shared = { absWorkingDir: ROOT, bundle: true, write: false, outdir: 'dist', packages: 'external' } as const;
  for (const [name, options] of Object.entries(VIEWS)) {
    // The bundler prints what is missing, and where.
    await build({ ...shared, loader, logLimit: 0, ...options }).catch(() => {
      console.error(`The app can't be bundled for ${name}: see the errors above.\n`);
      process.exitCode = 1;
    });
  }
}

void main();
