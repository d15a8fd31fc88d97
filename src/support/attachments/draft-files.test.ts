import { formatFileSize, isPicture, isTooLarge, toDraft } from './draft-files';

test.each([
  [0, 'Unknown size'],
  [1023, '1023B'],
  [1024, '1KB'],
  [1536, '1.5KB'],
  [1_048_575, '1024KB'],
  [1_048_576, '1MB'],
  [26_214_400, '25MB'],
])('%i bytes read %s', (bytes, text) => {
  expect(formatFileSize(bytes)).toBe(text);
});

test('the type of a file without one is guessed from its name', () => {
  const of = (name: string, type?: string) => toDraft({ uri: 'file:///a', name, type });
  expect(of('Offer.DOCX').type).toMatch(/wordprocessingml/);
  expect(of('pdf').type).toBe('application/pdf');
  expect(of('notes').type).toBe('application/octet-stream');
  expect(of('').name).toMatch(/^attachment-\d+$/);
  expect([isPicture('Screen.PNG'), isPicture('a.pdf', 'image/png'), isPicture('a.pdf')]).toEqual([true, true, false]);
  expect([undefined, 26_214_400, 26_214_401].map((size) => isTooLarge({ ...of('a'), size }))).toEqual([
    false,
    false,
    true,
  ]);
});
