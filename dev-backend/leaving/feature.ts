import type { Feature } from '../core/feature';

export const leaving: Feature = {};
