import { FOOT, shapePet } from "../animals/pets";
import type { AnimalPose } from "../animals/pose";
import type { Pose } from "../figures/body";
import { type Brief, readBrief } from "../picture/brief";
import { onPicture } from "../renderer/camera";
import { createRandom } from "../renderer/random";
import { render } from "../renderer/render";
import { about, moved, type Place, placed, put, turned, within } from "../renderer/space";
import { createDancer, type Dancer, painted, SOLES } from "./dancers";
import type { Props } from "./signs";

/** Someone who takes part. */
export type Member = () => Dancer;

/** Someone who is painted after these words, in the light of a scene. */
export function paintedAs(
  text: string,
  { seed, mood }: Pick<Brief, "seed" | "mood">,
  props?: Props,
): Member {
  const brief = { ...readBrief(text, seed), mood };
  const { subject } = brief;
  if (subject.kind === "person") return () => createDancer(subject.person, props);
  if (subject.kind !== "animal") throw new Error(`nobody can dance as ${text}`);
  return () => createPet(subject, brief);
}

/** Animals are drawn so large that they fill a film as people do. */
const SIZE = 2.15;
const grown = within(moved(0, SOLES - SIZE * FOOT), turned(0, 0, 0, SIZE));

/** An animal that dances as far as it can follow people. */
function createPet(pet: Parameters<typeof shapePet>[0], brief: Brief): Dancer {
  const stand = ({ chest, hips, facing = 0 }: Pose, place: Place) => {
    const lean = about([0, FOOT, 0], turned(facing, 0, chest[2] + hips.turn[2]));
    const [aside, down] = hips.move;
    return within(place, within(grown, within(moved(0.5 * aside, Math.min(0, 0.6 * down)), lean)));
  };
  return {
    extent: { ...painted, top: SOLES - 1.75 * SIZE * FOOT, wide: 3 * SIZE },
    eyes: (pose, camera, place) => onPicture(camera, put(stand(pose, place), [0, 0, 0])),
    draw(pose, { width, height, camera, mood }, { open, shut }, place) {
      const making = { ...brief.colours, random: createRandom(brief.seed) };
      const parts = shapePet(pet, making, brief.seed, follow(pose, open, shut), 2 * camera.zoom);
      return render(width, height, camera, mood.light, placed(parts, stand(pose, place)));
    },
  };
}

/** Paws go up with the hands. */
function follow({ head, chest, hands: [left, right] }: Pose, open: number, blink: number) {
  const lifted = (height: number) => Math.max(0, Math.min(1, (0.7 - height) / 1.1));
  const [yaw, pitch, roll] = head;
  return {
    head: [yaw + chest[0], pitch, 1.4 * roll - chest[2]],
    wave: lifted(right[1]),
    other: lifted(left[1]),
    blink,
    open,
  } satisfies AnimalPose;
}
