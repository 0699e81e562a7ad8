/**
 * One runner, three projects:
 * - logic: `*.test.ts`, plain Node, compiled by SWC; imports no React Native.
 * - ui: `*.test.tsx`, React Native through jest-expo.
 * - web: `*.test.web.tsx`, the .web.tsx files in jsdom through react-native-web.
 */
const { readdirSync } = require('node:fs');

const native = require('jest-expo/jest-preset');
const web = require('jest-expo/web/jest-preset');

// Packages of ES modules that jest-expo doesn't know: Jest has to compile them.
const esModules = 'pdfjs-dist|@shopify/flash-list';
const compileToo = (preset) => preset.transformIgnorePatterns.map((p) => p.replace('(?!(', `(?!(${esModules}|`));

// An adapter that has a stand-in under test/platform is replaced by it, so that no test needs a device.
const standIns = readdirSync(`${__dirname}/test/platform`).map((file) => file.replace(/\.tsx?$/, ''));
const moduleNameMapper = {
  [`^@/platform/(${standIns.join('|')})$`]: '<rootDir>/test/platform/$1',
  '^@/(.*)$': '<rootDir>/src/$1',
  // The React Native and browser builds of axios have no working transport under Jest: take the one for Node.
  '^axios$': 'axios/dist/node/axios.cjs',
};
const modulePathIgnorePatterns = ['<rootDir>/(dist|android|ios)'];

// In these projects, Node.js has only the built-ins that phones have.
const phoneBuiltIns = ['<rootDir>/test/removeBuiltIns.ts', '<rootDir>/src/platform/missingBuiltIns.ts'];

/** The review service's books run up to today: what a test finds of this month in them holds on one day only. */
const logicTestsStart = Date.parse('2026-12-30T12:00:00+03:00');

module.exports = {
  // A first run compiles lazily imported modules inside the test.
  testTimeout: 600_000,
  projects: [
    {
      displayName: 'logic',
      fakeTimers: { now: logicTestsStart },
      setupFiles: [...phoneBuiltIns, '<rootDir>/test/setupLogic.ts'],
      moduleNameMapper: { ...moduleNameMapper, '\\.png$': '<rootDir>/test/bundledPicture.js' },
      modulePathIgnorePatterns,
      testEnvironment: 'node',
      testMatch: ['<rootDir>/{src,review-service,scripts}/**/*.test.ts'],
      transform: {
        '\\.[jt]sx?$': ['@swc/jest', { jsc: { target: 'es2022', transform: { react: { runtime: 'automatic' } } } }],
      },
      transformIgnorePatterns: [`/node_modules/(?!(${esModules})/)`],
    },
    {
      displayName: 'ui',
      preset: 'jest-expo',
      setupFiles: phoneBuiltIns,
      moduleNameMapper,
      modulePathIgnorePatterns,
      setupFilesAfterEnv: ['<rootDir>/test/setupUi.ts'],
      testMatch: ['<rootDir>/{src,modules}/**/*.test.tsx'],
      transformIgnorePatterns: compileToo(native),
    },
    {
      displayName: 'web',
      preset: 'jest-expo/web',
      moduleNameMapper: { ...moduleNameMapper, '\\.css$': '<rootDir>/test/emptyCss.js' },
      modulePathIgnorePatterns,
      setupFilesAfterEnv: ['<rootDir>/test/setupWeb.ts'],
      testMatch: ['<rootDir>/{src,modules}/**/*.test.web.tsx'],
      transformIgnorePatterns: compileToo(web),
    },
  ],
};
