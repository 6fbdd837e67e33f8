import type { CloudFile } from "@/library/cloudRecords";
import type { ImageModel } from "@/paid/imageModels";
import { readPhoto } from "@/paid/readPhoto";

export interface RemakeForm {
  /** Empty until one is chosen. */
  modelId: string;
  source?: CloudFile;
}

/** A tool that makes one photo anew after an example of its catalog. */
export interface RemakeTool<Form extends RemakeForm, Operation extends object> {
  profileId: number;
  /** What the tool does, as its messages call it. */
  noun: string;
  readForm(value: unknown, teamId: number): Form;
  /** What the service is to do with the photo. */
  operationOf(form: Form): Operation;
  /** Reads what the service says it does. */
  readOperation(value: unknown): Operation;
  /** The example that belongs to an operation. */
  exampleOf(operation: Operation): { kind: string; id: number; index: number };
  /** Said of an example, and of an operation, that is not the chosen one. */
  otherExample: string;
  otherOperation: string;
}

/** A photo of the team that can be made anew. */
export const remakeFile = (value: unknown, teamId: number, noun: string): CloudFile =>
  readPhoto(value, teamId, `${noun}原图须为本团队已核验的10M以内PNG/JPEG图片`);

/** The models that take a photo beside an example and keep the photo's own shape. */
export const remakeModels = (models: ImageModel[], photo?: { size: number }) =>
  models.filter(
    ({ ratios, minImages, maxImages, maxImageBytes }) =>
      ratios.includes("auto") &&
      maxImages >= 2 &&
      minImages <= 2 &&
      maxImageBytes >= (photo?.size ?? 1),
  );
