import { act, screen } from '@testing-library/react-native';
import { createRef, useState } from 'react';
import { useBoolean } from '@/core/use-boolean';
import { AppButton } from '@/design/buttons/button';
import { openPage } from '@/testing/open-page';
import { CodeScanner, type CodeScannerHandle } from './code-scanner';
import { extractRef } from './extract-ref';
import { type ScanLookupState, ScannerDialog } from './scanner-dialog';

test.each([
  ['a barcode', ' 6001234567890\n', '6001234567890'],
  ['a link that ends in a token', 'https://kelvaro.app/receipts/verify/AB%2F12/?from=print', 'AB/12'],
  ['a link to no place', 'https://kelvaro.app/', 'https://kelvaro.app/'],
  ['a link with a broken escape', 'https://kelvaro.app/r/100%', 'https://kelvaro.app/r/100%'],
  ['a code with a colon', 'SKU:0042', 'SKU:0042'],
  ['blanks', '   ', ''],
])('%s', (_what, scanned, code) => {
  expect(extractRef(scanned)).toBe(code);
});

const lookedUp: string[] = [];
const scanner = createRef<CodeScannerHandle>();

function Shop() {
  const dialog = useBoolean();
  const [found, setFound] = useState('');
  const [lookup, setLookup] = useState<ScanLookupState>({ loading: false, error: null });
  const handleLookup = (code: string) => {
    lookedUp.push(code);
    if (code !== 'unknown') return setFound(code);
    setLookup({ loading: true, error: null });
    setTimeout(() => setLookup({ loading: false, error: 'Not found' }), 20);
  };
  return (
    <>
      <AppButton onPress={dialog.onTrue}>Scan</AppButton>
      <AppButton>{`Found ${found}`}</AppButton>
      <ScannerDialog dialog={dialog} scannerRef={scanner} lookup={lookup} handleLookup={handleLookup} />
    </>
  );
}

test('a code is taken once, a failed lookup is told, and the next code comes without a tap', async () => {
  const { device, see, press } = await openPage(Shop, { as: 'owner' });
  device.permission('camera', 'denied');
  await press('Scan');
  await see('Camera Permission Required');
  device.permission('camera', 'granted');
  await press('Grant Permission');
  await see('Align the product barcode inside the camera frame.');

  // Two codes in one picture.
  device.scan('unknown');
  device.scan('another');
  await see('Product not found for this barcode. Try again or try another product.');
  scanner.current?.resume();
  await see('Pause');
  // Still held before the camera.
  device.scan('unknown');
  device.scan('0042');
  await see('Found 0042');
  expect(lookedUp).toEqual(['unknown', '0042']);

  // The caller still holds the failure, but a new opening begins afresh.
  await press('Close');
  await press('Scan');
  await see(/^Align/);
});

test('a code can be scanned again after a pause', async () => {
  const scanned: string[] = [];
  const { device, see, press } = await openPage(
    () => <CodeScanner codeType="qr" scanCooldown={0} onScan={({ data }) => scanned.push(data)} />,
    { as: 'owner' },
  );
  await see('Align the receipt QR code inside the camera frame.');
  device.scan('https://kelvaro.app/r/token');
  await see('Camera paused.');
  device.scan('ignored while paused');
  await press('Resume');
  await see(/^Align/);
  device.scan('token');
  await see('Camera paused.');
  expect(scanned).toEqual(['token', 'token']);
});

function SlowShop() {
  const [isFetching, setFetching] = useState(false);
  const look = () => {
    setFetching(true);
    setTimeout(() => setFetching(false), 600);
  };
  return <CodeScanner isFetching={isFetching} onScan={look} />;
}

test('a slow lookup shows until it ends', async () => {
  const { device, see } = await openPage(SlowShop, { as: 'owner' });
  await see(/^Align/);
  device.scan('0042');
  await see('Looking up product...');
  await act(() => new Promise((resolve) => setTimeout(resolve, 200)));
  expect(screen.queryByText('Camera paused.')).toBeNull();
  await see('Camera paused.');
});
