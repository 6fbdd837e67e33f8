import { Impossible } from "../refusal";
import type { Picture } from "../renderer/paint";
import { isTrick, showsPhoto } from "./acts";
import { dancerOf, personOn, type Someone } from "./dancers";
import { needsEyes } from "./grimaces";
import { handInHand } from "./hands";
import { type Performance, photosOf, refuse } from "./order";
import { petOn } from "./pets";
import { createScene } from "./scene";
import { isOfHands } from "./signs";

/** Whether a face has no room at all beside it. */
const isAtSide = ({ photo, face: [x], size }: Someone) => Math.min(x, photo.width - x) < 1.5 * size;
const isChinCut = ({ photo, face: [, y], size }: Someone) => photo.height - y < size;

/** Whoever a photo cuts off may dance by themselves, but not beside someone else. */
function demandDancer(photo: Picture, { act, title = "" }: Performance, isAlone: boolean) {
  const person = personOn(photo);
  const someone = person ?? petOn(photo) ?? refuse();
  const { isCutAside, hips, photo: seen } = someone;
  if ((person && isAtSide(person)) || isChinCut(someone))
    throw new Impossible("脸太靠近照片边缘，一动就会出画，请换一张脸在中间的照片");
  if (!person && act === "together")
    throw new Impossible("宠物没法牵手，请换一张人物照片，或选择其他模版");
  const isFree = () => person && person.arms.length > 1 && dancerOf(person).arms.length > 1;
  if (isOfHands(title) && !isFree())
    throw new Impossible(
      "这支舞要用双手做动作，请换一张正面站立、双手自然垂在身体两侧、不贴着身体的单人照片，或选择其他舞蹈",
    );
  if (!isAlone && hips[1] > 1.2 * seen.height)
    throw new Impossible("双人合影要看到腰部，请换一张拍到半身的照片");
  if (!isAlone && isCutAside)
    throw new Impossible("照片的左右边缘切掉了主角，请换一张左右都拍全的照片");
}

function demandFace(photo: Picture, order: Performance) {
  const { act, title = "" } = order;
  const { hasHead, speaks, blinks } = createScene(photo, order);
  if (!hasHead || (!isTrick(act) && !speaks)) refuse();
  if (act === "grimace" && needsEyes(title) && !blinks)
    throw new Impossible("照片里没有看清双眼，请换一张睁着眼睛的正面照片");
}

/**
 * Whether an act can be played with these photos; fails in words for the user if not. That is seen at one look:
 * whoever is on them is cut out when the film is made.
 */
export async function canPerform(order: Performance): Promise<true> {
  const photos = await photosOf(order);
  for (const photo of photos)
    if (showsPhoto(order.act)) demandFace(photo, order);
    else demandDancer(photo, order, photos.length === 1);
  if (order.act === "together" && photos.length === 2) handInHand(photos);
  return true;
}
