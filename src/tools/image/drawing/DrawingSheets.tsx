/*
 * Chooses from the flow's view which sheet lies over the drawing page. Four of the sheets share
 * one ToolSheet, while the upload has a page of its own that is mounted beside it and shown by the
 * same sheet value. Since there is just one such value, showing one sheet replaces the other.
 */
import { useStore } from "zustand";
import { UploadPage } from "@/tools/UploadPage";
import { ToolSheet } from "@/ui/tool/ToolSheet";
import { Composer } from "./Composer";
import type { DrawingFlow } from "./drawingFlow";
import { drawingProfile } from "./drawingProfile";
import { ExampleDetail } from "./ExampleDetail";
import { ModelPicker } from "./ModelPicker";
import { StyleAndRatio } from "./StyleAndRatio";

interface DrawingSheetsProps {
  flow: DrawingFlow;
  accountId: string;
  teamId: number;
  onBilling(): void;
}

/** What comes up over the page, one at a time. */
export function DrawingSheets({ flow, accountId, teamId, onBilling }: DrawingSheetsProps) {
  const { sheet, example } = useStore(flow.view);
  // Building all entries is cheap, as an element mounts only when it is rendered. The upload entry
  // is undefined on purpose: with sheet "upload" the content is empty, ToolSheet gets no name, and
  // ReferenceUpload takes over. The same happens to "example" without an example, only that
  // nothing opens then.
  const contents = {
    composer: <Composer flow={flow} accountId={accountId} teamId={teamId} onBilling={onBilling} />,
    options: <StyleAndRatio flow={flow} />,
    models: <ModelPicker flow={flow} />,
    example: example && <ExampleDetail flow={flow} example={example} />,
    upload: undefined,
  };
  const content = sheet && contents[sheet];
  return (
    <>
      <ToolSheet
        name={content && sheet}
        closeLabel={sheet === "composer" ? "收起图片描述" : "关闭绘图选项"}
        onClose={() => flow.show(undefined)}
      >
        {content}
      </ToolSheet>
      <ReferenceUpload flow={flow} accountId={accountId} teamId={teamId} />
    </>
  );
}

function ReferenceUpload({ flow, accountId, teamId }: Omit<DrawingSheetsProps, "onBilling">) {
  const { sheet, picked } = useStore(flow.view);
  const pending = useStore(flow.store, ({ form }) => form.pendingReferenceUpload);
  const { rememberUpload, selected } = flow.uploader();
  // A pending request id from the form is enough to fill the upload without a newly picked image,
  // so an upload begun earlier can be taken up again. With neither, UploadPage gets undefined.
  const upload = {
    accountId,
    teamId,
    initialImageAsset: picked,
    directImageSource: "library" as const,
    directImageProfile: drawingProfile.insId,
    directUploadRequestId: pending,
    allowedMediaKinds: ["image"] as const,
    onDirectReceiptSaved: rememberUpload,
    onSelect: selected,
    onPickerCancelled: flow.closeUpload,
  };
  return (
    <UploadPage
      visible={sheet === "upload"}
      title="上传图片"
      backLabel="取消上传参考图"
      upload={picked || pending ? upload : undefined}
      onClose={flow.closeUpload}
    />
  );
}
