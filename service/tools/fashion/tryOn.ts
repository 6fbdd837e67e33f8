import { readFile } from "node:fs/promises";
import * as v from "valibot";
import { label, reader } from "@/core/records";
import { fashionTool } from "@/fashion/catalog/fashionTool";
import { catalogSource } from "@/fashion/tryOn/fashionBinding";
import {
  type FashionSelection,
  fashionOperation,
  readClothingSelection,
  readModeList,
  readModelSelection,
} from "@/fashion/tryOn/fashionOperation";
import { Impossible, type JobOf } from "../../../studio/studio";
import { fashionGarment, fashionModel } from "../../assets/fashionPictures";
import type { TeamFile, Tool, Workshop } from "../../orders/family";
import { usedFile } from "../../orders/usedFile";
import { refuse } from "../../refusal";
import { pictureOrder } from "../pictures/pictureOrder";

const { profileId, title } = fashionTool;

const readRequest = reader(
  v.object({
    model: label(),
    modelSelection: v.unknown(),
    clothingSelections: v.pipe(v.array(v.unknown()), v.minLength(1), v.maxLength(2)),
    modeList: v.optional(v.unknown()),
  }),
  "换装内容无法读取，请核对模特和服装",
);

type Wish = JobOf<"tryOn">;

/** What the areas of a model's picture are called in the studio, by their ids. */
const areas = ["top", "bottom", "feet", "hands"] as const;

/** One picture that goes into a try-on. */
interface Source<Look> {
  /** As phones compare it, and beside that what records tell of it. */
  print: object;
  mime: string;
  bytes: number;
  /** It is the team's, or one of the catalog. */
  file?: TeamFile;
  look?: Look;
}

async function sourceOf<Look extends JobOf<"mannequin" | "garments">>(
  workshop: Workshop,
  selection: FashionSelection,
  kind: Parameters<typeof catalogSource>[0],
  find: (id: number) => Look | undefined,
): Promise<Source<Look>> {
  if (selection.kind === "upload") {
    const file = usedFile(
      workshop,
      selection.fileId,
      kind === "fashion-model" ? "模特图" : "服装图",
    );
    const { record, sha256, width, height } = file;
    const print = { fileId: record.id, sha256, width, height };
    return { print, mime: record.mime, bytes: record.size, file };
  }
  const look = find(selection.id) ?? refuse(409, "所选模特或服装已下架，请重新选择");
  const { bytes, sha256, width, height } = await workshop.example(look);
  const source = catalogSource(kind, selection.id);
  const print = { fileId: selection.id, sha256, width, height, source };
  return { print, mime: "image/jpeg", bytes, look };
}

/** A model in one or two garments. */
export const tryOn: Tool = {
  name: { profileId },
  title,
  async readOrder(fields, workshop) {
    const { model, ...wish } = readRequest(fields);
    const operation = fashionOperation(
      readModelSelection(wish.modelSelection),
      wish.clothingSelections.map(readClothingSelection),
      readModeList(wish.modeList),
    );
    const person = await sourceOf(
      workshop,
      operation.modelSelection,
      "fashion-model",
      fashionModel,
    );
    const clothes = await Promise.all(
      operation.clothingSelections.map((selection) =>
        sourceOf(workshop, selection, "fashion-cloth", fashionGarment),
      ),
    );
    const sources = [person, ...clothes];
    const files = sources.flatMap(({ file }) => file ?? []);

    /** The contents of the team's files come in their order. */
    function paint(contents: Uint8Array[]): Wish {
      const left = [...contents];
      const photo = () => ({ photo: left.shift() ?? new Uint8Array() });
      return {
        kind: "tryOn",
        model: person.look ?? photo(),
        clothes: clothes.map(({ look }) => look?.garments ?? photo()),
        kept: operation.modeList.map((id) => areas[id]),
      };
    }

    const contents = await Promise.all(files.map(({ path }) => readFile(path)));
    await demandWearable(workshop, paint(contents));
    const instruction = instructionFor(operation, person.look !== undefined);
    return pictureOrder(workshop, {
      model,
      prompt: "",
      ratio: "auto",
      references: files,
      operation,
      quote: {
        referenceCount: sources.length,
        sources: sources.map(({ print }) => print),
        instruction,
      },
      input: {
        profileId,
        modelPrompt: instruction,
        references: sources.map(({ print, mime, bytes }) => ({
          ...print,
          kind: "image",
          mime,
          bytes,
        })),
      },
      paint: (_seed, photos) => paint(photos),
    });
  },
};

/** A photo without a garment, or without anyone to wear it, is refused before it has a price. */
async function demandWearable({ draw }: Workshop, wish: Wish) {
  try {
    await draw({ ...wish, kind: "wearable" });
  } catch (error) {
    if (error instanceof Impossible) refuse(400, error.message);
    throw error;
  }
}

const instructionFor = (
  { garmentCount, modeList }: ReturnType<typeof fashionOperation>,
  isMannequin: boolean,
) =>
  `让第1张图中的${isMannequin ? "人台" : "模特"}穿上其后${garmentCount}张图中的服装，保持服装的印花、颜色和版型，` +
  (isMannequin ? "人台不带头部。" : "以及模特的姿态、面容与画面光影。") +
  (modeList.length > 0 ? "受保护的部位保持原样。" : "");
