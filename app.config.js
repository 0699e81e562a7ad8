// @ts-check
const { existsSync } = require('node:fs');

const { tellMissingSettings } = require('./scripts/missingSettings');

/**
 * Everything that differs between two builds or deployments comes in through these environment
 * variables and reaches the app as `extra`; README.md explains them.
 */
const env = process.env;
const ownSettings = `${__dirname}/.env.local`;
// Some of Expo's commands read this file, but only after these lines.
if (!env.EXPO_NO_DOTENV && existsSync(ownSettings)) process.loadEnvFile(ownSettings);
tellMissingSettings();

const extra = {
  // Edition and seat
  appVariant: env.APP_VARIANT ?? 'qim',
  appBuildVariant: env.APP_BUILD_VARIANT ?? 'ceo',
  childProfile: env.CHILD_PROFILE_ID ? { id: env.CHILD_PROFILE_ID, name: env.CHILD_PROFILE_NAME ?? '' } : undefined,
  operationsUrl: env.OPERATIONS_URL ?? '',
  operationsDomain: env.OPERATIONS_DOMAIN ?? '',
  // Services
  defaultApiBase: env.DEFAULT_API_BASE ?? 'http://localhost:4010/api',
  apiUrl: env.API_URL ?? '',
  furtherApiBases: env.FURTHER_API_BASES ?? '',
  reviewApiBase: env.REVIEW_API_BASE ?? 'http://127.0.0.1:4010/api',
  forceAppReview: env.FORCE_APP_REVIEW ?? '',
  webOrigin: env.WEB_ORIGIN ?? 'http://app.localhost:8081',
  whatsAppChatUrl: env.WHATSAPP_CHAT_URL ?? 'https://wa.me',
  // One map for all places; some deployments know it by its earlier name.
  mapsUrl: env.MAPS_URL ?? env.MAP_PLACE_URL ?? 'https://maps.google.com/maps',
  mapTilesUrl: env.MAP_TILES_URL ?? 'https://tile.openstreetmap.org/{z}/{x}/{y}.png',
  mapCredits: env.MAP_CREDITS ?? '© OpenStreetMap contributors',
  // Device
  appIsolationBundle: env.APP_ISOLATION_BUNDLE ?? '',
  allowInsecureToken: env.ALLOW_INSECURE_TOKEN ?? '',
  pushProjectId: env.PUSH_PROJECT_ID ?? '',
  // People and texts
  privacyPolicyUrl: env.PRIVACY_POLICY_URL ?? '',
  companyMailbox: env.COMPANY_MAILBOX ?? 'support@harbo.example',
  trackingMailRecipients: env.TRACKING_MAIL_RECIPIENTS ?? 'tracking@harbo.example',
  fleetKmMailbox: env.FLEET_KM_MAILBOX ?? 'fleet@harbo.example',
  activityDigestRecipientEmail: env.ACTIVITY_DIGEST_RECIPIENT_EMAIL ?? 'office@harbo.example',
  companyMailName: env.COMPANY_MAIL_NAME ?? 'HARBO QIM',
  companySlogan: env.COMPANY_SLOGAN ?? 'Transport and logistics',
  truckOwnerReportTagline: env.TRUCK_OWNER_REPORT_TAGLINE ?? 'Transport and logistics',
  truckOwnerOfficeLines: env.TRUCK_OWNER_OFFICE_LINES ?? 'Dar es Salaam, Tanzania | support@harbo.example',
  loaderCreditLine: env.LOADER_CREDIT_LINE ?? 'HARBO LOGISTICS · BACK OFFICE',
  autofocusIdentifiers: env.AUTOFOCUS_IDENTIFIERS ?? '',
  // Payments
  selcomDisbursementAccountNumber: env.SELCOM_DISBURSEMENT_ACCOUNT_NUMBER ?? '',
  operatingBankAccountNumber: env.OPERATING_BANK_ACCOUNT_NUMBER ?? '',
  selcomExpectedOutboundIp: env.SELCOM_EXPECTED_OUTBOUND_IP ?? '',
  selcomAccountNote: env.SELCOM_ACCOUNT_NOTE ?? '',
  selcomStatementFrom: env.SELCOM_STATEMENT_FROM ?? '',
  selcomStatementTo: env.SELCOM_STATEMENT_TO ?? '',
  // Comma-separated; what people type with one of them and more digits isn't printed on a request's summary
  accountNumberPrefixes: env.ACCOUNT_NUMBER_PREFIXES ?? '',
  recordedSalaryBatch: env.RECORDED_SALARY_BATCH ?? '',
  recordedSalaryTransfer: env.RECORDED_SALARY_TRANSFER ?? '',
  // HR opens on this payroll month, whose second installment is due on that day
  hrDefaultPayrollMonthStart: env.HR_DEFAULT_PAYROLL_MONTH_START ?? '',
  hrDefaultSecondInstallmentOn: env.HR_DEFAULT_SECOND_INSTALLMENT_ON ?? '',
  // The employee whom payroll is tried with; left out of what is paid
  qaPayrollEmployeeCode: env.QA_PAYROLL_EMPLOYEE_CODE ?? '',
  // Asked before a workbook replaces a payroll month
  replacementWorkbookQuestion: env.REPLACEMENT_WORKBOOK_QUESTION ?? '',
  loanStatementDefaultFrom: env.LOAN_STATEMENT_DEFAULT_FROM ?? '',
  // Left out of the alerts for speed and driving by night
  unwatchedTruck: env.UNWATCHED_TRUCK ?? '',
  // Services that know where trucks are
  navirecDomain: env.NAVIREC_DOMAIN ?? 'navirec.example',
  navirecApiAddress: env.NAVIREC_API_ADDRESS ?? 'https://api.navirec.example/',
  navirecLoginPageAddress: env.NAVIREC_LOGIN_PAGE_ADDRESS ?? 'https://app.navirec.example/login/',
  removedProviderAddressMarkers: env.REMOVED_PROVIDER_ADDRESS_MARKERS ?? 'wialon.example,tramigo.example',
  trackingMigrationCommand:
    env.TRACKING_MIGRATION_COMMAND ??
    'php artisan migrate --path=database/migrations/create_tracking_provider_profiles_table.php',
  serverPackageFileName: env.SERVER_PACKAGE_FILE_NAME ?? 'harbo-api.zip',
  // Papers of trucks
  tiramisPortal: env.TIRAMIS_PORTAL ?? 'https://tiramis.tira.go.tz',
  // Test records on the company's server, as comma-separated lists
  qaRecordExemptions: env.QA_RECORD_EXEMPTIONS ?? '',
  qaRecordExtraMarkers: env.QA_RECORD_EXTRA_MARKERS ?? '',
  disposableQaBalanceTransferIds: env.DISPOSABLE_QA_BALANCE_TRANSFER_IDS ?? '',
  disposableQaSupplierIds: env.DISPOSABLE_QA_SUPPLIER_IDS ?? '',
};

/** Whichever part of the app asks first, the phone shows these words. */
const microphonePermission = 'Speak with the assistant, or record a short clip of a breakdown.';

/** Android refuses http addresses by default, but a server in the office's own network may have one. */
const servers = [env.DEFAULT_API_BASE, env.API_URL, env.FURTHER_API_BASES, env.REVIEW_API_BASE];
const usesCleartextTraffic = servers.some((addresses) => addresses?.includes('http:'));

/** @type {import('expo/config').ExpoConfig} */
const config = {
  name: env.APP_NAME ?? 'QIM HARBO',
  slug: 'back-office',
  scheme: ['zirodudivezovu', 'com.tuvidalu.zirodudivezovumobile', 'zivoviviruradov'],
  version: '1.0.0',
  orientation: 'default',
  userInterfaceStyle: 'automatic',
  icon: './assets/icon.png',
  ios: {
    supportsTablet: true,
    bundleIdentifier: env.IOS_BUNDLE_ID ?? 'com.tuvidalu.zirodudivezovumobile',
    buildNumber: env.BUILD_NUMBER ?? '1',
    // Without this text, the app closes when users share a picture and choose "Save Image".
    infoPlist: { NSPhotoLibraryAddUsageDescription: 'Save vouchers and reports as pictures.' },
  },
  android: {
    package: env.ANDROID_PACKAGE ?? 'com.tuvidalu.zirodudivezovumobile',
    versionCode: Number(env.BUILD_NUMBER ?? 1),
    googleServicesFile: env.GOOGLE_SERVICES_FILE,
    // Expo's template asks for it, but only React Native's performance monitor draws over other apps.
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW'],
    // Without a key of its own, the map has no tiles; without any text in its place, it would not open at all.
    config: { googleMaps: { apiKey: env.GOOGLE_MAPS_API_KEY ?? 'none' } },
    adaptiveIcon: {
      backgroundColor: '#0B1C33',
      foregroundImage: './assets/android-icon-foreground.png',
      backgroundImage: './assets/android-icon-background.png',
      monochromeImage: './assets/android-icon-monochrome.png',
    },
  },
  experiments: { reactCompiler: true },
  web: { bundler: 'metro', output: 'single', favicon: './assets/favicon.png' },
  plugins: [
    // The library that reads PDFs names a class that it doesn't bring, and shrinking the code would fail on that.
    ['expo-build-properties', { android: { enableMinifyInReleaseBuilds: false, usesCleartextTraffic } }],
    'expo-font',
    'expo-asset',
    'expo-secure-store',
    ['expo-splash-screen', { image: './assets/splash-icon.png', imageWidth: 200, backgroundColor: '#F3F6FA' }],
    ['expo-local-authentication', { faceIDPermission: 'Sign in with Face ID.' }],
    // Android would show the app's own icon as a white square.
    ['expo-notifications', { icon: './assets/notification-icon.png', color: '#0B1C33' }],
    // On iPhones Apple's own reader of pictures: the other one keeps the app out of simulators.
    'expo-mlkit-ocr',
    './scripts/receiveShares.js',
    './scripts/forgetOldIntent.js',
    [
      'expo-image-picker',
      {
        photosPermission: 'Choose a picture from your photos.',
        cameraPermission: 'Take a picture of a document.',
        microphonePermission,
      },
    ],
    [
      'expo-speech-recognition',
      { microphonePermission, speechRecognitionPermission: 'Write down what you say to the assistant.' },
    ],
    ['expo-location', { locationWhenInUsePermission: 'Tell the office once where your truck is.' }],
  ],
  extra,
};

module.exports = config;
