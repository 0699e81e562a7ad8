// @ts-check
const { copyFileSync, existsSync, mkdirSync } = require('node:fs');
const { dirname, join } = require('node:path');

/** Browsers read pictures and PDFs with these. The app serves them itself, and none loads before the first paper. */
const PARTS = {
  'tesseract.js': ['dist/worker.min.js'],
  'tesseract.js-core': [
    'tesseract-core-lstm.wasm.js',
    'tesseract-core-simd-lstm.wasm.js',
    'tesseract-core-relaxedsimd-lstm.wasm.js',
  ],
  '@tesseract.js-data/eng': ['4.0.0_best_int/eng.traineddata.gz'],
  'pdfjs-dist': ['legacy/build/pdf.worker.min.mjs'],
};

/**
 * Puts them where the web build and `npm start` take plain files from. The version stands in their address, since
 * browsers keep a file under its name.
 *
 * @param {string} project
 */
function copyReaderFiles(project) {
  for (const [name, files] of Object.entries(PARTS)) {
    const source = join(project, 'node_modules', name);
    const { version } = require(join(source, 'package.json'));
    for (const file of files) {
      // Not every server knows what a file ending in .mjs is.
      const target = join(project, 'public/readers', `${name}-${version}`, file.replace(/\.mjs$/, '.js'));
      if (existsSync(target)) continue;
      mkdirSync(dirname(target), { recursive: true });
      copyFileSync(join(source, file), target);
    }
  }
}

module.exports = { copyReaderFiles };
