import { getBuildSetting } from '@/platform/buildConfig';

/** The company's legal name. */
export const HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME = 'HARBO ZIRIVUDER LIMITED';

export const COMPANY_SLOGAN = getBuildSetting('companySlogan');
