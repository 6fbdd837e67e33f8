/*
 * Puts the dance screen together around one flow, which the template list, photo slots, uploads,
 * quotes and records all receive. If an initial template is given, a refusal is shown and no flow
 * is made. Otherwise the photos and the generate button go into the template list as its header
 * and foot, while uploads, quotes and records stand beside it.
 */
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useRecords } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ToolNotice } from "@/paid/ToolNotice";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { HeaderButton } from "@/ui/HeaderButton";
import { useFlow } from "@/ui/useFlow";
import { RefusedTemplate } from "../effects/RefusedTemplate";
import { VideoHeader } from "../page/VideoHeader";
import { DancePhotos } from "./DancePhotos";
import { DanceQuotes } from "./DanceQuotes";
import { DanceRecords } from "./DanceRecords";
import { DanceTemplates } from "./DanceTemplates";
import { createDanceFlow } from "./danceFlow";
import { danceTool } from "./danceTool";

interface DanceServiceScreenProps {
  accountId: string;
  teamId: number;
  /**
   * Its presence alone decides: nothing is read from it.
   */
  initialTemplate?: OrlimTemplate;
  onBack(): void;
  onBilling(): void;
}

/** One or two photos dance, sing or become another picture. Works of others lead to none of its templates. */
export const DanceServiceScreen = ({ initialTemplate, ...props }: DanceServiceScreenProps) =>
  initialTemplate ? (
    <RefusedTemplate text="当前同款与唱歌跳舞原模板编号尚未核实" onBack={props.onBack} />
  ) : (
    <ApkDanceScreen {...props} />
  );

/**
 * A component of its own, so that its hooks run just when no template was refused; hooks may not
 * follow a condition within one component. What remains in scope is accountId and teamId.
 */
function ApkDanceScreen({
  onBack,
  onBilling,
  ...scope
}: Omit<DanceServiceScreenProps, "initialTemplate">) {
  const flow = useFlow(() => createDanceFlow(scope));
  // One view serves the header button, the foot and the list itself. While it is pending, the
  // generate button opens the records and starts no new order.
  const records = useRecords(flow);
  return (
    <>
      <DanceTemplates
        flow={flow}
        header={
          <>
            <VideoHeader title={danceTool.title} backLabel="返回全部" onBack={onBack}>
              <HeaderButton title="生成记录" onPress={records.open} />
            </VideoHeader>
            <DancePhotos flow={flow} />
          </>
        }
        foot={
          <ToolFoot
            flow={flow}
            notice={<ToolNotice flow={flow} />}
            title="立即生成"
            onGenerate={records.isPending ? records.open : flow.generate}
            onBilling={onBilling}
          />
        }
      />
      {flow.photos.map((photo) => (
        <PhotoUpload
          key={photo.slot}
          flow={{ ...scope, photo }}
          profileId={danceTool.profileId}
          slot={photo.slot}
          title="上传图片"
          backLabel="返回创作页面"
        />
      ))}
      <DanceQuotes flow={flow} />
      <DanceRecords flow={flow} view={records} />
    </>
  );
}
