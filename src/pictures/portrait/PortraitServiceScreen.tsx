import { useState } from "react";
import { useStore } from "zustand";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useAndroidBack } from "@/ui/useAndroidBack";
import { useFlow } from "@/ui/useFlow";
import { ApkPortraitScreen } from "./ApkPortraitScreen";
import { PortraitGenerationPanel } from "./PortraitGenerationPanel";
import { PortraitRecords } from "./PortraitRecords";
import { portraitCatalog } from "./portraitCatalog";
import { createPortraitFlow } from "./portraitFlow";
import { createPortraitPage, type PortraitTemplate } from "./portraitPage";

interface PortraitServiceScreenProps {
  accountId: string;
  teamId: number;
  /** The template that the tool was opened with. */
  initialTemplate?: PortraitTemplate;
  onBack(): void;
  onBilling(): void;
}

/** One photo, made anew in a chosen style. */
export function PortraitServiceScreen(props: PortraitServiceScreenProps) {
  const { accountId, teamId, initialTemplate, onBack, onBilling } = props;
  const { flow, page } = usePortraitProcess({ accountId, teamId }, initialTemplate);
  const picked = useStore(page.store, (state) => state.picked);
  useAndroidBack(page.back);
  const leave = () => {
    if (!page.back()) onBack();
  };
  return (
    <>
      <ApkPortraitScreen flow={flow} page={page} onBack={leave} onBilling={onBilling} />
      <PhotoUpload
        accountId={accountId}
        teamId={teamId}
        profileId={portraitCatalog.profileId}
        title="添加写真照片"
        backLabel="返回写真页面"
        picked={picked}
        onSelect={(file) => page.takePhoto(picked, file)}
        onClose={page.cancelUpload}
      />
      <PortraitGenerationPanel flow={flow} onReplace={() => page.showSheet("notice")} />
      <PortraitRecords flow={flow} page={page} />
    </>
  );
}

function usePortraitProcess(
  scope: { accountId: string; teamId: number },
  initialTemplate?: PortraitTemplate,
) {
  const flow = useFlow(() =>
    createPortraitFlow({ ...scope, initialTemplateId: initialTemplate?.id }),
  );
  const [page] = useState(() => createPortraitPage(flow, initialTemplate));
  return { flow, page };
}
