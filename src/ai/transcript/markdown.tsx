import { Marked, type MarkedToken, type Token, type Tokens } from 'marked';
import type { ReactNode } from 'react';
import { Platform, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useTheme } from '@/design/theme/use-theme';
import { links } from '@/device/links';

/** Only pages of the web: an answer must not be able to call, write or open the app itself. */
export function isSafeMarkdownUrl(url: string): boolean {
  try {
    return ['http:', 'https:'].includes(new URL(url).protocol);
  } catch {
    return false;
  }
}

const nothing = undefined;

/** Figures keep their signs: "5*3*2" is no 532, and "~10~20" no 1020. */
const reader = new Marked({
  tokenizer: {
    emStrong: (text, _, before = '') => (/\d/.test(before) && /^\*\d/.test(text) ? nothing : false),
    del: (text) => (text.startsWith('~~') ? false : nothing),
  },
});

/** What an assistant writes, as texts and boxes. It shows no pictures, and HTML as the text that it is. */
export const Markdown = ({ text }: { text: string }) => <Blocks tokens={reader.lexer(text)} />;

function Blocks({ tokens }: { tokens: Token[] }) {
  const shown = (tokens as MarkedToken[]).filter(({ type }) => !['space', 'def', 'checkbox'].includes(type));
  return (
    <View style={styles.blocks}>
      {shown.map((token, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the blocks of a text have nothing else
        <Block key={index} token={token} />
      ))}
    </View>
  );
}

function Block({ token }: { token: MarkedToken }) {
  const { colors } = useTheme();
  switch (token.type) {
    case 'heading':
      return (
        <Words
          role="heading"
          style={[styles.bold, { fontSize: HEADINGS[token.depth - 1] ?? 15 }]}
          tokens={token.tokens}
        />
      );
    case 'list':
      return <List list={token} />;
    case 'code':
      return (
        <View style={[styles.code, { backgroundColor: colors.surfaceVariant }]}>
          <Words style={[styles.mono, { color: colors.onSurfaceVariant }]}>{token.text}</Words>
        </View>
      );
    case 'blockquote':
      return (
        <View style={[styles.quote, { borderLeftColor: colors.outline }]}>
          <Blocks tokens={token.tokens} />
        </View>
      );
    case 'hr':
      return <View style={[styles.rule, { backgroundColor: colors.outlineVariant }]} />;
    case 'table':
      return <Table table={token} />;
    default:
      return <Words tokens={'tokens' in token && token.tokens ? token.tokens : [token]} />;
  }
}

function List({ list }: { list: Tokens.List }) {
  const markOf = ({ task, checked }: Tokens.ListItem, index: number) => {
    if (task) return checked ? '☑' : '☐';
    return list.ordered ? `${Number(list.start) + index}.` : '•';
  };
  return (
    <View style={styles.list}>
      {list.items.map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the entries of a list have nothing else
        <View key={index} style={styles.item}>
          <Words style={styles.mark}>{markOf(item, index)}</Words>
          <View style={styles.shrink}>
            <Blocks tokens={item.tokens} />
          </View>
        </View>
      ))}
    </View>
  );
}

/** Its columns are as wide as what they hold; what is too wide for the phone can be pushed aside. */
function Table({ table }: { table: Tokens.Table }) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  const rows = [table.header, ...table.rows];
  const widths = table.header.map((_, column) => {
    const longest = Math.max(...rows.map((row) => row[column]?.text.length ?? 0));
    return Math.min(Math.max(longest, 3), 20) * 8.5 * fontScale + 16;
  });
  return (
    <ScrollView horizontal style={styles.table}>
      <View>
        {rows.map((row, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows of a table have nothing else
          <View key={index} style={[styles.row, { borderBottomColor: colors.outlineVariant }]}>
            {row.map((cell, column) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: so do its cells
              <View key={column} style={[styles.cell, { width: widths[column] }]}>
                <Words style={[index === 0 && styles.bold, { textAlign: cell.align ?? 'left' }]} tokens={cell.tokens} />
              </View>
            ))}
          </View>
        ))}
      </View>
    </ScrollView>
  );
}

type WordsProps = { tokens?: Token[]; children?: ReactNode; style?: object; role?: 'heading' };

function Words({ tokens = [], children, style, role }: WordsProps) {
  const { colors, fonts } = useTheme();
  return (
    <Text selectable role={role} style={[fonts.bodyMedium, styles.body, { color: colors.onSurface }, style]}>
      {children}
      <Inline tokens={tokens} />
    </Text>
  );
}

const Inline = ({ tokens }: { tokens: Token[] }) =>
  // biome-ignore lint/suspicious/noArrayIndexKey: the words of a text have nothing else
  (tokens as MarkedToken[]).map((token, index) => <Span key={index} token={token} />);

function Span({ token }: { token: MarkedToken }): ReactNode {
  const { colors } = useTheme();
  switch (token.type) {
    case 'strong':
      return (
        <Text style={styles.bold}>
          <Inline tokens={token.tokens} />
        </Text>
      );
    case 'em':
      return (
        <Text style={styles.italic}>
          <Inline tokens={token.tokens} />
        </Text>
      );
    case 'del':
      return (
        <Text style={styles.struck}>
          <Inline tokens={token.tokens} />
        </Text>
      );
    case 'codespan':
      return (
        <Text style={[styles.mono, styles.codespan, { backgroundColor: colors.surfaceVariant }]}>{token.text}</Text>
      );
    case 'link': {
      const url = withSigns(token.href);
      // Whatever can't be opened doesn't look as if it could.
      if (!isSafeMarkdownUrl(url)) return <Inline tokens={token.tokens} />;
      return (
        <Text role="link" style={{ color: colors.primary }} onPress={() => void links.open(new URL(url).href)}>
          <Inline tokens={token.tokens} />
        </Text>
      );
    }
    case 'br':
      return '\n';
    case 'image':
    case 'checkbox':
      return null;
    case 'html':
      return /^<br\s*\/?>$/i.test(token.text) ? '\n' : token.text;
    case 'escape':
      return token.text;
    default:
      return 'text' in token ? withSigns(token.text) : null;
  }
}

const SIGNS: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: '\u00a0' };

/** A few signs may be written by their names, as in HTML. */
const withSigns = (text: string) => text.replace(/&(\w+);/g, (written, name: string) => SIGNS[name] ?? written);

const HEADINGS = [18, 16, 15];

const styles = StyleSheet.create({
  blocks: { gap: 6 },
  body: { fontSize: 15, lineHeight: 21 },
  bold: { fontWeight: '700' },
  italic: { fontStyle: 'italic' },
  struck: { textDecorationLine: 'line-through' },
  mono: { fontSize: 13, fontFamily: Platform.select({ ios: 'Menlo', default: 'monospace' }) },
  codespan: { borderRadius: 4 },
  code: { padding: 8, borderRadius: 8 },
  quote: { paddingLeft: 10, borderLeftWidth: 3 },
  rule: { height: 1, marginVertical: 4 },
  list: { gap: 2 },
  item: { flexDirection: 'row', gap: 6 },
  mark: { minWidth: 12 },
  shrink: { flexShrink: 1 },
  table: { flexGrow: 0 },
  row: { flexDirection: 'row', borderBottomWidth: StyleSheet.hairlineWidth },
  cell: { paddingVertical: 4, paddingRight: 12 },
});
