const { getDefaultConfig } = require('expo/metro-config');

const { lightenFirstPage } = require('./scripts/lightFirstPage');
const { copyReaderFiles } = require('./scripts/readerFiles');

copyReaderFiles(__dirname);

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
