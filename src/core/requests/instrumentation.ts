/** The place to measure backend calls from; nothing is measured at present. */
export function installApiPerformanceInstrumentation() {}
