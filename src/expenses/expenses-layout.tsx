import { FeatherGlyph, Glyph } from '@/design/pictures/glyph';
import { areaTabs } from '@/pages/area-tabs';

export const ExpenseTabsLayout = areaTabs(
  { name: 'index', title: 'Overview', icon: ({ color }) => <FeatherGlyph name="pie-chart" size={20} color={color} /> },
  { name: 'list', title: 'All Expenses', icon: ({ color }) => <FeatherGlyph name="list" size={20} color={color} /> },
  {
    name: 'record',
    title: 'Record',
    icon: ({ color }) => <FeatherGlyph name="plus-circle" size={22} color={color} />,
    right: 'create_expenses',
  },
  { name: 'settings', title: 'Settings', icon: ({ color }) => <FeatherGlyph name="sliders" size={20} color={color} /> },
  { name: 'more', title: 'More', icon: ({ color }) => <Glyph name="dots-horizontal" size={22} color={color} /> },
);
