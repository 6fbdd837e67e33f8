import type { Canvas } from "@napi-rs/canvas";
import type { Person } from "../figures/person";
import { finish } from "../picture/finish";
import { drawDressed, drawFigure, drawGround, figureOf, type Model } from "./figure";
import { bodiceOf, isPieced, layers, type Outfit, outfitOf } from "./outfit";

/** A picture of someone to dress, after a description, who wears what is given and else their own clothes. */
export function drawModel(wish: Model, worn: Outfit = {}): Canvas {
  const figure = figureOf(wish);
  const { person, mood } = figure;
  const isChanged = worn.top !== undefined || worn.bottom !== undefined;
  const canvas = drawGround(figure);
  const pen = canvas.getContext("2d");
  const someone =
    isChanged || isPieced(person)
      ? drawDressed(figure, layers(withOwn(wish, person, worn)))
      : drawFigure(figure);
  // What is to be bought isn't tinted.
  if (isChanged) finish(pen, wish.width, wish.height, mood);
  pen.drawImage(someone, 0, 0);
  if (!isChanged) finish(pen, wish.width, wish.height, mood);
  return canvas;
}

/** Whoever tries on something below the waist doesn't hide it with their own top. */
function withOwn({ text }: Model, person: Person, worn: Outfit): Outfit {
  const { top, bottom } = outfitOf(person, text);
  const isHidden = top && top !== bottom && worn.bottom;
  return { bottom, top: isHidden ? bodiceOf(top) : top, ...worn };
}
