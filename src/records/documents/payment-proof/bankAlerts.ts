import { wrapped } from '@/core/text/wrapped';

/** "A/C 0661***980", "akaunti yako ****2527", as banks hide a part of it */
const ACCOUNT = String.raw`\b(?:a[/il]?c|account|akaunti)\b(?:\s+yako)?[^\w*•]{1,3}(?=[*•x]*\d)[\d*+•x.]{4,17}\W+(?:(?:has\s+been|was|is)\s+)?`;
const MONEY = String.raw`\b(?:tzs|tshs?|usd)\W?\d[\d,.]*\d\s+(?:(?:has\s+been|was|have\s+been)\s+)?`;

/** What has come into an account, as its bank tells its holder: "imewekewa TZS 1,950,000", "TZS 1,100,000 credited to …" */
export const CAME_IN = new RegExp(
  wrapped`
    ${ACCOUNT}(?:cr|credited|received|ime(?:wekewa|pokea|ingiziwa|ongezewa))\b|
    ${MONEY}(?:credited|(?:i|zi|ya)me(?:ingia|wekwa|ingizwa)\s+(?:kwenye|katika)\s+(?:a/c|akaunti))\b
  `,
  'i',
);

/** How a bank's message begins to tell what came or went: any verb may say it, as "imetolewa" and "imekatwa" do. */
export const ALERT = wrapped`
  (?:
    ${ACCOUNT}(?:cr|dr|credited|debited|received|ime[a-z]{3,})\b|
    (?:${ACCOUNT})?${MONEY}(?:credited|debited|(?:i|zi|ya)me[a-z]{3,}\s+(?:kwenye|katika|kutoka)\s+(?:a/c|akaunti))\b
  )
`;
