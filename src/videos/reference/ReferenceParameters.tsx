import { useStore } from "zustand";
import type { VideoOption } from "../generation/videoOptions";
import { type Parameter, ParameterTiles } from "../page/ParameterTiles";
import type { ReferenceFlow } from "./referenceFlow";
import { referenceProfile } from "./referenceForm";

/** How long the film is, and its shape or its quality. */
export function ReferenceParameters({ flow }: { flow: ReferenceFlow }) {
  const { duration, ratio, resolution } = useStore(flow.store, ({ form }) => form);
  const { durations, ratios, modes, sourceAspect } = referenceProfile(flow.profileId);

  function parameter(label: string, options: Omit<VideoOption, "isOff">[]): Parameter {
    const { title = "请选择" } = options.find(({ isChosen }) => isChosen) ?? {};
    return { label, value: title, options: options.map((one) => ({ ...one, isOff: false })) };
  }

  const shape = parameter(
    "视频比例",
    ratios.map(({ name }) => ({
      title: name,
      isChosen: name === ratio,
      change: { ratio: name },
    })),
  );
  const length = parameter(
    "视频时长",
    durations.map((seconds) => ({
      title: `${seconds}秒`,
      isChosen: seconds === duration,
      change: { duration: seconds },
    })),
  );
  const mode = parameter(
    "生成模式",
    (modes ?? []).map(({ title, ...quality }) => ({
      title,
      isChosen: quality.resolution === resolution,
      change: { resolution: quality.resolution },
    })),
  );
  // A film that takes the shape of its picture has no other.
  const parameters = sourceAspect ? [length, mode] : [shape, length];
  return <ParameterTiles flow={flow} parameters={parameters} isConfirmed />;
}
