/** What can't be made, in words for whoever ordered it. */
export class Impossible extends Error {}
