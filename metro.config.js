const { getDefaultConfig } = require('expo/metro-config');

const { lightenFirstPage } = require('./scripts/lightFirstPage');
const { copyReaderFiles } = require('./scripts/readerFiles');

copyReaderFiles(__dirname);

// The bundler shows its progress with this function, which Node.js 20 lacks.
Promise.withResolvers ??= () => {
  const parts = {};
  parts.promise = new Promise((resolve, reject) => Object.assign(parts, { resolve, reject }));
  return parts;
};

// A web build reads what a module exports once, when the module that uses it starts. Otherwise each export is a function
// of its own: browsers compile thousands of them before the first page. So no module changes what it has exported, and
// none import each other in a circle. The toolkit's own code for phones does both.
if (process.argv.includes('web')) process.env.EXPO_UNSTABLE_LIVE_BINDINGS ??= 'false';

const config = getDefaultConfig(__dirname);

// The settings are compiled into the app; without this, a bundle keeps those of an earlier build.
config.cacheVersion = JSON.stringify(require('./app.config'));

// The browser tests' own pages take the place of the app, see test/pages/index.tsx.
if (process.env.TEST_PAGES) {
  config.resolver.resolveRequest = (context, name, platform) =>
    name === '@/root/App'
      ? { type: 'sourceFile', filePath: `${__dirname}/test/pages/index.tsx` }
      : context.resolveRequest(context, name, platform);
}

const { customSerializer } = config.serializer;
config.serializer.customSerializer = async (...bundle) => {
  const output = await customSerializer(...bundle);
  if (output.artifacts) lightenFirstPage(output.artifacts);
  return output;
};

module.exports = config;
