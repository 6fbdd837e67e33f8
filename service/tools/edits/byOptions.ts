import * as v from "valibot";
import { label, reader, wholeNumber } from "@/core/records";
import type { EditTool } from "@/pictures/edits/editTool";
import type { TeamFile, Tool } from "../../orders/family";
import { usedFile } from "../../orders/usedFile";
import { type Edit, editOrder } from "./editOrder";

type OptionTool = EditTool & Required<Pick<EditTool, "options">>;
type EditOf = (options: object, photo: TeamFile) => Pick<Edit, "change" | "geometry">;

/** A tool whose users set options; `editOf` says what the studio makes of a photo with them. */
export function byOptions(tool: OptionTool, editOf: EditOf): Tool {
  const { profileId, title, noun, options } = tool;
  const readRequest = reader(
    v.object({ model: label(), sourceId: wholeNumber(1), nativeOptions: v.unknown() }),
    `${noun}内容无法读取，请核对照片和选项`,
  );
  return {
    name: { profileId },
    title,
    readOrder(fields, workshop) {
      const { model, sourceId, ...given } = readRequest(fields);
      const photo = usedFile(workshop, sourceId, "图");
      const nativeOptions = options.read(given.nativeOptions);
      const prompt = options.describe(nativeOptions, true);
      const edit = editOf(nativeOptions, photo);
      return editOrder(workshop, tool, { model, photo, prompt, nativeOptions, ...edit });
    },
  };
}
