/*
 * Checks whether the tool and the template it was opened with can be used, then shows either a
 * refusal or the working screen. The working screen creates one flow and hands it to the
 * templates, the photo, the upload, the price and the records. These parts work together through
 * that flow and its store rather than through each other.
 */
import { useState } from "react";
import { errorText } from "@/core/errorText";
import { PhotoUpload } from "@/paid/PhotoUpload";
import { useRecords } from "@/paid/records/useRecords";
import { ToolFoot } from "@/paid/ToolFoot";
import { ToolNotice } from "@/paid/ToolNotice";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { HeaderButton } from "@/ui/HeaderButton";
import { Page } from "@/ui/Page";
import { useFlow } from "@/ui/useFlow";
import { VideoHeader } from "../page/VideoHeader";
import { EffectPhoto } from "./EffectPhoto";
import { EffectRecords } from "./EffectRecords";
import { EffectTemplates } from "./EffectTemplates";
import { createEffectFlow, type EffectScope } from "./effectFlow";
import { nativeEffectForm } from "./effectForm";
import { effectTool, findEffect, isEffectProfile } from "./effectTools";
import { effectWords } from "./effectWords";
import { RefusedTemplate } from "./RefusedTemplate";
import { SampleQuote } from "./SampleQuote";

interface NativeEffectVideoServiceScreenProps {
  accountId: string;
  teamId: number;
  profileId: number;
  initialTemplate?: OrlimTemplate;
  onBack(): void;
  onBilling(): void;
}

/** One photo goes through an effect, dances or sings. */
export function NativeEffectVideoServiceScreen(props: NativeEffectVideoServiceScreenProps) {
  const { profileId, initialTemplate, onBack } = props;
  // Worked out on the first render only; a template passed in later doesn't change the verdict.
  const [refusal] = useState(() => refusalOf(profileId, initialTemplate));
  // The profile check also narrows the number to the type that the inner screen asks for.
  if (!isEffectProfile(profileId) || refusal)
    return <RefusedTemplate text={refusal} onBack={onBack} />;
  return <ApkEffectScreen {...props} profileId={profileId} />;
}

/** Why nothing can be made from a template; empty if something can. */
function refusalOf(profileId: number, template?: OrlimTemplate): string {
  try {
    // The form is built only to see whether that throws, and the result is dropped.
    if (isEffectProfile(profileId)) nativeEffectForm(profileId, template);
    return "";
  } catch (error) {
    return errorText(error, "原同款不属于创意特效");
  }
}

type ApkEffectScreenProps = EffectScope &
  Pick<NativeEffectVideoServiceScreenProps, "onBack" | "onBilling">;

/**
 * A component of its own, because its hooks must not run for a refused template and can't follow
 * an early return.
 */
function ApkEffectScreen({ onBack, onBilling, ...scope }: ApkEffectScreenProps) {
  const { profileId } = scope;
  // The scope is all that the screen was given except the two callbacks, so the initial template
  // gets to the flow too.
  const flow = useFlow(() => createEffectFlow(scope));
  const records = useRecords(flow);
  const words = effectWords[profileId];
  // While a task is pending, the main button opens the records instead of starting another
  // generation.
  return (
    <>
      <Page
        header={
          <VideoHeader title={effectTool(profileId).title} backLabel="返回全部" onBack={onBack}>
            <HeaderButton title="创作记录" onPress={records.open} />
          </VideoHeader>
        }
        foot={
          <ToolFoot
            flow={flow}
            notice={<ToolNotice flow={flow} />}
            title={words.generate}
            rules={words.rules}
            onGenerate={records.isPending ? records.open : flow.generate}
            onBilling={onBilling}
          />
        }
      >
        <EffectTemplates flow={flow} />
        <EffectPhoto flow={flow} />
      </Page>
      <PhotoUpload flow={flow} profileId={profileId} title="上传图片" backLabel={words.back} />
      <SampleQuote
        flow={flow}
        words={words.quote}
        titleOf={(id) => findEffect(id, profileId)?.title}
      />
      <EffectRecords flow={flow} view={records} />
    </>
  );
}
