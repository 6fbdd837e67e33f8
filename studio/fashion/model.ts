import type { Canvas } from "@napi-rs/canvas";
import type { Wish } from "../picture/brief";
import { finish } from "../picture/finish";
import { drawFigure, drawGround, figureOf } from "./figure";

/** A picture of someone to dress, after a description. */
export function drawModel(wish: Wish): Canvas {
  const figure = figureOf(wish);
  const canvas = drawGround(figure);
  const pen = canvas.getContext("2d");
  pen.drawImage(drawFigure(figure), 0, 0);
  finish(pen, wish.width, wish.height, figure.mood);
  return canvas;
}
