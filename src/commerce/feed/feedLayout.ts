import { demand } from "@/core/records";
import type { LumoTemplate } from "../catalog/catalogRows";

type Cover = Pick<LumoTemplate, "cover_size" | "scale">;

/** How high something of this size is for each point of its width. Nothing if the size makes no sense. */
const heightFor = (width: number, height: number) =>
  width > 0 && height > 0 && Number.isFinite(width * height) ? height / width : undefined;

const ofCover = ({ cover_size }: Cover) => heightFor(cover_size?.w ?? 0, cover_size?.h ?? 0);

function ofScale({ scale }: Cover) {
  const [width = 0, height = 0] = (scale || "9:16").split(":").map(Number);
  return heightFor(width, height);
}

const usual = 16 / 9;

/** In the feed a template is as high as its cover, on its own page as high as its film. */
export const posterShape = (template: Cover) => ofScale(template) ?? ofCover(template) ?? usual;

export function lumoCoverHeight(template: Cover, width: number): number {
  demand(Number.isFinite(width) && width > 0, "封面宽度无效");
  const shape = ofCover(template) ?? ofScale(template) ?? usual;
  return Math.max(1, Math.round(width * shape));
}

/** The measures of a tile below its cover. The columns are balanced by them before anything is drawn. */
export const tile = {
  letter: 14,
  nameTop: 6,
  line: 20,
  bylineTop: 4,
  byline: 16,
  gap: 15,
  mostLines: 2,
} as const;

interface PlacedTemplate {
  item: LumoTemplate;
  height: number;
}

/** Each template goes into the column that is shorter so far, the left one first. */
export function lumoFeedColumns(templates: readonly LumoTemplate[], width: number) {
  const columns: [PlacedTemplate[], PlacedTemplate[]] = [[], []];
  const ends: [number, number] = [0, 0];
  for (const item of templates) {
    const side = ends[0] <= ends[1] ? 0 : 1;
    const height = lumoCoverHeight(item, width);
    const needed = Math.ceil(([...item.name].length * tile.letter) / width);
    const lines = Math.max(1, Math.min(tile.mostLines, needed));
    columns[side].push({ item, height });
    const name = tile.nameTop + tile.line * lines;
    ends[side] += height + name + tile.bylineTop + tile.byline + tile.gap;
  }
  return columns;
}
