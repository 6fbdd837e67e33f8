/*
 * Offers the settings of a film as tiles, with the choices taken from the profile and the current
 * values from the form. Each option carries the partial form change that choosing it makes. Two of
 * the three groups are shown.
 */
import { useStore } from "zustand";
import { ParameterTiles } from "../page/ParameterTiles";
import type { ReferenceFlow } from "./referenceFlow";
import { referenceProfile } from "./referenceForm";

/** How long the film is, and its shape or its quality. */
export function ReferenceParameters({ flow }: { flow: ReferenceFlow }) {
  const { duration, ratio, resolution } = useStore(flow.store, ({ form }) => form);
  const { durations, ratios, modes, sourceAspect } = referenceProfile(flow.profileId);

  const shape = {
    label: "视频比例",
    options: ratios.map(({ name }) => ({
      title: name,
      isChosen: name === ratio,
      change: { ratio: name },
    })),
  };
  const length = {
    label: "视频时长",
    options: durations.map((seconds) => ({
      title: `${seconds}秒`,
      isChosen: seconds === duration,
      change: { duration: seconds },
    })),
  };
  // A profile without modes gives an empty list of options. The chosen mode is found by its
  // resolution, so two modes with the same resolution would both appear chosen.
  const mode = {
    label: "生成模式",
    options: (modes ?? []).map(({ title, ...quality }) => ({
      title,
      isChosen: quality.resolution === resolution,
      change: { resolution: quality.resolution },
    })),
  };
  // A film that takes the shape of its picture has no other.
  const parameters = sourceAspect ? [length, mode] : [shape, length];
  return <ParameterTiles flow={flow} parameters={parameters} isConfirmed />;
}
