/*
 * Works out the frame of a picture from a few options. Each purpose has a row of defaults, and
 * `resolveKvrImageFrame` lays the caller's options over that row field by field. Named sizes and
 * corners are looked up in tables built from the design tokens, while numbers pass through
 * unchanged. The functions are pure and need no React, so they can be tested without rendering.
 */
import { KELVARO_TOKENS } from '@/design/theme/tokens';

const { size, radius, spacing } = KELVARO_TOKENS;

const SIDES = {
  xs: size.avatarXs,
  sm: size.avatarSm,
  md: size.avatarMd,
  lg: size.avatarLg,
  xl: size.avatarXl,
} as const;

const RADII = { none: 0, sm: spacing[2], md: spacing[3], lg: radius.card, xl: radius.dialog } as const;

type KvrImageSize = keyof typeof SIDES;
/**
 * 'full' stands apart from `RADII` because its radius depends on the side of the frame and has no
 * fixed value.
 */
type KvrImageRoundness = keyof typeof RADII | 'full';
type KvrImageWidth = number | '100%';

interface PurposeRow {
  size: KvrImageSize;
  /** By default the side length of `size`. */
  width?: KvrImageWidth;
  height?: number;
  roundness: KvrImageRoundness;
  contentFit: 'cover' | 'contain';
  preview: boolean;
  mediaSize: 'thumbnail' | 'small' | 'large';
}

/**
 * `satisfies` checks each row against `PurposeRow` but keeps the exact keys, from which
 * `KvrImagePurpose` is derived. A new row therefore becomes a valid purpose without a second list
 * to update.
 */
const PURPOSES = {
  avatar: { size: 'lg', roundness: 'full', contentFit: 'cover', preview: true, mediaSize: 'small' },
  thumbnail: { size: 'sm', roundness: 'md', contentFit: 'cover', preview: true, mediaSize: 'thumbnail' },
  logo: { size: 'lg', roundness: 'lg', contentFit: 'contain', preview: true, mediaSize: 'small' },
  product: {
    size: 'md',
    width: '100%',
    height: 120,
    roundness: 'md',
    contentFit: 'contain',
    preview: true,
    mediaSize: 'small',
  },
  cover: {
    size: 'xl',
    width: '100%',
    height: 180,
    roundness: 'lg',
    contentFit: 'cover',
    preview: true,
    mediaSize: 'large',
  },
  banner: {
    size: 'xl',
    width: '100%',
    height: 140,
    roundness: 'sm',
    contentFit: 'cover',
    preview: true,
    mediaSize: 'large',
  },
  icon: { size: 'xs', roundness: 'none', contentFit: 'contain', preview: false, mediaSize: 'thumbnail' },
  receipt: {
    size: 'xl',
    width: '100%',
    height: 400,
    roundness: 'lg',
    contentFit: 'contain',
    preview: true,
    mediaSize: 'large',
  },
  custom: { size: 'md', roundness: 'md', contentFit: 'cover', preview: true, mediaSize: 'small' },
} satisfies Record<string, PurposeRow>;

type KvrImagePurpose = keyof typeof PURPOSES;

export const KVR_IMAGE_PURPOSES = Object.keys(PURPOSES) as KvrImagePurpose[];
export const KVR_IMAGE_SIZES = Object.keys(SIDES) as KvrImageSize[];
/**
 * Written out because 'full' is no key of `RADII`. The type rejects a wrong name here but does not
 * notice a missing one, so a new radius has to be added by hand.
 */
export const KVR_IMAGE_ROUNDNESS: KvrImageRoundness[] = ['none', 'sm', 'md', 'lg', 'xl', 'full'];

export interface KvrImageFrame {
  width: KvrImageWidth;
  height: number;
  borderRadius: number;
  contentFit: 'cover' | 'contain';
  preview: boolean;
  /** The size in which a stored picture is loaded. */
  mediaSize: 'thumbnail' | 'small' | 'large';
}

export interface KvrImageFrameOptions {
  purpose?: KvrImagePurpose;
  size?: KvrImageSize | number;
  width?: KvrImageWidth;
  height?: number;
  roundness?: KvrImageRoundness | number;
  contentFit?: 'cover' | 'contain';
  preview?: boolean;
}

/**
 * A number is taken as the radius itself, 0 included. `side` matters for 'full' alone, where half
 * of it rounds the ends completely.
 */
export function resolveRoundness(roundness: KvrImageRoundness | number, side: number): number {
  if (typeof roundness === 'number') return roundness;
  return roundness === 'full' ? side / 2 : RADII[roundness];
}

/** The frame of a picture. The caller's props win over the defaults of its purpose. */
export function resolveKvrImageFrame(options: KvrImageFrameOptions): KvrImageFrame {
  // The annotation widens the row to `PurposeRow`. Without it, `row.width` would not compile, as
  // some rows have no such key.
  const row: PurposeRow = PURPOSES[options.purpose ?? 'custom'];
  // `??` replaces only null and undefined, here and below, so a size or width of 0 is kept.
  const side = typeof options.size === 'number' ? options.size : SIDES[options.size ?? row.size];
  // `size` counts only where neither the caller nor the row gives a measure. An avatar of size 96
  // becomes 96 by 96, but a product of size 'xl' stays '100%' by 120.
  const width = options.width ?? row.width ?? side;
  const height = options.height ?? row.height ?? side;
  // The shorter side sets a 'full' radius. A width of '100%' is unknown here, so the height stands
  // in: an avatar of '100%' by 60 gets a radius of 30. `mediaSize` has no option and follows the
  // purpose even when the caller enlarges the frame.
  return {
    width,
    height,
    borderRadius: resolveRoundness(
      options.roundness ?? row.roundness,
      typeof width === 'number' ? Math.min(width, height) : height,
    ),
    contentFit: options.contentFit ?? row.contentFit,
    preview: options.preview ?? row.preview,
    mediaSize: row.mediaSize,
  };
}
