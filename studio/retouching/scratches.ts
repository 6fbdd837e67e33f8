import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Mat } from "@techstark/opencv-js";
import { isOneTone } from "../photos/levels";
import type { Keep, OpenCv } from "../photos/openCv";
import { type Face, findAllFaces, sizeOf } from "../photos/sight";
import type { Dot } from "../renderer/paint";
import { learned } from "./learned";

/** Tells how surely each dot is damaged: 0 is as likely as not. */
const seeDamage = learned({ file: "damage.onnx", times: 1, side: 480, rim: 48 });

/** The longer side at which damage looks as the network knows it. */
const small = 650,
  large = 1100;

/** How sure it has to be on a worn print, and on any other photo. */
const old = 1.4,
  other = 2.5;

/** The network is quite sure of so much on a worn print: of all dots, times of what it suspects. */
const worn = 0.00045,
  quite = 5;

/** So long is what tells a thin scratch, in so many directions. */
const long = 61,
  turns = 30,
  gap = 4;

/** So much it has to stand out from the grain, and so likely it has to be with what the network says. */
const faint = 0.6,
  likely = 1.2;

/** Damage in an eye stands out so many times more than grain. */
const plain = 2;

/** Dust stands out so many times more than grain. It is small. */
const dusty = 4.5,
  grain = 9;

interface Scratches {
  /** What the network is sure of. */
  clear: Mat;
  /** With thin scratches and dust. */
  all: Mat;
  /** Whether a dot of the photo lies in someone's eye. */
  isInEye(x: number, y: number): boolean;
}

/** Covers scratches, dust and whatever else lies on a photo and not in it. */
export function scratchesOn(cv: OpenCv, keep: Keep, photo: Canvas): Scratches {
  const longest = Math.max(photo.width, photo.height);
  const scale = Math.min(large, Math.max(small, longest)) / longest;
  const seen = createCanvas(Math.ceil(photo.width * scale), Math.ceil(photo.height * scale));
  const pen = seen.getContext("2d");
  pen.imageSmoothingQuality = "high";
  pen.drawImage(photo, 0, 0, seen.width, seen.height);
  const [sure] = seeDamage(seen).parts as [Float32Array];
  const clear = keep(new cv.Mat(seen.height, seen.width, cv.CV_8U));
  clear.data.set(sure.map((value) => (value > 0 ? 255 : 0)));
  const isOld = isOneTone(pen.getImageData(0, 0, seen.width, seen.height).data);
  const [certain, suspect] = [quite, 0].map(
    (least) => sure.filter((value) => value > least).length,
  );
  const isWorn = isOld && certain! ** 2 > worn * suspect! * sure.length;
  keepSure(cv, keep, clear, sure, isWorn ? old : other);
  const apart = apartFromGrain(cv, keep, seen);
  const faces = findAllFaces(seen);
  const all = keep(clear.clone());
  if (isWorn) {
    addThin(cv, keep, all, sure, apart, faces);
    addDust(cv, keep, all, sure, apart);
  }
  for (const cover of [clear, all]) {
    spareEyes(cv, keep, cover, apart, faces);
    cv.dilate(cover, cover, keep(cv.Mat.ones(3, 3, cv.CV_8U)));
    cv.resize(cover, cover, new cv.Size(photo.width, photo.height), 0, 0, cv.INTER_NEAREST);
  }
  const isInEye = (x: number, y: number) =>
    faces.some((face) => farFromEye(face, x * scale, y * scale) < 0.24);
  return { clear, all, isInEye };
}

/** How many times more than the grain around it each dot is lighter, or darker, than what is near. */
function apartFromGrain(cv: OpenCv, keep: Keep, photo: Canvas): Float32Array {
  const { width, height } = photo;
  const light = keep(cv.matFromImageData(photo.getContext("2d").getImageData(0, 0, width, height)));
  cv.cvtColor(light, light, cv.COLOR_RGBA2GRAY);
  const [near, usual] = [keep(new cv.Mat()), keep(new cv.Mat())];
  // Edges stay in it, lines and grains don't.
  cv.medianBlur(light, near, 7);
  cv.absdiff(light, near, usual);
  usual.convertTo(usual, cv.CV_32F);
  cv.blur(usual, usual, new cv.Size(25, 25));
  const [own, even] = [light.data, near.data];
  return usual.data32F.map((value, dot) => (own[dot]! - even[dot]!) / (value + 0.7));
}

/**
 * Of thin scratches the network sees some dashes only. What lies in line with them is damage as well, if it is
 * lighter, or darker, than what is on both sides.
 */
function addThin(
  cv: OpenCv,
  keep: Keep,
  cover: Mat,
  sure: Float32Array,
  apart: Float32Array,
  faces: Face[],
) {
  const { cols: width, rows: height } = cover;
  const [hints, lights, line] = [
    keep(new cv.Mat(height, width, cv.CV_32F)),
    keep(new cv.Mat(height, width, cv.CV_32F)),
    keep(new cv.Mat(long, long, cv.CV_32F)),
  ];
  const [hinted, lit] = [keep(new cv.Mat()), keep(new cv.Mat())];
  hints.data32F.set(sure.map((value) => Math.min(3, Math.max(-7, value))));
  lights.data32F.set(apart.map((value) => Math.min(3, Math.max(-3, value))));
  const half = (long - 1) / 2;
  for (let turn = 0; turn < turns; turn++) {
    const [x, y] = [Math.cos((turn * Math.PI) / turns), Math.sin((turn * Math.PI) / turns)];
    line.data32F.fill(0);
    for (let at = -half; at <= half; at++)
      line.data32F[Math.round(half + at * y) * long + Math.round(half + at * x)] = 1 / long;
    cv.filter2D(hints, hinted, cv.CV_32F, line);
    cv.filter2D(lights, lit, cv.CV_32F, line);
    const [hint, light] = [hinted.data32F, lit.data32F],
      broken = cover.data;
    for (let dot = 0; dot < broken.length; dot++) {
      const much = Math.abs(light[dot]!);
      const sum = hint[dot]! + 3 * much;
      if (much < faint || sum < likely || hint[dot]! < -5) continue;
      const face = faces.find((one) => isOn(one, dot % width, Math.floor(dot / width)));
      // Nothing may be lost of a face: there the network has to see more of it.
      if (face && hint[dot]! < (isAcross(face, x, y) ? -1 : -3)) continue;
      // A scratch that bends a little would be left in dashes.
      for (let at = -gap; at <= gap; at++)
        broken[dot + Math.round(at * y) * width + Math.round(at * x)] = 255;
    }
  }
}

/** Whether a dot lies between the brows and the chin. */
function isOn({ eyes, mouth }: Face, x: number, y: number): boolean {
  const middle = [(eyes[0] + mouth[0]) / 2, (eyes[1] + mouth[1]) / 2] as const;
  return (
    Math.hypot(x - middle[0], y - middle[1]) < Math.hypot(mouth[0] - eyes[0], mouth[1] - eyes[1])
  );
}

/** Whether a line runs across a face, as lips, brows and glasses do. */
function isAcross(face: Face, x: number, y: number): boolean {
  const [right, down] = downOf(face);
  return Math.abs(x * right + y * down) < 0.5;
}

/** Which way is down for a face. */
function downOf(face: Face): Dot {
  const size = sizeOf(face);
  return [(face.mouth[0] - face.eyes[0]) / size, (face.mouth[1] - face.eyes[1]) / size];
}

/** How far a place is from the nearer eye of a face, in sizes of that face. */
function farFromEye(face: Face, left: number, top: number): number {
  const [x, y] = [left - face.eyes[0], top - face.eyes[1]];
  const size = sizeOf(face);
  const ahead = downOf(face);
  const down = (x * ahead[0] + y * ahead[1]) / size,
    aside = Math.abs(x * ahead[1] - y * ahead[0]) / size;
  return Math.hypot(down, aside - 0.48);
}

/** Small grains that stand out from the grain of the print. */
function addDust(cv: OpenCv, keep: Keep, cover: Mat, sure: Float32Array, apart: Float32Array) {
  const dust = keep(new cv.Mat(cover.rows, cover.cols, cv.CV_8U));
  dust.data.set(apart.map((value) => (Math.abs(value) > dusty / 2 ? 255 : 0)));
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const clearest = new Float32Array(cv.connectedComponentsWithStats(dust, names, facts, middles));
  const surest = new Float32Array(clearest.length).fill(Number.NEGATIVE_INFINITY);
  const name = names.data32S,
    own = cover.data;
  for (const [dot, value] of apart.entries()) {
    const spot = name[dot]!;
    clearest[spot] = Math.max(clearest[spot]!, Math.abs(value));
    surest[spot] = Math.max(surest[spot]!, sure[dot]!);
  }
  const isDust = Array.from(clearest, (value, spot) => {
    const [wide = 0, high = 0] = facts.data32S.subarray(spot * 5 + 2, spot * 5 + 4);
    return spot > 0 && Math.max(wide, high) < grain && value + surest[spot]! / 2 > dusty;
  });
  for (let dot = 0; dot < own.length; dot++) if (isDust[name[dot]!]) own[dot] = 255;
}

/** What hangs together is damage if it is surely so, all in all. */
function keepSure(cv: OpenCv, keep: Keep, cover: Mat, sure: Float32Array, least: number) {
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const sums = new Float64Array(cv.connectedComponentsWithStats(cover, names, facts, middles));
  const name = names.data32S,
    table = facts.data32S,
    own = cover.data;
  for (const [dot, value] of sure.entries()) sums[name[dot]!]! += value;
  for (let dot = 0; dot < own.length; dot++)
    if (sums[name[dot]!]! < least * table[name[dot]! * 5 + 4]!) own[dot] = 0;
}

/**
 * The light in someone's eyes looks like dust. And where an eye is damaged, all of it that doesn't stand out is
 * left: nothing else could bring it back.
 */
function spareEyes(cv: OpenCv, keep: Keep, cover: Mat, apart: Float32Array, faces: Face[]) {
  const [names, facts, middles] = [keep(new cv.Mat()), keep(new cv.Mat()), keep(new cv.Mat())];
  const known = cv.connectedComponentsWithStats(cover, names, facts, middles);
  const name = names.data32S,
    own = cover.data;
  const lights = new Float32Array(known);
  for (const [dot, value] of apart.entries()) lights[name[dot]!]! += value;
  const isSpared = Array.from({ length: known }, (_, name) => {
    const [left = 0, top = 0, wide = 0, high = 0] = facts.data32S.subarray(name * 5, name * 5 + 4);
    return faces.some((face) => {
      const isInEye = farFromEye(face, left + wide / 2, top + high / 2) < 0.2;
      return lights[name]! > 0 && Math.max(wide, high) < 0.15 * sizeOf(face) && isInEye;
    });
  });
  const width = cover.cols;
  for (let dot = 0; dot < own.length; dot++) {
    if (!own[dot]) continue;
    const isInEye = faces.some(
      (face) => farFromEye(face, dot % width, Math.floor(dot / width)) < 0.3,
    );
    if (isSpared[name[dot]!] || (isInEye && Math.abs(apart[dot]!) < plain)) own[dot] = 0;
  }
}
