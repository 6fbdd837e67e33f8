import { CloudLibrary, type CloudLibraryProps } from "./browse/CloudLibrary";
import { DirectUpload } from "./upload/DirectUpload";
import { type DirectInputs, directEntry } from "./upload/directUploadSource";

/** A team's files: to look after, to choose from, or just to add one for a tool. */
export const CloudScreen = (inputs: DirectInputs & CloudLibraryProps) =>
  directEntry(inputs) ? <DirectUpload {...inputs} /> : <CloudLibrary {...inputs} />;
