const numbered = (names: string[]) => names.map((name, index) => ({ id: index + 1, name }));

/** How strong a body can be made, by sex: 1 for men, 2 for women. Records name a row by its id. */
export const muscleStrengths = {
  1: numbered(["紧实线条", "健身有成", "肌肉型男", "健美冠军"]),
  2: numbered(["紧致线条", "马甲线条", "健身达人", "力量女王"]),
};
