/** What can't be made, in words for whoever ordered it. */
export class Impossible extends Error {}

/** Whether something would be done, and not refused. */
export function isAllowed(ask: () => unknown): boolean {
  try {
    ask();
    return true;
  } catch (error) {
    if (error instanceof Impossible) return false;
    throw error;
  }
}
