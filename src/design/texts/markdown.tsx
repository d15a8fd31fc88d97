/*
 * Turns the token tree of `marked` into native views and texts. Block tokens become boxes, which
 * can hold further blocks in lists and quotes, until a block of words hands its tokens to the
 * inline half, where nested `Text` elements carry bold, links and the like. Spacing, sizes and
 * colours depend on where the text is shown and travel through a context, so the recursive
 * components needn't pass them on. Links pass a check before they can be pressed.
 */
import type { MarkedToken, Token, Tokens } from 'marked';
import { createContext, type ReactNode, use } from 'react';
import { Platform, StyleSheet, Text, type TextStyle, useWindowDimensions, View } from 'react-native';
import { sumOf } from '@/core/formats/lists';
import { useTheme } from '@/design/theme/use-theme';
import { links } from '@/device/links';
import { decodeEntities, isSafeMarkdownUrl } from './read-markdown';

interface Look {
  /** What a line break within a paragraph becomes. */
  lineBreak: '\n' | ' ';
  /** Between blocks. */
  gap: number;
  /**
   * Between the entries of a list, where `gap` would set them too far apart.
   */
  listGap: number;
  text: TextStyle;
  /**
   * By depth, starting with the largest. Three entries are needed, as the third also serves deeper
   * headings.
   */
  headings: TextStyle[];
  color: 'onSurface' | 'onSurfaceVariant';
  /**
   * Replaces `color` for everything inside a list entry except its bullet or number.
   */
  itemColor: Look['color'];
  bulletColor: 'onSurface' | 'primary';
}

/**
 * In `page`, headings bring a top margin that adds to the gap: a second-level heading stands 14 +
 * 14 = 28 below the block before it. Chat headings set no line height, so they keep the 21 of
 * `text`.
 */
const LOOKS: Record<'chat' | 'page', Look> = {
  chat: {
    lineBreak: '\n',
    gap: 6,
    listGap: 2,
    text: { fontSize: 15, lineHeight: 21 },
    headings: [{ fontSize: 18 }, { fontSize: 16 }, { fontSize: 15 }],
    color: 'onSurface',
    itemColor: 'onSurface',
    bulletColor: 'onSurface',
  },
  page: {
    lineBreak: ' ',
    gap: 14,
    listGap: 8,
    text: { lineHeight: 24 },
    headings: [
      { fontSize: 28, lineHeight: 36, marginTop: 4 },
      { fontSize: 22, lineHeight: 28, marginTop: 14 },
      { fontSize: 16, lineHeight: 24, marginTop: 10 },
    ],
    color: 'onSurface',
    itemColor: 'onSurfaceVariant',
    bulletColor: 'primary',
  },
};

const LookContext = createContext(LOOKS.chat);

interface MarkdownProps {
  /** From `readMarkdown`. */
  tokens: Token[];
  /** Small and close together in a chat, larger on a page of its own. */
  look: keyof typeof LOOKS;
}

/** Draws a text with headings, lists, tables and links. Images are left out, and HTML is shown as text. */
export const Markdown = ({ tokens, look }: MarkdownProps) => (
  <LookContext value={LOOKS[look]}>
    <Blocks tokens={tokens} />
  </LookContext>
);

function Blocks({ tokens }: { tokens: Token[] }) {
  // Blank lines and link definitions have nothing to draw, and `List` draws the checkbox as its
  // mark. They are removed before the index is taken; otherwise a leading blank line would count
  // as the first block, and the heading after it would keep its top margin.
  const shown = (tokens as MarkedToken[]).filter(({ type }) => !['space', 'def', 'checkbox'].includes(type));
  return (
    <View style={{ gap: use(LookContext).gap }}>
      {shown.map((token, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the blocks of a text have nothing else
        <Block key={index} token={token} isFirst={index === 0} />
      ))}
    </View>
  );
}

function Block({ token, isFirst }: { token: MarkedToken; isFirst: boolean }) {
  const { colors } = useTheme();
  const { headings } = use(LookContext);
  switch (token.type) {
    // A heading of depth 4 looks for `headings[3]`, finds nothing and takes the third style.
    // `first` comes last in the list so that it can cancel the margin, which would push the text
    // down from the top of its box.
    case 'heading':
      return (
        <Words
          role="heading"
          style={[styles.bold, headings[token.depth - 1] ?? headings[2], isFirst && styles.first]}
          tokens={token.tokens}
        />
      );
    case 'list':
      return <List list={token} />;
    // The code goes in as a child rather than as tokens, so entities, asterisks and line breaks in
    // it appear exactly as written.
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
    // Paragraphs and the texts of list entries carry inline tokens. A block without them, such as
    // HTML, is wrapped in an array so that `Span` can treat it as a single inline token.
    default:
      return <Words tokens={'tokens' in token && token.tokens ? token.tokens : [token]} />;
  }
}

function List({ list }: { list: Tokens.List }) {
  const { colors } = useTheme();
  const look = use(LookContext);
  // A task's box takes the place of its number or bullet. Numbers count on from the first one in
  // the source: a list that starts at 3 shows "3." and, at index 1, "4.", whatever the source says
  // there.
  const markOf = ({ task, checked }: Tokens.ListItem, index: number) => {
    if (task) return checked ? '☑' : '☐';
    return list.ordered ? `${Number(list.start) + index}.` : '•';
  };
  return (
    <View style={{ gap: look.listGap }}>
      {list.items.map((item, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the entries of a list have nothing else
        <View key={index} style={styles.item}>
          <Words style={[styles.mark, { color: colors[look.bulletColor] }]}>{markOf(item, index)}</Words>
          <View style={styles.shrink}>
            <LookContext value={{ ...look, color: look.itemColor }}>
              <Blocks tokens={item.tokens} />
            </LookContext>
          </View>
        </View>
      ))}
    </View>
  );
}

/** A table that is too wide for the screen becomes a list: for each row, its headings and values. */
function Table({ table }: { table: Tokens.Table }) {
  const { colors } = useTheme();
  const { width, fontScale } = useWindowDimensions();
  // The header is measured with the rows, as a long heading can be what makes a column wide.
  const rows = [table.header, ...table.rows];
  // Estimates a width from the number of characters, so no layout pass is needed: 9.5 for each,
  // scaled with the user's font size, plus 8 for the cell's right padding. "Monday" gives 6 × 9.5
  // + 8 = 65 at a scale of 1. Texts under three characters count as three.
  const widthOf = (texts: string[]) => Math.max(3, ...texts.map((text) => text.length)) * 9.5 * fontScale + 8;
  const columns = table.header.map((_, column) => {
    // Asterisks and backticks are markup and aren't drawn, so they don't count. A row with too few
    // cells gives an empty text.
    const texts = rows.map((row) => row[column]?.text.replace(/[*`]/g, '') ?? '');
    // `least` fits the longest single word, below which words would break, and `most` fits the
    // longest text on one line.
    return { least: widthOf(texts.flatMap((text) => text.split(/\s/))), most: widthOf(texts) };
  });
  const sum = (key: 'least' | 'most') => sumOf(columns, (column) => column[key]);
  // The inner width of a bubble.
  const room = (width - 24) * 0.9 - 24;
  const line = { borderBottomColor: colors.outlineVariant };
  // Compares the narrowest possible table with the room. A window 390 wide leaves (390 - 24) × 0.9
  // - 24 = 305.4. Columns of 65, 103, 84, 84 and 65 need 401, so that table becomes a list.
  if (sum('least') > room) {
    // The header row is left out here, since its headings stand beside the values. The first cell
    // has no heading and is bold, acting as the title of its entry.
    return table.rows.map((row, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the rows of a table have nothing else
      <View key={index} style={[styles.line, styles.entry, line]}>
        {row.map((cell, column) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the cells of a row have nothing else
          <View key={column} style={styles.named}>
            {column ? <Words style={styles.shrink} tokens={table.header[column]?.tokens} /> : null}
            <Words style={[styles.shrink, column ? styles.right : styles.bold]} tokens={cell.tokens} />
          </View>
        ))}
      </View>
    ));
  }
  return (
    <View style={{ width: Math.min(room, sum('most')), maxWidth: '100%' }}>
      {rows.map((row, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows of a table have nothing else
        <View key={index} style={[styles.line, styles.row, line]}>
          {row.map((cell, column) => {
            // A column starts at `least` and shares the spare width in proportion to what it still
            // lacks. With `least` 40 and `most` 100 it grows by 60 if there is room for the full
            // table, and by half of that if half is there. The zeros cover a cell without a
            // column.
            const { least = 0, most = 0 } = columns[column] ?? {};
            return (
              // biome-ignore lint/suspicious/noArrayIndexKey: the cells of a row have nothing else
              <View key={column} style={[styles.cell, { flexBasis: least, flexGrow: most - least }]}>
                <Words style={[index === 0 && styles.bold, { textAlign: cell.align ?? 'left' }]} tokens={cell.tokens} />
              </View>
            );
          })}
        </View>
      ))}
    </View>
  );
}

type WordsProps = { tokens?: Token[]; children?: ReactNode; style?: object; role?: 'heading' };

/**
 * `style` comes last, so headings, marks and code can override the look's size and colour. Nested
 * `Span` texts inherit from this outer `Text`, which is why they set just what differs.
 */
function Words({ tokens = [], children, style, role }: WordsProps) {
  const { colors, fonts } = useTheme();
  const look = use(LookContext);
  return (
    <Text selectable role={role} style={[fonts.bodyMedium, look.text, { color: colors[look.color] }, style]}>
      {children}
      <Inline tokens={tokens} />
    </Text>
  );
}

/**
 * Calls `Span`, which calls this again for nested tokens, so bold inside a link or a link inside
 * italics works to whatever depth the source has.
 */
const Inline = ({ tokens }: { tokens: Token[] }) =>
  // biome-ignore lint/suspicious/noArrayIndexKey: the words of a text have nothing else
  (tokens as MarkedToken[]).map((token, index) => <Span key={index} token={token} />);

function Span({ token }: { token: MarkedToken }): ReactNode {
  const { colors } = useTheme();
  const { lineBreak } = use(LookContext);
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
      // Decoded before the check, so that the address checked is the one opened. Checking the raw
      // form could judge a scheme written with entities by its disguise.
      const url = decodeEntities(token.href);
      // An unsafe link is plain text.
      if (!isSafeMarkdownUrl(url)) return <Inline tokens={token.tokens} />;
      return (
        <Text role="link" style={{ color: colors.primary }} onPress={() => void links.open(new URL(url).href)}>
          <Inline tokens={token.tokens} />
        </Text>
      );
    }
    case 'br':
      return '\n';
    // A picture leaves no gap or placeholder: the words before and after it simply follow each
    // other.
    case 'image':
    case 'checkbox':
      return null;
    // A lone `<br>`, `<br/>` or `<BR />` becomes a line break. Other tags are returned as a
    // string, which React Native shows as plain characters.
    case 'html':
      return /^<br\s*\/?>$/i.test(token.text) ? '\n' : token.text;
    case 'escape':
      return token.text;
    default:
      // Plain words, and the fallback for other types. Entities are decoded here because a native
      // text shows them literally. A line break in the source stays one in a chat and becomes a
      // space on a page. A token without text draws nothing.
      return 'text' in token ? decodeEntities(token.text).replaceAll('\n', lineBreak) : null;
  }
}

/**
 * Views in React Native don't shrink unless told to. `shrink` and `cell` therefore matter: without
 * them, a long text beside a bullet or in a column would run past the edge instead of wrapping.
 */
const styles = StyleSheet.create({
  first: { marginTop: 0 },
  bold: { fontWeight: '700' },
  italic: { fontStyle: 'italic' },
  struck: { textDecorationLine: 'line-through' },
  mono: { fontSize: 13, fontFamily: Platform.select({ ios: 'Menlo', default: 'monospace' }) },
  codespan: { borderRadius: 4 },
  code: { padding: 8, borderRadius: 8 },
  quote: { paddingLeft: 10, borderLeftWidth: 3 },
  rule: { height: 1, marginVertical: 4 },
  item: { flexDirection: 'row', gap: 6 },
  mark: { minWidth: 12 },
  shrink: { flexShrink: 1 },
  line: { paddingVertical: 4, borderBottomWidth: StyleSheet.hairlineWidth },
  row: { flexDirection: 'row' },
  cell: { flexShrink: 1, paddingRight: 8 },
  entry: { gap: 2 },
  // A value without room beside its heading moves below it.
  named: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 12 },
  right: { marginLeft: 'auto', textAlign: 'right' },
});
