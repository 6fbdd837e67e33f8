import { muscleStrengths, type Sex } from "@/pictures/muscle/muscleTool";
import type { Job } from "../../studio/studio";

interface Strength {
  sex: Sex;
  strengthId: number;
}

/** How the studio is told of a strength. */
export const training = ({ sex, strengthId }: Strength) => ({
  isWoman: sex === 2,
  strength: strengthId / muscleStrengths[sex].length,
});

/** The example of a strength: someone painted, whose body was then made as strong. */
export const muscleExample = (strength: Strength) =>
  ({ kind: "athlete", ...training(strength), width: 420, height: 560 }) as const;

/** Every picture of the muscle page, by its address below "/muscle/". */
export const musclePictures = new Map<string, Job>(
  ([1, 2] as const).flatMap((sex) =>
    muscleStrengths[sex].map(({ id }): [string, Job] => [
      `${sex}-${id}.jpg`,
      muscleExample({ sex, strengthId: id }),
    ]),
  ),
);
