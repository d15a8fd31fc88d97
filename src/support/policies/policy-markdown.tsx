import { Markdown } from '@/design/texts/markdown';
import { readMarkdown } from '@/design/texts/read-markdown';

export const PolicyMarkdown = ({ text }: { text: string }) => <Markdown look="page" tokens={readMarkdown(text)} />;
