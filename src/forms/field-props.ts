export type FieldSize = 'sm' | 'md' | 'lg';
type FieldVariant = 'filled' | 'tonal' | 'transparent';

/** The props that all fields share. */
export interface FieldProps {
  /** Stands above the field. */
  title?: string;
  /** The field's name in messages. Also stands above it if there is no `title`. */
  label?: string;
  /** Marks the title with "*"; the form state does the checking. */
  required?: boolean;
  helperText?: string;
  error?: boolean | string;
  errorMessage?: string;
  size?: FieldSize;
  variant?: FieldVariant;
  disabled?: boolean;
  placeholder?: string;
}

export const titleOf = ({ title, label }: Pick<FieldProps, 'title' | 'label'>) => title || label || undefined;

export const FIELD_SIZES = {
  sm: { height: 40, radius: 6, chipText: 13, titleVariant: 'titleSmall' },
  md: { height: 48, radius: 8, chipText: 14, titleVariant: 'titleMedium' },
  lg: { height: 56, radius: 10, chipText: 15, titleVariant: 'titleMedium' },
} as const;

/** The colour behind a field of each variant. */
export const FIELD_FILLS = { filled: 'surfaceVariant', tonal: 'surface', transparent: undefined } as const;

export const FIELD_TEXT_SIZE = 16;
