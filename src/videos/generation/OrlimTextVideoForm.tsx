import { ExampleCases } from "../page/ExampleCases";
import { profileOf } from "./rules/orlimVideoRules";
import { VideoDescription } from "./VideoDescription";
import { VideoParameters } from "./VideoParameters";
import { VideoPictures } from "./VideoPictures";
import type { VideoFormPartProps } from "./videoFlow";

/** The form of a tool for films. */
export function OrlimTextVideoForm(part: VideoFormPartProps) {
  const { exampleGroups, photos } = profileOf(part.profileId);
  return (
    <>
      <ExampleCases
        flow={part.flow}
        groups={exampleGroups}
        closeLabel="关闭选项"
        referenceHeading={photos > 0}
      />
      {photos > 0 && <VideoPictures {...part} />}
      <VideoDescription {...part} />
      <VideoParameters {...part} />
    </>
  );
}
