import { assetOrigin } from "@/core/settings";
import { type EditExample, editExamples } from "./editExamples";

const media = (name: string) => `${assetOrigin}/image-edits/${name}.jpg`;

const withPictures = ({ id, title, prompt }: EditExample) => ({
  id,
  title,
  prompt,
  imageUrl: media(`${id}-after`),
  serverUrl: media(`${id}-before`),
  inputImg: media(`${id}-before`),
});

const shelf = (examples: readonly EditExample[]) => ({
  materialName: "指令示例",
  materialList: examples.map(withPictures),
});

/** The examples of the tools that edit a picture by instruction, by their profile id. */
export const imageEdits = {
  311: { ...shelf(editExamples[311]), styleList: [{ id: 1058, name: "指令P图", showImg: 1 }] },
  419: shelf(editExamples[419]),
  420: shelf(editExamples[420]),
};

export type ImageEditExample = ReturnType<typeof withPictures>;
