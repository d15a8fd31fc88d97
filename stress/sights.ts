/** What somebody decides on or changes, by name: "left to pay", "barcode". */
export type Facts = Record<string, unknown>;

/** A press that pays, hands over, approves or saves something that others change too. */
export interface Press {
  /** In words, for whoever reads of a mistake. */
  what: string;
  /** All that it rests on or changes, as the backend has it at this moment. */
  now: () => Facts;
  /** What the user has seen of that. Where an own try got no answer, either may stand by now. */
  seen: Record<string, unknown[]>;
  /** The calls by which the app can look at it. */
  look: RegExp;
}

/** What came of a press. */
export interface Watched extends Press {
  /** What the app has read since. */
  looks: Facts[];
  /** The last of that before it sent anything. */
  sentOn?: Facts;
  /** What its calls have changed: one of them, if all is well. */
  effects: Facts[];
}

/** The same facts, each with one value that was seen. */
export const asSeen = (facts: Facts): Press['seen'] =>
  Object.fromEntries(Object.entries(facts).map(([name, value]) => [name, [value]]));

/**
 * Compares, for each press on a phone, what its user saw with what the backend had when it carried it out. Nothing else
 * may be changed, and nothing that had changed since. What others do after the app's last look, while the call is on its
 * way, only the backend could refuse: such cases are counted apart.
 */
export function createSights() {
  const mistakes: string[] = [];
  let current: Watched | undefined;
  let presses = 0;
  let late = 0;

  function judge({ what, seen, sentOn, effects }: Watched, before: Facts, after: Facts) {
    const changed = Object.keys(after).filter((name) => after[name] !== before[name]);
    if (changed.length) effects.push(after);
    const wrong = changed.filter((name) => !seen[name]?.includes(before[name]));
    if (!wrong.length) return;
    if (sentOn && wrong.every((name) => sentOn[name] !== before[name])) {
      late += 1;
      return;
    }
    const words = wrong.map((name) => {
      const known = seen[name] ? `seen was ${seen[name].join(' or ')}` : 'which its user has not touched';
      return `"${name}" went from ${before[name]} to ${after[name]}, ${known}`;
    });
    mistakes.push(`${what}: ${words.join('; ')}.`);
  }

  return {
    mistakes,
    get presses() {
      return presses;
    },
    /** So often somebody else was just quicker than the phone's call. */
    get late() {
      return late;
    },
    press(press: Press): Watched {
      presses += 1;
      current = { ...press, looks: [], effects: [] };
      return current;
    },
    /** The user has heard what came of it: whatever leaves the phone from now on is for something else. */
    end() {
      current = undefined;
    },
    /** A call leaves the phone: for the press under way, whenever it arrives. */
    follow(method: string, url: string) {
      const press = current;
      const isWrite = method !== 'GET';
      if (press && isWrite) press.sentOn ??= press.looks.at(-1);
      let found: Facts = {};
      return {
        async atBackend<Result>(handle: () => Promise<Result>): Promise<Result> {
          if (!press) return handle();
          found = press.now();
          const result = await handle();
          if (isWrite) judge(press, found, press.now());
          return result;
        },
        answered() {
          if (!isWrite && press?.look.test(url)) press.looks.push(found);
        },
      };
    },
  };
}

export type Sights = ReturnType<typeof createSights>;
