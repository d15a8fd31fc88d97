import { Markdown } from '@/design/markdown';
import { readMarkdown } from '@/design/read-markdown';

export const PolicyMarkdown = ({ text }: { text: string }) => <Markdown look="page" tokens={readMarkdown(text)} />;
