/*
 * Runs each gesture through both rules, start and release. The slip of 8 sits right on the limit
 * and isn't taken, since a drag must exceed it.
 */
import { closesSheet, takesDrag } from "./handleDrag";

it.each([
  ["a long way down", { dx: 0, dy: 60, vy: 0.1 }, true, true],
  ["a short way, fast", { dx: 0, dy: 40, vy: 0.8 }, true, true],
  ["a short way, slowly", { dx: 0, dy: 40, vy: 0.5 }, true, false],
  ["a fling upwards", { dx: 0, dy: -60, vy: -2 }, false, false],
  ["sideways", { dx: -31, dy: 9, vy: 0 }, false, false],
  ["a tap that slips", { dx: 2, dy: 8, vy: 0 }, false, false],
])("%s", (_, drag, isTaken, closes) => {
  expect(takesDrag(drag)).toBe(isTaken);
  expect(closesSheet(drag)).toBe(closes);
});
