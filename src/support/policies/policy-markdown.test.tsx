import { render, screen } from '@testing-library/react-native';
import { PolicyMarkdown } from './policy-markdown';

test('a policy shows headings, paragraphs, lists and bold text', async () => {
  await render(<PolicyMarkdown text={'# Terms\nYou keep\r\nyour **records**.\n\n- one\n- two\n\nThe end'} />);
  screen.getByRole('heading', { name: 'Terms' });
  for (const text of ['You keep your records.', 'one', 'two', 'The end']) screen.getByText(text);
  expect(screen.getByText('records')).toHaveStyle({ fontWeight: '700' });
});
