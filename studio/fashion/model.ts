import type { Canvas } from "@napi-rs/canvas";
import { finish } from "../picture/finish";
import { drawDressed, drawFigure, drawGround, figureOf, type Model } from "./figure";
import { isPieced, layers, type Outfit, wornBy } from "./outfit";

/** A picture of someone to dress, after a description, who wears what is given and else their own clothes. */
export function drawModel(wish: Model, worn: Outfit = {}): Canvas {
  const figure = figureOf(wish);
  const { person, mood } = figure;
  const isChanged = worn.top !== undefined || worn.bottom !== undefined;
  const canvas = drawGround(figure);
  const pen = canvas.getContext("2d");
  const someone =
    isChanged || isPieced(person)
      ? drawDressed(figure, layers(wornBy(person, wish.text, worn)))
      : drawFigure(figure);
  // What is to be bought isn't tinted.
  if (isChanged) finish(pen, wish.width, wish.height, mood);
  pen.drawImage(someone, 0, 0);
  if (!isChanged) finish(pen, wish.width, wish.height, mood);
  return canvas;
}
