const withSharing = require('expo-sharing/app.plugin.js').default;

/**
 * Lets other apps share a single PDF or picture with this app. The library's plugin supports only one URL scheme, but the
 * app has several, so they are restored afterwards.
 */
module.exports = function receiveShares(config) {
  const { scheme } = config;
  const shared = withSharing(
    { ...config, scheme: [scheme].flat()[0] },
    {
      ios: { enabled: true, activationRule: { supportsFileWithMaxCount: 1, supportsImageWithMaxCount: 1 } },
      android: { enabled: true, singleShareMimeTypes: ['application/pdf', 'image/*'] },
    },
  );
  return { ...shared, scheme };
};
