/*
 * Exports the payment details of one bank account as a PDF or a picture. Both handlers come from
 * one factory and differ only in their format word and in the function that shares the file.
 * Preview and run each search the accounts anew from the request text, so neither relies on a
 * result kept by the other. The PDF path loads its document code on demand, while the picture path
 * needs the mounted component that the screen puts into the shared ref.
 */
import { createRef } from 'react';

import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, joinFilled } from '@/core/json/recordFields';
import { pickBestBankAccount } from '@/records/matching/bankAccounts';
import { bankQueryTokens } from '@/records/matching/bankRequest';
import { type BankAccountCustomerDetail, buildBankAccountCustomerDetailModel } from '@/reports/bank/bankDetails';
import type { PictureHost } from '@/reports/sharing/PictureCaptureHost';
import { lazyCode } from '@/ui/lazy/lazyCode';

import { loadApiRows } from '../answers/reading/companyLists';
import {
  buildActionPreview,
  buildRefusedPreview,
  createExportHandler,
  createModuleAccessRefusal,
  whatsAppHint,
} from './createExportHandler';

/** The component that draws the pictures. It is set only while the assistant's screen is open. */
export const bankDetailsPictureHost = createRef<PictureHost<BankAccountCustomerDetail>>();

const documents = lazyCode(() => import('@/reports/documents/documentPdfs'));

const LABEL = fieldList('bank_name', 'account_name', 'account_number');
const EXAMPLES =
  'Examples: "Export bank details PDF ya NMB TZS", "Nipe maelezo ya benk CRDB USD", "Velmora account PDF".';
/**
 * Both formats share this refusal, so access to the PDF and to the picture can't drift apart.
 */
const refusal = createModuleAccessRefusal('banks', 'Your role cannot access bank accounts.');

/**
 * Keeps the list and the words beside the match, so that a failed search can be explained: no
 * accounts at all, no name given, or a name that fits nothing.
 */
interface FoundAccount {
  readonly accounts: readonly JsonRecord[];
  /** Words in the request that name an account. */
  readonly words: readonly string[];
  /**
   * Null both when the request names no account and when nothing matched. The words tell the two
   * cases apart.
   */
  readonly account: JsonRecord | null;
}

async function findAccount(token: string, bankQuery: string): Promise<FoundAccount> {
  const accounts = await loadApiRows('/bank-accounts', token);
  const words = bankQueryTokens(bankQuery);
  // The matcher is not asked when there are no words, so a bare "export bank details" can't end up
  // with some arbitrary account.
  return { accounts, words, account: words.length > 0 ? pickBestBankAccount(accounts, bankQuery) : null };
}

function labelOf(account: JsonRecord): string {
  // An account with none of the three label fields is shown by its id, and without an id as
  // "account", so that a list entry or file label is never blank.
  return joinFilled(fieldTexts(account, LABEL), ' · ') || String(account.id ?? 'account');
}

function whichAccount({ accounts, words }: FoundAccount): string {
  if (accounts.length === 0) return 'No bank accounts found.';
  // Without a name the user gets examples and up to 12 accounts. After a failed search the list
  // stops at 8. With 20 accounts on file, the rest are left out without a note.
  const [sentence, most] =
    words.length === 0
      ? [`Say which bank account to export (any account on file). ${EXAMPLES}`, 12]
      : [
          `No bank account matched "${words.join(' ')}". Try the name of the bank or account holder, the branch or the currency, ` +
            'e.g. "Amana TZS", "NMB NYERERE", "Tuvi".',
          8,
        ];
  return [sentence, 'Accounts on file:', ...accounts.slice(0, most).map((each) => `• ${labelOf(each)}`)].join('\n');
}

/**
 * Used for both the preview and the final message, so the user confirms the same lines that are
 * repeated after sharing.
 */
function detailLines({ accountName, bankName, branchName, accountNumber, currency }: BankAccountCustomerDetail) {
  return [`Account: ${accountName}`, `Bank: ${bankName} · ${branchName}`, `Number: ${accountNumber} · ${currency}`];
}

/** Exports what a customer needs to pay into an account, as a PDF or a picture. */
function bankDetailsExport<Kind extends 'export_bank_pdf' | 'export_bank_picture'>(
  format: 'PDF' | 'picture',
  share: (account: JsonRecord) => Promise<void>,
) {
  return createExportHandler<Kind>({
    refusal,
    async preview({ bankQuery }, token) {
      const found = await findAccount(token, bankQuery);
      const { account, words } = found;
      // Only the details model is built here. The file itself is created in run, so a preview that
      // is turned down costs no rendering.
      if (account) {
        const lines = detailLines(buildBankAccountCustomerDetailModel(account));
        return buildActionPreview(`Nitatoa bank details ${format}:`, ...lines, '(No balance — safe for customers)');
      }
      return buildRefusedPreview(
        words.length > 0
          ? `No bank account matched "${words.join(' ')}". Try another name from Menu → Bank Accounts.`
          : 'Say which bank account — any name on file, e.g. "Export bank details PDF ya NMB TZS".',
      );
    },
    async run({ bankQuery }, token, options) {
      const found = await findAccount(token, bankQuery);
      // The account may have gone since the preview. The reply then lists the accounts on file and
      // leaves the exported flag unset.
      if (!found.account) return { message: whichAccount(found) };
      // Awaited before the message is built: if sharing throws, the user is never told that the
      // file is ready.
      await share(found.account);
      const message = [
        `Bank details ${format} ready.${whatsAppHint(options, '\nPick WhatsApp on the share sheet to send the file.')}`,
        '',
        ...detailLines(buildBankAccountCustomerDetailModel(found.account)),
        '',
        'No balance is included — safe to send to customers.',
      ].join('\n');
      return { message, exported: true };
    },
  });
}

export const bankDetailsPdfHandler = bankDetailsExport<'export_bank_pdf'>('PDF', async (account) =>
  (await documents.load()).shareBankAccountCustomerDetailPdf(account, labelOf(account)),
);

export const bankDetailsPictureHandler = bankDetailsExport<'export_bank_picture'>('picture', async (account) => {
  // The ref is read at the moment of sharing, not when the handler is created, because the
  // component comes and goes with the screen.
  const host = bankDetailsPictureHost.current;
  if (!host) throw new Error('Couldn’t create the picture. Open the assistant and try again.');
  await host.captureAndShare(buildBankAccountCustomerDetailModel(account));
});
