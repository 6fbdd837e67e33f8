import type { Canvas } from "@napi-rs/canvas";
import { canvasOf, masked } from "../photos/mask";
import { copyOf } from "../renderer/paint";
import type { Order } from "./orders";
import { type Cover, regionFor } from "./regions";

/** Changes a photo, or gives another one. */
export type Step = (() => void) | (() => Canvas | Promise<Canvas>);
/** Looks whether a photo allows it. */
export type Prepare = (photo: Canvas, order: Order) => Step | Promise<Step>;

/** Any change of a whole photo, only where a cover is. */
export function within(photo: Canvas, cover: Cover, change: (photo: Canvas) => void) {
  const changed = copyOf(photo);
  change(changed);
  photo.getContext("2d").drawImage(masked(changed, canvasOf(cover, photo)), 0, 0);
}

/** A change that a part can have as well as the whole photo. */
export const anywhere =
  (change: (photo: Canvas, order: Order) => void): Prepare =>
  async (photo, order) => {
    const { spared, region } = order;
    const isWhole = region === "photo";
    if (isWhole && !spared) return () => change(photo, order);
    const find = await regionFor(photo, isWhole ? { ...order, region: spared!, which: [] } : order);
    return () => {
      const found = find();
      const cover = isWhole ? found.map((share) => 1 - share) : found;
      within(photo, cover, (copy) => change(copy, order));
    };
  };

/** The same where a part of a photo is found; what it does can look at all of it. */
export const onPart =
  (change: (photo: Canvas, part: Cover, order: Order) => void): Prepare =>
  async (photo, order) => {
    const find = await regionFor(photo, order);
    return () => change(photo, find(), order);
  };
