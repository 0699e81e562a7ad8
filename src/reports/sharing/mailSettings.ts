import { getBuildSetting } from '@/platform/buildConfig';

/** The company's mailbox, shown as the sender of financial exports. */
export const FINANCIAL_EXPORT_FROM_EMAIL = getBuildSetting('companyMailbox');
export const FINANCIAL_EXPORT_FROM_NAME = getBuildSetting('companyMailName');

/** The recipient that the assistant names if the server doesn't say who got an e-mail. */
export const ASSISTANT_EMAIL_TO = FINANCIAL_EXPORT_FROM_EMAIL;
