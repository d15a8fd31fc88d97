export { ReceiptTemplateBuilderPage as default } from '@/sales/template-builder/receipt-template-builder-page';
