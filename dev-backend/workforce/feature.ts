import type { Feature } from '../core/feature';

export const workforce: Feature = {};
