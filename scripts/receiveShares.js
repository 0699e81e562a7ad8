const withSharing = require('expo-sharing/app.plugin.js').default;

/**
 * Other apps may share one PDF or one picture into this one. The library's plugin takes a single scheme for its link,
 * and the app has several.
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
