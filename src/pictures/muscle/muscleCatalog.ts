import { demand } from "@/core/records";
import { muscleStrengths } from "./muscleStrengths";

export const muscleCatalog = { profileId: 308, title: "照片增肌" };

export type Sex = 1 | 2;

const sexNames = { 1: "男性", 2: "女性" };

/** What the service does with a photo. */
export function muscleOperation(sex: Sex = 1, strengthId = 1) {
  const strength = muscleStrengths[sex].find(({ id }) => id === strengthId);
  demand(strength, "原增肌性别或强度尚未核验");
  return {
    ...muscleCatalog,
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
