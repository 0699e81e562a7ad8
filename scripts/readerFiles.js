// @ts-check
const { copyFileSync, existsSync, mkdirSync } = require('node:fs');
const { dirname, join } = require('node:path');

/** Libraries with which browsers read text in pictures and PDFs. They only load when the user opens the first document. */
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
 * Copies these libraries to `public/`, so that the web build and `npm start` include them. Their path contains the
 * version, because browsers cache a file by its address.
 *
 * @param {string} project
 */
function copyReaderFiles(project) {
  for (const [name, files] of Object.entries(PARTS)) {
    const source = join(project, 'node_modules', name);
    const { version } = require(join(source, 'package.json'));
    for (const file of files) {
      // Some servers send .mjs files with the wrong type.
      const target = join(project, 'public/readers', `${name}-${version}`, file.replace(/\.mjs$/, '.js'));
      if (existsSync(target)) continue;
      mkdirSync(dirname(target), { recursive: true });
      copyFileSync(join(source, file), target);
    }
  }
}

module.exports = { copyReaderFiles };
