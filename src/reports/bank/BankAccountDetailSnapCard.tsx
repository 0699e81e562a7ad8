import { useEffect } from 'react';
import { Image, StyleSheet, View } from 'react-native';

import { snapCardStyles } from '@/reports/documents/snapCardStyles';
import { HARBO_LOGO } from '@/reports/sharing/companyLogo';
import { HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME } from '@/reports/sharing/companyName';
import { PictureText } from '@/reports/sharing/PictureText';
import type { ReportPictureRow } from '@/reports/sharing/pictureLines';
import {
  type BankAccountCustomerDetail,
  type BankAccountDetailSnapModel,
  bankAccountCustomerDetailBodyRows,
  bankAccountCustomerDetailShareTitle,
} from './bankDetails';

interface BankAccountDetailSnapCardProps {
  /** `BankAccountDetailSnapModel` gives the company's own card, with its logo. */
  readonly model: BankAccountCustomerDetail | BankAccountDetailSnapModel;
  readonly showBalances?: boolean;
  /** Called once or twice, when the card can be captured. */
  onAssetsReady(): void;
}

const TO_COPY = ['Account number', 'SWIFT/BIC', 'IBAN'];

/** An account's details as a picture for chats. */
export function BankAccountDetailSnapCard({
  model,
  showBalances = false,
  onAssetsReady,
}: BankAccountDetailSnapCardProps) {
  const isBranded = 'currentBalance' in model;
  const waitsForLogo = isBranded && showBalances;
  useEffect(() => {
    if (!waitsForLogo) onAssetsReady();
  }, [waitsForLogo, onAssetsReady]);

  return (
    <View style={snapCardStyles.card}>
      {isBranded ? (
        <BrandedDetail model={model} showBalances={showBalances} onLogoReady={onAssetsReady} />
      ) : (
        <CustomerDetail model={model} />
      )}
    </View>
  );
}

function CustomerDetail({ model }: { readonly model: BankAccountCustomerDetail }) {
  return (
    <>
      <PictureText numberOfLines={3} style={[snapCardStyles.title, styles.plainTitle]}>
        {model.accountName}
      </PictureText>
      <Lines rows={bankAccountCustomerDetailBodyRows(model)} />
      <View style={styles.stamp}>
        <PictureText numberOfLines={2} style={styles.stampText}>
          {model.accountName}
        </PictureText>
      </View>
    </>
  );
}

interface BrandedDetailProps {
  readonly model: BankAccountDetailSnapModel;
  readonly showBalances: boolean;
  onLogoReady(): void;
}

function BrandedDetail({ model, showBalances, onLogoReady }: BrandedDetailProps) {
  const [bank, branch, ...rest] = bankAccountCustomerDetailBodyRows(model);
  const rows = [bank, branch, { label: 'Account name', value: model.accountName }, ...rest];
  return (
    <>
      <View style={snapCardStyles.brand}>
        <Image source={HARBO_LOGO} resizeMode="contain" onLoad={onLogoReady} style={snapCardStyles.logo} />
        <PictureText style={snapCardStyles.company}>{HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME}</PictureText>
      </View>
      <PictureText style={snapCardStyles.smallCapitals}>{bankAccountCustomerDetailShareTitle()}</PictureText>
      <PictureText numberOfLines={3} style={snapCardStyles.title}>
        {model.accountTitle}
      </PictureText>
      <Lines rows={rows.filter((row) => row !== undefined)} />
      {showBalances && (
        <>
          <Lines rows={[{ label: 'Status', value: model.status }]} />
          <View style={styles.divider} />
          <Lines
            isEmphasised
            rows={[
              { label: 'Current balance', value: model.currentBalance },
              { label: 'Total deposits', value: model.totalDeposits },
              { label: 'Total withdrawals', value: model.totalWithdrawals },
            ]}
          />
        </>
      )}
      <PictureText style={snapCardStyles.footer}>{HARBO_DUZADEZOZ_LIMITED_EXPORT_NAME}</PictureText>
    </>
  );
}

interface LinesProps {
  readonly rows: readonly ReportPictureRow[];
  readonly isEmphasised?: boolean;
}

function Lines({ rows, isEmphasised }: LinesProps) {
  return rows.map(({ label, value }) => (
    <View key={label} style={snapCardStyles.row}>
      <PictureText style={snapCardStyles.label}>{label}</PictureText>
      <PictureText
        selectable={TO_COPY.includes(label)}
        style={[snapCardStyles.value, isEmphasised && styles.emphasised]}
      >
        {value}
      </PictureText>
    </View>
  ));
}

const styles = StyleSheet.create({
  plainTitle: { marginTop: 20 },
  emphasised: { fontSize: 16, fontWeight: '800' },
  divider: { height: 8 },
  stamp: {
    marginTop: 8,
    marginBottom: 4,
    padding: 12,
    borderWidth: 2,
    borderStyle: 'dashed',
    borderColor: '#94A3B8',
    borderRadius: 10,
  },
  stampText: {
    fontSize: 13,
    fontWeight: '700',
    letterSpacing: 1.5,
    textAlign: 'center',
    textTransform: 'uppercase',
    color: '#475569',
  },
});
