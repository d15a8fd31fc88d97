/** What a test wants to go wrong with the calls that match. */
export interface Fault {
  /** Any method where none is named. */
  method?: string;
  /** A path below the API's root; "*" stands for one segment, "**" for any rest. */
  path: string;
  /** How many calls it hits; all of them where no number is given. */
  times?: number;
  delayMs?: number;
  /** It is on its way until then. */
  until?: Promise<void>;
  /** Answers with this status, and `body`, in place of handling the call. */
  status?: number;
  body?: unknown;
  /**
   * Cuts the connection: before the call is handled, or after it but before the answer. Or the answer arrives with nothing
   * in it.
   */
  drop?: 'request' | 'reply' | 'body';
}

export class ConnectionCut extends TypeError {
  constructor() {
    super('Network request failed');
  }
}

function matches(fault: Fault, method: string, path: string): boolean {
  if (fault.method && fault.method.toUpperCase() !== method) return false;
  const pattern = fault.path
    .split('**')
    .map((stretch) =>
      stretch
        .split('*')
        .map((text) => text.replaceAll(/[.+?^${}()|[\]\\]/g, '\\$&'))
        .join('[^/]+'),
    )
    .join('.*');
  return new RegExp(`^${pattern}$`).test(path);
}

export function createFaults() {
  let faults: Fault[] = [];
  return {
    set(list: Fault[]) {
      faults = list.map((fault) => ({ ...fault }));
    },
    add(fault: Fault) {
      faults.push({ ...fault });
    },
    /** The first fault that hits this call; it counts as used. */
    take(method: string, path: string): Fault | undefined {
      const fault = faults.find((candidate) => candidate.times !== 0 && matches(candidate, method, path));
      if (fault?.times) fault.times -= 1;
      return fault;
    },
  };
}
