import { EntypoGlyph, FeatherGlyph } from '@/design/pictures/glyph';
import { homeTabs } from '@/pages/area-tabs';

export const Layout = homeTabs(
  { name: 'index', title: 'Home', icon: ({ color }) => <FeatherGlyph name="home" size={20} color={color} /> },
  {
    name: 'pos',
    title: 'Sell',
    icon: ({ color }) => <FeatherGlyph name="shopping-cart" size={20} color={color} />,
    right: 'make_sales',
  },
  {
    name: 'store',
    title: 'Store',
    icon: ({ color }) => <EntypoGlyph name="shop" size={24} color={color} />,
    right: 'manage_store',
  },
  {
    name: 'sales',
    title: 'History',
    icon: ({ color }) => <FeatherGlyph name="clock" size={20} color={color} />,
    right: 'view_sales',
  },
  { name: 'profile', title: 'Me', icon: ({ color }) => <FeatherGlyph name="user" size={20} color={color} /> },
);
