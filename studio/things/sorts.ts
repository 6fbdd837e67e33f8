/** "西瓜葡萄草莓" are three, "草莓蛋糕" is one. */
export const fruit = /[🥟🍒🍎🍑🍉🍓🍇🍌🍍🥭🍋🍊🥝🫐🍐🍈🥥]/u;

/** What lives in water. */
export const fish = /beast [🐟🐠🐡🦈🐋🐬🐢🐙🪼🦑🦐]/u;
