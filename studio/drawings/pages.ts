import type { Canvas } from "@napi-rs/canvas";
import { drawComic } from "../pages/comic";
import { drawEmblem } from "../pages/emblems";
import { drawShopfront } from "../pages/layouts";
import type { Wish } from "../picture/brief";
import { pageIn, spokenIn, titleOf, toldIn } from "../picture/writing";
import { createPeople } from "../words/people";
import { readWish } from "../words/readWish";
import { type Drawing, lookFor } from "./briefOf";
import { drawChart } from "./chart";
import { chartIn } from "./chartIn";
import { drawFrame } from "./frame";
import { frameIn } from "./frameIn";
import { applyLook, looks } from "./looks";

type Story = ReturnType<typeof spokenIn>;

/** What each picture of a comic tells, and the line that is read there. */
function storyIn(text: string): Story | undefined {
  if (!text.includes("漫画")) return undefined;
  const spoken = spokenIn(text);
  const told = spoken.length < 3 ? toldIn(text) : spoken;
  return told.length < 3 ? undefined : told;
}

/** Draws what is more than a picture: a name as an emblem, a shop with its sign, a comic, a chart, a frame. */
export function pageFor({ look, ...wish }: Wish & Drawing): (() => Canvas) | undefined {
  const { text, scene, seed, reference, who } = wish;
  if (reference || who) return undefined;
  const inLook = (canvas: Canvas, title = "") => {
    applyLook(canvas, looks[look], seed, { title });
    return canvas;
  };
  const page = pageIn(text);
  if (page) {
    const { title } = titleOf(text, seed);
    const draw = page === "name" ? drawEmblem : drawShopfront;
    return () => inLook(draw({ ...wish, text: scene ?? text, title }), title);
  }
  const story = storyIn(text);
  if (story) return () => drawStory({ look, ...wish }, story);
  if (scene) return undefined;
  const chart = chartIn(text);
  if (chart) return () => drawChart(wish, chart, lookFor(look, text));
  const framing = frameIn(text);
  return framing && (() => inLook(drawFrame(wish, framing)));
}

function drawStory({ look, scene, ...wish }: Wish & Drawing, told: Story): Canvas {
  const { text } = wish;
  const [hero] = createPeople(text).rolesIn(readWish(text));
  const story = [hero?.word.text ?? text, ...told.map(({ before }) => before)];
  const title = told.map(({ line }) => line).join("\n");
  const hand = look === "clear" || look === "soft" ? undefined : looks[look];
  return drawComic({ ...wish, text: scene ?? story.join("；"), title }, hand);
}
