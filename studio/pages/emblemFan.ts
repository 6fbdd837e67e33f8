import { css, tone } from "../renderer/colour";
import { range } from "../renderer/curves";
import { disc, flow } from "../renderer/paint";
import {
  backdrop,
  behind,
  cream,
  gold,
  ink,
  raised,
  type Sheet,
  seal,
  writeSign,
} from "./emblemMaking";

/** How far it is open to each side of its middle. */
const HALF = 1.1;
const [left, right] = [-Math.PI / 2 - HALF, -Math.PI / 2 + HALF];

interface Fan extends Sheet {
  /** Where all ribs meet. */
  foot: number;
  /** How far from there its paper begins and ends. */
  near: number;
  far: number;
}

function tracePaper({ pen, x, foot, near, far }: Fan) {
  pen.beginPath();
  pen.arc(x, foot, far, left, right);
  pen.arc(x, foot, near, right, left, true);
  pen.closePath();
}

function drawRibs({ pen, x, foot }: Fan, long: number) {
  const count = 12;
  for (const rib of range(count)) {
    const angle = left + (rib / (count - 1)) * 2 * HALF;
    const tip = [x + Math.cos(angle) * long, foot + Math.sin(angle) * long] as const;
    pen.stroke(flow([[x, foot], tip]));
  }
}

/** The landscape on the paper, and the shade of its folds. */
function paintPaper(fan: Fan) {
  const { pen, x, foot, far, size } = fan;
  raised(fan, () => {
    tracePaper(fan);
    pen.fillStyle = css(cream);
    pen.fill();
  });
  pen.save();
  tracePaper(fan);
  pen.clip();
  pen.globalAlpha = 0.55;
  pen.drawImage(backdrop(fan), x - far, foot - far, far * 2, far * 2.66);
  pen.globalAlpha = 0.18;
  pen.lineWidth = size * 0.03;
  drawRibs(fan, far);
  pen.restore();
}

/** A folding fan with a landscape. */
export function drawFan(sheet: Sheet) {
  const { pen, x, y, size, width } = sheet;
  behind(sheet, tone(0.3, 0.05, 40), 0.35, 0.014);
  const foot = y + size * 0.95;
  const far = Math.min(size * 1.85, (width * 0.49) / Math.sin(HALF));
  const fan = { ...sheet, foot, far, near: far * 0.36 };
  paintPaper(fan);
  pen.strokeStyle = css(tone(0.35, 0.06, 45));
  pen.lineWidth = size * 0.045;
  drawRibs(fan, fan.near);
  disc(pen, x, foot, size * 0.07, gold);
  writeSign({ ...sheet, y: foot - far * 0.67 }, far * 0.56, css(ink, 0.95));
  seal(sheet, x + far * 0.44, foot - far * 0.52, size * 0.1, "氏");
}
