type Slots = Record<string, string>;

/** Decides the same for the same seed, so that a script survives a restart of the service. */
export function createChoice(seed: number) {
  let state = (seed % 2147483646) + 1;
  return <Option>(options: readonly Option[]): Option => {
    state = (state * 48271) % 2147483647;
    const [first] = options;
    const option = options[Math.floor((state / 2147483647) * options.length)] ?? first;
    if (option === undefined) throw new Error("there is nothing to choose from");
    return option;
  };
}
export type Choice = ReturnType<typeof createChoice>;

/** Takes one of "{this|that}", and puts what the slots hold in the place of their names: "<hero>". */
export function phrase(text: string, slots: Slots, choose: Choice): string {
  const chosen = text.replace(/\{([^{}]*)\}/g, (_, options: string) => choose(options.split("|")));
  return chosen.replace(/<(\w+)>/g, (_, name: string) => slots[name] ?? "");
}
