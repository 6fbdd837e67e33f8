/*
 * Opens the upload page while flow.view names it, and runs the cloud library's screen in it for a
 * single image. The uploader takes its two callbacks from the flow when it mounts and keeps them:
 * one notes the upload's id, the other receives the chosen file. Closing the page and cancelling
 * the picker both end in flow.closeUpload.
 */
import { useState } from "react";
import { useStore } from "zustand";
import { CloudScreen } from "@/library/CloudScreen";
import { UploadPage } from "@/paid/UploadPage";
import type { DrawingFlow } from "./drawingFlow";
import { drawingProfile } from "./drawingProfile";

interface ReferenceUploadProps {
  flow: DrawingFlow;
  accountId: string;
  teamId: number;
}

export function ReferenceUpload(props: ReferenceUploadProps) {
  const { flow } = props;
  const { sheet, picked } = useStore(flow.view);
  return (
    <UploadPage
      visible={sheet === "upload"}
      title="上传图片"
      backLabel="取消上传参考图"
      picture={picked?.uri}
      onClose={flow.closeUpload}
    >
      <Uploader {...props} />
    </UploadPage>
  );
}

function Uploader({ flow, accountId, teamId }: ReferenceUploadProps) {
  // These belong to one opening of the page.
  const [{ rememberUpload, selected }] = useState(flow.uploader);
  const picked = useStore(flow.view, (view) => view.picked);
  const pending = useStore(flow.store, ({ form }) => form.pendingReferenceUpload);
  // Either is enough: a picked photo starts an upload, and a pending id without a photo lets an
  // earlier one go on.
  if (!picked && !pending) return null;
  return (
    <CloudScreen
      accountId={accountId}
      teamId={teamId}
      initialImageAsset={picked}
      directImageSource="library"
      directImageProfile={drawingProfile.insId}
      directUploadRequestId={pending}
      allowedMediaKinds={["image"]}
      onDirectReceiptSaved={rememberUpload}
      onSelect={selected}
      onPickerCancelled={flow.closeUpload}
    />
  );
}
