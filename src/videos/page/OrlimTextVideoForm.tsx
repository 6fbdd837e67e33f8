import { profileOf, shapeOf } from "../rules/orlimVideoRules";
import { ExampleCases } from "./ExampleCases";
import { VideoDescription } from "./VideoDescription";
import { VideoParameters } from "./VideoParameters";
import { VideoPictures } from "./VideoPictures";
import type { VideoFormPartProps } from "./videoFlow";

/** The form of a tool for films. */
export const OrlimTextVideoForm = (part: VideoFormPartProps) => (
  <>
    <ExampleCases
      flow={part.flow}
      groups={profileOf(part.profileId).exampleGroups}
      closeLabel="关闭选项"
      referenceHeading={part.profileId === 408}
    />
    {shapeOf(part.profileId).kind === "image-video" && <VideoPictures {...part} />}
    <VideoDescription {...part} />
    <VideoParameters {...part} />
  </>
);
