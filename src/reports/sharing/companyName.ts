import { buildSetting } from '@/platform/buildConfig';

/** The company's legal name, as every document bears it. */
export const HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME = 'HARBO ZIRIVUDER LIMITED';

export const COMPANY_SLOGAN = buildSetting('companySlogan');
