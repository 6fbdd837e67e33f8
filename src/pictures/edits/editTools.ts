import {
  defaultInteriorOptions,
  interiorDescription,
  readInteriorOptions,
} from "../interior/interiorOptions";
import {
  defaultOutpaintOptions,
  type OutpaintGeometry,
  outpaintDescription,
  readOutpaintGeometry,
  readOutpaintOptions,
} from "../outpaint/outpaintOptions";
import {
  defaultPhotoTranslationOptions,
  photoTranslationDescription,
  readPhotoTranslationOptions,
} from "../translation/translationOptions";

/** For tools whose users set options: the instruction is written from them. */
interface EditOptions {
  first(): object;
  read(value: unknown): object;
  /** An order has to be complete; a form may still lack something. */
  describe(options: unknown, isOrder: boolean): string;
}

/** A tool that changes one photo as it is told. */
export interface EditTool {
  profileId: number;
  /** What the service calls it. */
  title: string;
  /** What it does, as its pages call it. */
  noun: string;
  options?: EditOptions;
  /** How long the instruction in a form can be. */
  mostCharacters?: number;
  /** Checks the larger canvas, for tools that give the photo one. It counts as a second picture. */
  readCanvas?(given: unknown, photo: PhotoSize, options: unknown): OutpaintGeometry;
}

interface PhotoSize {
  width: number;
  height: number;
}

/** All of them, which app and service both read. Records name their titles, so none changes. */
export const editTools = {
  311: { profileId: 311, title: "AI修图", noun: "改图" },
  315: {
    profileId: 315,
    title: "AI扩图",
    noun: "扩图",
    options: {
      first: defaultOutpaintOptions,
      read: readOutpaintOptions,
      describe: outpaintDescription,
    },
    readCanvas: readOutpaintGeometry,
  },
  336: {
    profileId: 336,
    title: "拍照翻译",
    noun: "翻译",
    options: {
      first: defaultPhotoTranslationOptions,
      read: readPhotoTranslationOptions,
      describe: photoTranslationDescription,
    },
  },
  338: {
    profileId: 338,
    title: "家装设计",
    noun: "装修",
    options: {
      first: defaultInteriorOptions,
      read: readInteriorOptions,
      describe: interiorDescription,
    },
    mostCharacters: 100_100,
  },
  419: { profileId: 419, title: "电商详情页", noun: "改图" },
  420: { profileId: 420, title: "形象改造", noun: "改图" },
} satisfies Record<number, EditTool>;

/** How many pictures a model has to take. */
export const picturesOf = ({ readCanvas }: EditTool) => (readCanvas ? 2 : 1);
