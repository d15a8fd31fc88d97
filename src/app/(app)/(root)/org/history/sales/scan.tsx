export { SaleQrScanPage as default } from '@/sales/history/sale-qr-scan-page';
