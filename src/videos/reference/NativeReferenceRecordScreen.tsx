import type { ComponentProps } from "react";
import { Page } from "@/ui/Page";
import { ReferenceRecord } from "./ReferenceRecord";
import { referenceProfile } from "./referenceForm";

interface NativeReferenceRecordScreenProps extends ComponentProps<typeof ReferenceRecord> {
  backLabel?: string;
  onBack(): void;
}

/** The page of one film, for whoever comes from a work or a message. */
export const NativeReferenceRecordScreen = ({
  backLabel,
  onBack,
  ...record
}: NativeReferenceRecordScreenProps) => (
  <Page title={referenceProfile(record.profileId).title} backLabel={backLabel} onBack={onBack}>
    <ReferenceRecord {...record} />
  </Page>
);
