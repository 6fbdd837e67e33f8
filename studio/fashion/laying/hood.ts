import { copyOf, meanOf } from "../../renderer/paint";
import { isCovered, type Piece } from "../piece";

/** On a table a hood lies above the shoulders; on a body it hangs behind them. */
export function withoutHood(piece: Piece): Piece {
  const { picture, scale } = piece;
  const [axis, neck] = piece.origin;
  const hasHood = [-5, 0, 5].every((x) => isCovered(picture, axis + x * scale, neck - 9 * scale));
  if (!hasHood) return piece;
  const canvas = copyOf(picture);
  canvas.getContext("2d").clearRect(0, 0, canvas.width, neck);
  const hood = meanOf(picture, axis + 10 * scale, neck + 8 * scale, 5 * scale, 5 * scale);
  return { ...piece, picture: canvas, hood };
}
