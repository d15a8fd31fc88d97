/**
 * Components of the kit with all their names. Import a component from its own module instead: this file loads all of
 * them.
 */
export { Can } from '@/core/permissions/can';
export { AppButton, Button } from '@/design/buttons/button';
export { IconButton } from '@/design/buttons/icon-button';
export { ActionTileGrid } from '@/design/cards/action-grid';
export { MetricTile, MetricTile as SummaryCard } from '@/design/cards/metric-tile';
export { AppSurface } from '@/design/cards/surface';
export { ListRow, ListRow as ActionRow } from '@/design/lists/list-row';
export { ListSection } from '@/design/lists/list-section';
export {
  AppScreen,
  AppScreen as ScreenContainer,
  AppScrollScreen,
  AppScrollScreen as ScrollScreen,
} from '@/design/page/screen';
export { KelvaroBrandLockup, KelvaroMark, KelvaroWordmark } from '@/design/pictures/brand-mark';
export { KvrImage } from '@/design/pictures/kvr-image';
export { EmptyState } from '@/design/states/empty-state';
export {
  ErrorState,
  ForbiddenState,
  LoadingState,
  OfflineState,
  SessionExpiredState,
  StateView,
} from '@/design/states/state-view';
export { Chip, Chip2, StatusBadge } from '@/design/texts/chip';
export { AppSectionHeader, AppSectionHeader as SectionHeader } from '@/design/texts/section-header';
export { semanticColors } from '@/design/theme/semantic-colors';
export { buildReceiptTheme, buildTheme } from '@/design/theme/theme';
export { composeThemeColors, pickPaletteRole } from '@/design/theme/theme-colors';
export { ThemeProvider, useAppThemeSettings } from '@/design/theme/theme-provider';
export { KELVARO_TOKENS, SEMANTIC_TONES } from '@/design/theme/tokens';
export { getSemanticToneColors } from '@/design/theme/tones';
export { useTheme } from '@/design/theme/use-theme';
export { DeleteActionModal, HeroAction } from '@/design/windows/action-sheet';
export { SelectField } from '@/forms/select-field';
export { SelectListField } from '@/forms/select-list-field';
export { TextField } from '@/forms/text-field';
export { ConfirmDialog } from './confirm-dialog';
export { CanEmployeeFamily, CanOrgLeader } from './role-guards';
export { AppScreenHeader, AppScreenHeader as ScreenHeader } from './screen-header';
