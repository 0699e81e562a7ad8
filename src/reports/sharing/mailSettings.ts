import { buildSetting } from '@/platform/buildConfig';

/** The company mailbox, named as the sender of financial exports. */
export const FINANCIAL_EXPORT_FROM_EMAIL = buildSetting('companyMailbox');
export const FINANCIAL_EXPORT_FROM_NAME = buildSetting('companyMailName');

/** Whom the assistant names when the server doesn't say who got an e-mail. */
export const ASSISTANT_EMAIL_TO = FINANCIAL_EXPORT_FROM_EMAIL;
