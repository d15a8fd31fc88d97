/*
 * Lays out the assistant's area as three tabs, with the chat as the index route and icons drawn in
 * the colour passed to them.
 */
import { FeatherGlyph, Glyph } from '@/design/pictures/glyph';
import { areaTabs } from '@/pages/area-tabs';

export const AITabsLayout = areaTabs(
  { name: 'index', title: 'Chat', icon: ({ color }) => <FeatherGlyph name="message-circle" size={20} color={color} /> },
  { name: 'recommendations', title: 'Tips', icon: ({ color }) => <FeatherGlyph name="zap" size={20} color={color} /> },
  { name: 'memory', title: 'Memory', icon: ({ color }) => <Glyph name="brain" size={22} color={color} /> },
);
