/**
 * Supplies a one-line description of a module in Swahili or English. The lookup takes the module's
 * entry from a fixed table, or a general line if there is none, and then picks the language.
 */
interface Blurb {
  readonly sw: string;
  readonly en: string;
}

/**
 * The `undefined` in the value type makes callers handle an id without an entry, since any string
 * is accepted as a key.
 */
export const MODULE_BLURB: Readonly<Record<string, Blurb | undefined>> = {
  trips: { sw: 'Safari zilizopo na historia.', en: 'Open and historical trips.' },
  trucks: { sw: 'Orodha ya malori na undani wa kila lori.', en: 'Fleet list and truck detail.' },
  expenses: { sw: 'Rekodi gharama na ziunganishe na safari.', en: 'Record expenses linked to a trip.' },
  invoices: { sw: 'Ankara, zilizolipwa na zisizolipwa.', en: 'Invoices, paid and unpaid.' },
  hr: { sw: 'Payroll, mileage na taarifa za mfanyakazi.', en: 'Payroll, mileage and employee records.' },
  'requests-approvals': { sw: 'Maombi yanayosubiri uamuzi.', en: 'Requests waiting for a decision.' },
  'truck-owners': { sw: 'Taarifa na statements za mwenye lori.', en: 'Owner statements and truck lists.' },
  'truck-documents': {
    sw: 'Stakabadhi hai, zilizoisha au zisizo na expiry.',
    en: 'Active, expired and no-expiry documents.',
  },
  'trailer-documents': { sw: 'Stakabadhi za trela na renewals.', en: 'Trailer documents and renewals.' },
  payments: { sw: 'Malipo ya gharama yaliyoidhinishwa.', en: 'Pay approved expenses.' },
  customers: { sw: 'Wateja na mawasiliano.', en: 'Customers and contacts.' },
  suppliers: { sw: 'Wasambazaji na balances.', en: 'Suppliers and balances.' },
};

const OTHER_MODULE: Blurb = { sw: 'Fungua kazi hii', en: 'Open this function' };

/** What a module is for, in one line. */
export function moduleBlurb(moduleId: string, lang: string): string {
  // An id such as 'routes' has no entry here and gets the general line.
  const blurb = MODULE_BLURB[moduleId] ?? OTHER_MODULE;
  // Swahili is the default: every `lang` other than exactly 'en' gets it, 'EN' and an empty text
  // included.
  return lang === 'en' ? blurb.en : blurb.sw;
}
