import { demand } from "@/core/records";
import { homeTools } from "@/home/tools";

export const muscleTool = { profileId: 308, noun: "增肌", title: homeTools[308].title };

export type Sex = 1 | 2;

const numbered = (names: string[]) => names.map((name, index) => ({ id: index + 1, name }));

/** How strong a body can be made, by sex: 1 for men, 2 for women. Records name a row by its id. */
export const muscleStrengths = {
  1: numbered(["紧实线条", "健身有成", "肌肉型男", "健美冠军"]),
  2: numbered(["紧致线条", "马甲线条", "健身达人", "力量女王"]),
};

const sexNames = { 1: "男性", 2: "女性" };

/** What the service does with a photo. Both sides compare it as text, so the order counts. */
export function muscleOperation(sex: Sex = 1, strengthId = 1) {
  const strength = muscleStrengths[sex].find(({ id }) => id === strengthId);
  demand(strength, "原增肌性别或强度尚未核验");
  return {
    profileId: muscleTool.profileId,
    title: muscleTool.title,
    sex,
    sexName: sexNames[sex],
    strengthId,
    strengthName: strength.name,
  };
}

/** The example picture of a strength. */
export const muscleExample = ({ sex, strengthId }: { sex: Sex; strengthId: number }) => ({
  kind: "muscle-effect",
  id: sex,
  index: strengthId - 1,
});
