import type { Feature } from '../core/feature';

export const hiring: Feature = {};
