import { ApkTextLinkSheet } from "@/links/ApkTextLinkSheet";
import { Button } from "@/ui/Button";
import { Dialog } from "@/ui/overlays/Dialog";

interface LinkSheetProps {
  visible: boolean;
  onClose(): void;
}

/** Takes the link of a short video whose words the user wants to work on. */
export const LinkSheet = (props: LinkSheetProps) => (
  <ApkTextLinkSheet
    {...props}
    inputLabel="视频链接地址"
    maxLength={2000}
    Help={LinkAdvice}
    onExtract={extract}
  />
);

/** The service doesn't read links for these tools yet. */
async function extract(link: string) {
  throw new Error(
    link.trim() === ""
      ? "请先输入视频链接地址"
      : "短视频链接的文字提取接口仍在接入，本次未调用模型或扣费；可返回后直接输入已有文案。",
  );
}

const LinkAdvice = ({ visible, onBack }: { visible: boolean; onBack(): void }) => (
  <Dialog
    visible={visible}
    title="如何获取短视频链接？"
    note="在抖音或快手打开视频，点击分享并复制链接，再粘贴到这里。"
    onClose={onBack}
  >
    <Button kind="main" title="知道了" onPress={onBack} />
  </Dialog>
);
