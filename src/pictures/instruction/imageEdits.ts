import { assetOrigin } from "@/core/settings";
import { type EditExample, editExamples } from "./editExamples";

const media = (name: string) => `${assetOrigin}/image-edits/${name}.jpg`;

const withPictures = ({ id, title, prompt }: EditExample) => ({
  id,
  title,
  prompt,
  imageUrl: media(`${id}-after`),
  serverUrl: media(`${id}-before`),
});

/** The examples of the tools that edit a picture by instruction, by their profile id. */
export const imageEdits = {
  311: editExamples[311].map(withPictures),
  419: editExamples[419].map(withPictures),
  420: editExamples[420].map(withPictures),
};

export type ImageEditExample = ReturnType<typeof withPictures>;
