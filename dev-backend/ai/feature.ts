import type { Feature } from '../core/feature';

export const ai: Feature = {};
