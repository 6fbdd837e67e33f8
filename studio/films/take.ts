import type { Canvas } from "@napi-rs/canvas";
import type { Weather } from "../picture/air/air";
import type { Brief } from "../picture/brief";
import type { Layers } from "../picture/picture";
import type { Dot } from "../renderer/paint";
import type { Act, Posing } from "./acting";
import type { Caption, Letters } from "./captions";
import type { Handiwork } from "./handiwork/handiwork";
import type { Soundtrack } from "./soundtrack";

/** A part of a film that is seen from one place. */
export type Take = {
  brief: Brief;
  seconds: number;
  act: Act;
  /** How near the camera is when it begins and when it ends; 1 shows the whole picture. */
  near: readonly [number, number];
  /** How it follows the one before it. */
  enters: "cut" | "fade" | "melt" | "flash";
  /** Walks past the scene. */
  passes?: boolean;
  /** Comes into the picture at one side and leaves it at the other. */
  crosses?: boolean;
  /** Which part of their way that is, where another take shows the rest; 0 to 1. */
  way?: readonly [number, number];
  posing?: Posing;
  /** Who only comes there, by their place among all, and stays. */
  comesIn?: readonly number[] | undefined;
  isLeaving?: boolean;
  /** Somebody else speaks, who isn't seen. */
  isMute?: boolean;
  /** What stays where it is when the camera comes nearer, in parts of the picture. */
  focus?: Dot;
  /** How far the camera goes across and down, in parts of the picture. */
  drift?: readonly [number, number];
  /** What hands do to a thing. */
  work?: Handiwork | undefined;
  /** What falls or flies, where that isn't left to the place and hour. */
  weather?: Weather;
  /** What is seen in place of the painted scene. */
  layers?(width: number, height: number): Layers;
  /** The same where someone on it lives, who opens their mouth so far at each second. */
  living?(
    width: number,
    height: number,
    mouth: (time: number) => number,
  ): ((time: number) => Canvas) | undefined;
};

/** Shows one part of a take after the other, each for its seconds and with what changes then. */
export const inParts = (
  take: Take,
  ...parts: readonly (readonly [number, Partial<Take>?])[]
): Take[] => parts.map(([seconds, change]) => ({ ...take, ...change, seconds }));

/** All that is decided before a film is shot. */
export interface Production extends Soundtrack {
  takes(): readonly Take[];
  captions: readonly Caption[];
  letters?: Letters;
  /** What its pictures show, in words. */
  seen: readonly Caption[];
}
