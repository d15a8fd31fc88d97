/** @jest-environment node */
import { readCsv, readXlsx } from './spreadsheet';

test('reads tables as spreadsheets write them', () => {
  expect(readCsv('\uFEFFa,b,\r\n"x, ""y""",,3\n\n"l1\nl2",5,6')).toEqual([
    ['a', 'b', ''],
    ['x, "y"', '', '3'],
    [''],
    ['l1\nl2', '5', '6'],
  ]);
  const workbook =
    'UEsDBBQAAAAIAABglF3kHDaFYQAAAI0AAAAUAAAAeGwvc2hhcmVkU3RyaW5ncy54bWxVzkEKgCAQBdCriIu27su8RAeQISYYUBlmRKLTlwlB2/8+n+9Va/BKwdfQQAhKjUoXevfErufDWGjHeFCB9CfpukGqZoLMixkqA8yZ06wMO66WBRWloQ2MzChf8Z1y/ccNUEsDBBQAAAAIAABglF1maSMdtAAAAH8BAAAYAAAAeGwvd29ya3NoZWV0cy9zaGVldDEueG1sbZDBDoMgDIZfhXDYcZ3IssMqydQ38AmMYZmZUwJEX3+AiprtVEr/fv1bnAb9Ni8prcAQytrWAvUwEZ3RhAps/OORUGIzalw+igvCKBCapVa4mvHaTZFEBThSxLGIYzsxO+JyFnCMwspnM5Odr/+x6Yot0oBt+67tZWW1+2+NQCtuCG4/8MlPN4+m+Gwq9D1Fzk/1R90pCYEoqZTUFOHpzVR1Zw+F4w4lX04C6zDYHRe2m38BUEsBAhQDFAAAAAgAAGCUXeQcNoVhAAAAjQAAABQAAAAAAAAAAAAAAIABAAAAAHhsL3NoYXJlZFN0cmluZ3MueG1sUEsBAhQDFAAAAAgAAGCUXWZpIx20AAAAfwEAABgAAAAAAAAAAAAAAIABkwAAAHhsL3dvcmtzaGVldHMvc2hlZXQxLnhtbFBLBQYAAAAAAgACAIgAAAB9AQAAAAA=';
  expect(readXlsx(Buffer.from(workbook, 'base64'))).toEqual([
    ['variant_size', '', 'price_final'],
    ['Salt & pepper', '', '12.5'],
    ['', '', '7'],
    // Worked out by a formula; beside it stands a cell that has a colour and nothing else.
    ['Salt & pepper'],
  ]);
});
