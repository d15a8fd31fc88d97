/** A failure that a test sets for the calls that match. */
export interface Fault {
  /** By default any method. */
  method?: string;
  /** A path below the API's root. "*" matches one segment, "**" the rest. */
  path: string;
  /** The number of calls that fail. By default all. */
  times?: number;
  delayMs?: number;
  /** The call waits for this promise. */
  until?: Promise<void>;
  /** Answers with this status and `body` instead of handling the call. */
  status?: number;
  body?: unknown;
  /** "request": the call never arrives. "reply": it is handled, but its answer is lost. "body": its answer is empty. */
  drop?: 'request' | 'reply' | 'body';
}

/** The caller gets no answer. */
export class ConnectionCut extends TypeError {
  constructor() {
    super('Network request failed');
  }
}

function matches(fault: Fault, method: string, path: string): boolean {
  const pattern = fault.path.replaceAll(/\*+/g, (stars) => (stars === '*' ? '[^/]+' : '.*'));
  return (fault.method ?? method) === method && new RegExp(`^${pattern}$`).test(path);
}

export function createFaults() {
  let faults: Fault[] = [];
  return {
    set(list: Fault[]) {
      faults = list.map((fault) => ({ ...fault }));
    },
    /** The first fault that matches this call. It counts as used. */
    take(method: string, path: string): Fault | undefined {
      const fault = faults.find((candidate) => candidate.times !== 0 && matches(candidate, method, path));
      if (fault?.times) fault.times -= 1;
      return fault;
    },
  };
}
