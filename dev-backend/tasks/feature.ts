import type { Feature } from '../core/feature';

export const tasks: Feature = {};
