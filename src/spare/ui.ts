/**
 * Components of the kit with all their names. Import a component from its own module instead: this file loads all of
 * them.
 */
export { Can, CanEmployeeFamily, CanOrgLeader } from '@/core/permissions/can';
export { ActionTileGrid } from '@/design/action-grid';
export { DeleteActionModal, HeroAction } from '@/design/action-sheet';
export { KelvaroBrandLockup, KelvaroMark, KelvaroWordmark } from '@/design/brand-mark';
export { AppButton, Button } from '@/design/button';
export { Chip, Chip2, StatusBadge } from '@/design/chip';
export { IconButton } from '@/design/icon-button';
export { KvrImage } from '@/design/kvr-image';
export { ListRow, ListRow as ActionRow } from '@/design/list-row';
export { ListSection } from '@/design/list-section';
export { MetricTile, MetricTile as SummaryCard } from '@/design/metric-tile';
export {
  AppScreen,
  AppScreen as ScreenContainer,
  AppScrollScreen,
  AppScrollScreen as ScrollScreen,
} from '@/design/screen';
export { AppSectionHeader, AppSectionHeader as SectionHeader } from '@/design/section-header';
export {
  EmptyState,
  ErrorState,
  ForbiddenState,
  LoadingState,
  OfflineState,
  SessionExpiredState,
  StateView,
} from '@/design/state-view';
export { AppSurface } from '@/design/surface';
export { semanticColors } from '@/design/theme/semantic-colors';
export { buildReceiptTheme, buildTheme } from '@/design/theme/theme';
export { composeThemeColors, pickPaletteRole } from '@/design/theme/theme-colors';
export { ThemeProvider, useAppThemeSettings } from '@/design/theme/theme-provider';
export { KELVARO_TOKENS, SEMANTIC_TONES } from '@/design/theme/tokens';
export { getSemanticToneColors } from '@/design/theme/tones';
export { useTheme } from '@/design/theme/use-theme';
export { SelectField } from '@/forms/select-field';
export { SelectListField } from '@/forms/select-list-field';
export { TextField } from '@/forms/text-field';
export { ConfirmDialog } from './confirm-dialog';
export { AppScreenHeader, AppScreenHeader as ScreenHeader } from './screen-header';
