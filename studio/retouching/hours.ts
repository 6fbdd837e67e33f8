import type { Canvas } from "@napi-rs/canvas";
import { Impossible } from "../refusal";
import { meanOf } from "../renderer/paint";
import { fall, relight, seasonIn, turnTo } from "./light";
import { type Order, refuse } from "./orders";

export const moodIn = ({ scene }: Order) =>
  scene.findLast(({ meaning }) => meaning?.draws.mood)?.meaning?.draws.mood;

/** By day a photo has more light than this on average. */
const dark = 0.1;

/** What makes it another hour, season or weather on a photo. */
export function lightIn(seen: Canvas, order: Order): (photo: Canvas) => void {
  const words = order.scene.map(({ text }) => text).join("");
  const season = seasonIn(words);
  if (season) return (photo) => turnTo(photo, season);
  if (order.scene.some(({ meaning }) => meaning?.draws.weather === "rain"))
    return (photo) => {
      relight(photo, "rain");
      fall(photo, "rain");
    };
  const mood = moodIn(order);
  if (mood === "day" && meanOf(seen, 0, 0, seen.width, seen.height)[1] < dark)
    throw new Impossible("晚上的照片变不成白天，可以试试“调亮一点”");
  return mood ? (photo) => relight(photo, mood) : refuse(order);
}
