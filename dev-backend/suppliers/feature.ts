import type { Feature } from '../core/feature';

export const suppliers: Feature = {};
