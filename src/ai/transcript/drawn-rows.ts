/** Which rows of a long list are drawn; the others only take up room. All is counted from the end. */
type Drawn = {
  /** How many rows after the drawn ones aren't. */
  newer: number;
  count: number;
  /** The room of those that aren't. */
  below: number;
  above: number;
};

/** They are more than fit, so that a list opens in one go. */
export const FIRST_DRAWN: Drawn = { newer: 0, count: 15, below: 0, above: 0 };

/** The assumed height of a row that was never drawn. */
const USUAL_HEIGHT = 160;

/** Draws what is seen and a good deal around it: the same as now, as long as that is enough. */
export function drawnRows(
  now: Drawn,
  items: { id: string }[],
  heights: Map<string, number>,
  fromEnd: number,
  height: number,
): Drawn {
  const next = { newer: 0, count: 0, below: 0, above: 0 };
  // In steps, or each movement would draw anew.
  const step = height / 2;
  const from = (Math.floor(fromEnd / step) - 3) * step;
  const to = (Math.ceil((fromEnd + height) / step) + 3) * step;
  let place = 0;
  for (let index = items.length - 1; index >= 0; index--) {
    const room = heights.get(items[index]?.id ?? '') ?? USUAL_HEIGHT;
    if (place + room < from) {
      next.newer++;
      next.below += room;
    } else if (place <= to) next.count++;
    else next.above += room;
    place += room;
  }
  const isSame = (Object.keys(next) as (keyof Drawn)[]).every((key) => next[key] === now[key]);
  return isSame ? now : next;
}
