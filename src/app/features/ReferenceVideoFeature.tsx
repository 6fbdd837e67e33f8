import type { VideoTask } from "@/films/videoTask";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { NativeReferenceRecordScreen } from "@/videos/reference/NativeReferenceRecordScreen";
import type { FeatureDestination } from "../shell/destination";

interface ReferenceVideoFeatureProps {
  accountId: string;
  profileId: number;
  initialTemplate?: OrlimTemplate;
  original: VideoTask;
  onBack(): void;
  open(feature: FeatureDestination): void;
}

/** A film with the user's own pictures, from which the page opens where another one is made. */
export const ReferenceVideoFeature = ({
  initialTemplate,
  open,
  ...record
}: ReferenceVideoFeatureProps) => (
  <NativeReferenceRecordScreen
    {...record}
    onOpenForm={() => open({ kind: "Tool", profileId: record.profileId, initialTemplate })}
  />
);
