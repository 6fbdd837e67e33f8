import type { ComponentProps } from "react";
import { LumoVideoRecordScreen } from "@/commerce/records/LumoVideoRecordScreen";
import type { FeatureDestination } from "../shell/destination";

interface CommerceVideoFeatureProps
  extends Omit<ComponentProps<typeof LumoVideoRecordScreen>, "onContinue"> {
  open(feature: FeatureDestination): void;
}

/** A film that sells something, from which the page opens where another one is made. */
export function CommerceVideoFeature({ open, ...record }: CommerceVideoFeatureProps) {
  const { lumoEntry } = record.initialTask;
  const makeAnother = () => lumoEntry && open({ kind: "Commerce", ...lumoEntry });
  return <LumoVideoRecordScreen {...record} onContinue={makeAnother} />;
}
