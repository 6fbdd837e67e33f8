/** "西瓜葡萄草莓" are three, "草莓蛋糕" is one. */
export const fruit = /persimmon|[🥟🍒🍎🍑🍉🍓🍇🍌🍍🥭🍋🍊🥝🫐🍐🍈🥥]/u;

/** What one also sees cut in two, and its half. */
export const halves = {
  "toy 🍎": "half toy 🍎",
  "toy 🍊": "half toy 🍊",
  "toy 🍑": "half toy 🍑",
  "toy 🥭": "half toy 🥭",
  "toy 🍐": "half toy 🍐",
} as const;

/** What lives in water. */
export const train = /[🚂🚆🚇🚄🚃🚋]/u;
export const fish = /beast [🐟🐠🐡🦈🐋🐬🐢🐙🪼🦑🦐]/u;

/** Flowers of one kind, for a vase or a pot: "peonies". */
export const isPosy = (name: string) => /^(?:bouquet|[a-z]+s)$/.test(name);

/** What is drunk stands beside what is eaten. */
export const drinks =
  /^(?:tea|liddedBowl|coffee|americano|icedCoffee|juice|plumJuice|lemonade|matcha|[a-z]*[bB]ottle|cup|glass|toy [🥛🍵🧋🍷🍺🥤🍶🥂🍸🥃🧃])$/u;
