const [logic] = require('../../jest.config.js').projects;

/** Not a test: `npm run talks` plays what it is given. */
module.exports = { ...logic, rootDir: `${__dirname}/../..`, testMatch: ['<rootDir>/test/talks/playTalks.ts'] };
