import type { Feature } from '../core/feature';

export const insights: Feature = {};
