import type { Feature } from '../core/feature';

export const wallet: Feature = {};
