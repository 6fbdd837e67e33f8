import { WritingScreen } from "@/writing/WritingScreen";
import type { FeatureDestination, WritingProfile } from "../shell/destination";

interface WritingFeatureProps {
  accountId: string;
  teamId: number;
  profile: WritingProfile;
  relatedRootId: number;
  onBack(): void;
  open(feature: FeatureDestination): void;
}

/** A writing tool, from which its related ones open. */
export const WritingFeature = ({
  profile,
  relatedRootId,
  open,
  ...screen
}: WritingFeatureProps) => (
  <WritingScreen
    {...screen}
    profileId={profile.id}
    relatedRootId={relatedRootId}
    onOpen={(next) => open({ kind: "Writing", profile: next, relatedRootId })}
    onStory={(story) => open({ kind: "Novel", root: 339, story })}
  />
);
