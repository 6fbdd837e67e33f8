import { Impossible } from "../refusal";
import { blank, type Picture } from "../renderer/paint";
import { handAt, personOn, type Someone } from "./dancers";
import { refuse } from "./order";

/** Two people, each of whom has a hand free for the other: the first one stands on the left. */
export function handInHand(photos: readonly Picture[]): Someone[] {
  const people = photos.map((photo) => personOn(photo) ?? refuse());
  const pairs = [people, people.toReversed()];
  const found =
    pairs.find(([left, right]) => left && right && handAt(left, 1) && handAt(right, -1)) ??
    pairs.map(facing).find((pair) => pair !== undefined);
  if (found) return found;
  throw new Impossible(
    "要牵手，就要看得到手：请给两个人各选一张站着、有一只手臂自然垂在身边的照片",
  );
}

/** The same two, as in a mirror where their free hand is on the other side. */
function facing([left, right]: readonly Someone[]): Someone[] | undefined {
  const one = left && (handAt(left, 1) ? left : mirrored(left)),
    other = right && (handAt(right, -1) ? right : mirrored(right));
  return one && other && handAt(one, 1) && handAt(other, -1) ? [one, other] : undefined;
}

function mirrored({ photo }: Someone): Someone | undefined {
  const pen = blank(photo.width, photo.height);
  pen.translate(photo.width, 0);
  pen.scale(-1, 1);
  pen.drawImage(photo, 0, 0);
  return personOn(pen.canvas);
}
