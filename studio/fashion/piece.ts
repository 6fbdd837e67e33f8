import type { Canvas } from "@napi-rs/canvas";
import type { Dot } from "../renderer/paint";

/** Tops and dresses hang from the shoulders, trousers and skirts from the waist. */
type PieceKind = "top" | "dress" | "trousers" | "skirt";

/** The right sleeve as it lies on the picture of a garment, in centimetres. */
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
  sleeves?: readonly [left: Sleeve, right: Sleeve];
  /** Where the legs of trousers part, in centimetres below the waist. */
  crotch?: number;
  /** Half of its width in centimetres, so far below the origin. */
  half(down: number): number;
}
