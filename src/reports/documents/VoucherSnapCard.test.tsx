import { fireEvent, render, screen } from '@testing-library/react-native';
import { Image } from 'react-native';

import { VoucherSnapCard } from './VoucherSnapCard';

const PAGE = {
  documentType: 'Supplier balance transfer',
  title: 'Voucher',
  amountLabel: 'Amount transferred',
  amount: 'TZS 5.00',
  lines: [],
  pictureUri: 'https://files.example/proof.jpg',
};

function renderCard(waitsForPicture: boolean) {
  const onAssetsReady = jest.fn();
  render(<VoucherSnapCard page={PAGE} waitsForPicture={waitsForPicture} onAssetsReady={onAssetsReady} />);
  const [logo, proof] = screen.UNSAFE_getAllByType(Image);
  if (!logo || !proof) throw new Error('The card lacks a picture.');
  return { onAssetsReady, logo, proof };
}

it('is ready once when its pictures have come or failed', () => {
  const { onAssetsReady, logo, proof } = renderCard(true);
  fireEvent(logo, 'error');
  expect(onAssetsReady).not.toHaveBeenCalled();
  fireEvent(proof, 'loadEnd');
  fireEvent(proof, 'loadEnd');
  expect(onAssetsReady).toHaveBeenCalledTimes(1);
});

it('need not wait for the proof', () => {
  const { onAssetsReady, logo } = renderCard(false);
  fireEvent(logo, 'loadEnd');
  expect(onAssetsReady).toHaveBeenCalledTimes(1);
});

it('leaves no gap where the proof failed', () => {
  const { proof } = renderCard(false);
  fireEvent(proof, 'error');
  expect(screen.UNSAFE_getAllByType(Image)).toHaveLength(1);
});
