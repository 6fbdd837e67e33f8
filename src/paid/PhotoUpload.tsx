import { CloudScreen } from "@/library/CloudScreen";
import type { ReferenceImage } from "@/library/chooseReferenceImage";
import type { CloudFile } from "@/library/cloudRecords";
import { UploadPage } from "./UploadPage";

interface PhotoUploadProps {
  accountId: string;
  teamId: number;
  /** The tool that the photo is for. */
  profileId: number;
  title: string;
  backLabel: string;
  /** Chosen on the phone; the page is open while there is one. */
  picked?: ReferenceImage;
  /** Takes the photo over once it is in the team's library. What it refuses, the page shows. */
  onSelect(file: CloudFile): Promise<unknown>;
  onClose(): void;
}

/** Brings a photo of the phone into the team's library, for a tool that works with it. */
export function PhotoUpload({ accountId, teamId, profileId, picked, ...props }: PhotoUploadProps) {
  const { title, backLabel, onSelect, onClose } = props;
  return (
    <UploadPage
      visible={picked !== undefined}
      title={title}
      backLabel={backLabel}
      picture={picked?.uri}
      onClose={onClose}
    >
      <CloudScreen
        key={picked?.uri}
        accountId={accountId}
        teamId={teamId}
        initialImageAsset={picked}
        directImageSource="library"
        directImageProfile={profileId}
        allowedMediaKinds={["image"]}
        onSelect={onSelect}
        onPickerCancelled={onClose}
      />
    </UploadPage>
  );
}
