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
    'UEsDBBQAAAAIADlkl13kHDaFYQAAAI0AAAAUAAAAeGwvc2hhcmVkU3RyaW5ncy54bWxVzkEKgCAQBdCriIu27su8RAeQISYYUBlmRKLTlwlB2/8+n+9Va/BKwdfQQAhKjUoXevfErufDWGjHeFCB9CfpukGqZoLMixkqA8yZ06wMO66WBRWloQ2MzChf8Z1y/ccNUEsDBBQAAAAIADlkl12BqBexiQAAABIBAAAYAAAAeGwvd29ya3NoZWV0cy9zaGVldDEueG1sbdBRCsIwDAbgq4wcwNgM8SUL6LyBJxijYFE2aMt2fdPq2gk+tUn+fpDyOvtneFgbhfNxG+Ig7Oe18R0YEB7T5WKgiR0ErRc5Mi7COH5nvc5CytaEKQlUqXBUONqF6Ze7UuYIcPPpY9Lh9J9tN7ZvM+uml5vsPXrtuyAc5cyo+2Eq6mvc7Yv1G95QSwECFAMUAAAACAA5ZJdd5Bw2hWEAAACNAAAAFAAAAAAAAAAAAAAAgAEAAAAAeGwvc2hhcmVkU3RyaW5ncy54bWxQSwECFAMUAAAACAA5ZJddgagXsYkAAAASAQAAGAAAAAAAAAAAAAAAgAGTAAAAeGwvd29ya3NoZWV0cy9zaGVldDEueG1sUEsFBgAAAAACAAIAiAAAAFIBAAAAAA==';
  expect(readXlsx(Buffer.from(workbook, 'base64'))).toEqual([
    ['variant_size', '', 'price_final'],
    ['Salt & pepper', '', '12.5'],
    ['', '', '7'],
  ]);
});
