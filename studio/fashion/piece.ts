import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";
import type { Garment } from "./sewing/cloth";

/** Tops and dresses hang from the shoulders, trousers and skirts from the waist. */
type PieceKind = "top" | "dress" | "trousers" | "skirt";

/** A sleeve as it lies on the picture of a garment, in centimetres. */
export interface Sleeve {
  /** Where it is sewn on: at the top of the shoulder and under the arm. */
  shoulder: Dot;
  armpit: Dot;
  /** The middle of its end. */
  end: Dot;
}

/** One garment without its ground, lying flat. */
export interface Piece {
  kind: PieceKind;
  picture: Canvas;
  /** The place between the shoulders, or the middle of the waist. */
  origin: Dot;
  /** So many dots are a centimetre. */
  scale: number;
  /** From the origin to the hem, in centimetres. */
  long: number;
  sleeves?: readonly [left: Sleeve, right: Sleeve];
  /** Where the legs of trousers part, in centimetres below the waist. */
  crotch?: number;
  /** A hood hangs on its back. */
  hood?: true;
  /** What is seen of another top where it is open; else that is a white shirt. */
  below?: Garment;
  /** Leather shoes go with it. */
  isFormal?: boolean;
  /** Half of its width in centimetres, so far below the origin. */
  half(down: number): number;
}

/** Whether a picture shows cloth at a place. */
export const isCovered = (picture: Canvas, x: number, y: number) =>
  picture.getContext("2d").getImageData(Math.round(x), Math.round(y), 1, 1).data[3]! > 128;
