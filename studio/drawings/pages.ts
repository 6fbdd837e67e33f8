import type { Canvas } from "@napi-rs/canvas";
import { drawComic } from "../pages/comic";
import { drawEmblem } from "../pages/emblems";
import { drawShopfront } from "../pages/layouts";
import type { Wish } from "../picture/brief";
import { pageIn, spokenIn, titleOf, toldIn } from "../picture/writing";
import { createPeople } from "../words/people";
import { readWish } from "../words/readWish";
import { drawChart } from "./chart";
import { chartIn } from "./chartIn";
import { drawFrame } from "./frame";
import { frameIn } from "./frameIn";
import { applyLook, looks } from "./looks";
import { type Drawing, lookFor } from "./told";

type Story = ReturnType<typeof spokenIn>;

/** What each picture of a comic tells, and the line that is read there. */
function storyIn(text: string): Story | undefined {
  if (!text.includes("漫画")) return undefined;
  const spoken = spokenIn(text);
  const told = spoken.length < 3 ? toldIn(text) : spoken;
  return told.length < 3 ? undefined : told;
}

/** Some prompts ask for more than a picture: a name as an emblem, a shop with its sign, a comic, a chart, a frame. */
export const isPage = ({ text, reference, who, scene }: Wish & Drawing): boolean =>
  !reference &&
  !who &&
  (pageIn(text) ?? storyIn(text) ?? (scene ? undefined : (chartIn(text) ?? frameIn(text)))) !==
    undefined;

export function drawPage({ look, ...wish }: Wish & Drawing): Canvas {
  const { text, scene, seed } = wish;
  const page = pageIn(text);
  const story = page ? undefined : storyIn(text);
  if (story) return drawStory({ look, ...wish }, story);
  const chart = page || scene ? undefined : chartIn(text);
  if (chart) return drawChart(wish, chart, lookFor(look, text));
  const framing = page ? undefined : frameIn(text);
  const title = page ? titleOf(text, seed).title : "";
  const draw = page === "name" ? drawEmblem : drawShopfront;
  const canvas = framing ? drawFrame(wish, framing) : draw({ ...wish, text: scene ?? text, title });
  applyLook(canvas, looks[look], seed, { title });
  return canvas;
}

function drawStory({ look, scene, ...wish }: Wish & Drawing, told: Story): Canvas {
  const { text } = wish;
  const [hero] = createPeople(text).rolesIn(readWish(text));
  const story = [hero?.word.text ?? text, ...told.map(({ before }) => before)];
  const title = told.map(({ line }) => line).join("\n");
  const hand = look === "clear" || look === "soft" ? undefined : looks[look];
  return drawComic({ ...wish, text: scene ?? story.join("；"), title }, hand);
}
