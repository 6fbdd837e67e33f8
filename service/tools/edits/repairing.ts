import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import { photoOperation, repairExample } from "@/pictures/repair/repairTool";
import type { Tool } from "../../orders/family";
import { usedFile } from "../../orders/usedFile";
import { remakeOrder } from "../pictures/remake";
import { type Change, demandRetouchable, retouched } from "./changes";

const readRequest = reader(
  v.object({ model: label(), sourceId: wholeNumber(1) }),
  "修复内容无法读取，请核对原图",
);

/** `shown` is what the example of the tool shows. */
const repairing = (profileId: number, change: Change, shown: string): Tool => ({
  name: { profileId },
  title: photoOperation(profileId).title,
  async readOrder(fields, workshop) {
    const { model, sourceId } = readRequest(fields);
    const photo = usedFile(workshop, sourceId, "图");
    await demandRetouchable(workshop, photo, change);
    const size = { width: 338, height: 401 };
    return remakeOrder(workshop, {
      profileId,
      model,
      photo,
      operation: photoOperation(profileId),
      example: repairExample(profileId),
      shown: await workshop.example({ kind: "picture", text: shown, seed: profileId, ...size }),
      paint: (_seed, [content = new Uint8Array()]) => retouched(content, change),
    });
  },
});

export const repairs = [
  repairing(309, { kind: "repair" }, "一对年轻夫妻 客厅"),
  repairing(310, { kind: "sharpen" }, "小女孩 连衣裙 花园"),
];
