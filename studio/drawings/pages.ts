import type { Canvas } from "@napi-rs/canvas";
import { drawComic } from "../pages/comic";
import { drawEmblem } from "../pages/emblems";
import { drawShopfront } from "../pages/layouts";
import type { Wish } from "../picture/brief";
import { pageIn, shopIn, spokenIn, titleOf, toldIn } from "../picture/writing";
import { createPeople } from "../words/people";
import { readWish } from "../words/readWish";
import { applyLook, looks } from "./looks";
import type { Drawing } from "./told";

/** What each picture of a comic tells, and the line that is read there. */
function storyIn(text: string) {
  if (!text.includes("漫画")) return undefined;
  const spoken = spokenIn(text);
  const told = spoken.length < 3 ? toldIn(text) : spoken;
  return told.length < 3 ? undefined : told;
}

/** Some prompts ask for more than a picture: a name as an emblem, a shop with its sign, a comic with its lines. */
export const isPage = ({ text, reference, who }: Wish & Drawing): boolean =>
  !reference && !who && (pageIn(text) ?? storyIn(text)) !== undefined;

export function drawPage({ scene, look, ...wish }: Wish & Drawing): Canvas {
  const { text, seed } = wish;
  const page = pageIn(text);
  if (page) {
    const title = page === "name" ? titleOf(text, seed).title : shopIn(text);
    const draw = page === "name" ? drawEmblem : drawShopfront;
    const canvas = draw({ ...wish, text: scene ?? text, title });
    applyLook(canvas, looks[look], seed, { title });
    return canvas;
  }
  const told = storyIn(text) ?? [];
  const [hero] = createPeople(text).rolesIn(readWish(text));
  const story = [hero?.word.text ?? text, ...told.map(({ before }) => before)];
  const title = told.map(({ line }) => line).join("\n");
  const hand = look === "clear" || look === "soft" ? undefined : looks[look];
  return drawComic({ ...wish, text: scene ?? story.join("；"), title }, hand);
}
