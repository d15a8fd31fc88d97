import type { Feature } from '../core/feature';

export const attendance: Feature = {};
