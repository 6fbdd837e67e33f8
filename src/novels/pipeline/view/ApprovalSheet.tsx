/*
 * Shows the price that waits for agreement, or the list of models to change to, within one sheet.
 * The approval in the store decides whether the sheet is up, and a local flag decides which of the
 * two parts fills it. Choosing a model and confirming both go to the flow; a new approval from
 * there brings the price back into view. Confirming needs consent and a flow that isn't waiting.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { ModelList, ModelRow } from "@/paid/ModelChoice";
import { PriceColumn } from "@/paid/PriceSheet";
import { useWaiting } from "@/paid/toolControls";
import { Button } from "@/ui/Button";
import { Notice } from "@/ui/Notice";
import { Sheet } from "@/ui/overlays/Sheet";
import { Text } from "@/ui/Text";
import { VoiceConsent } from "@/ui/VoiceConsent";
import { novelVoice } from "../../novelForm";
import type { NovelPipeline } from "../novelPipeline";
import type { PipelineApproval } from "../pipelineDesk";
import { kindNames } from "./pipelineWords";

/** Comes up with the price of the next step. Each step is agreed to by itself. */
export function ApprovalSheet({ flow }: { flow: NovelPipeline }) {
  const approval = useStore(flow.store, (state) => state.approval);
  const isWaiting = useWaiting(flow);
  const [priced, setPriced] = useState(approval);
  const [isChoosing, setChoosing] = useState(false);
  // State is set during the render, so React renders again before the old part can show under the
  // new approval. Approvals are compared by identity, so one with the same price also closes the
  // list. Storing it in priced ends the repetition.
  if (approval !== priced) {
    setPriced(approval);
    setChoosing(false);
  }
  const closeList = () => setChoosing(false);
  // The price can't be dismissed while the flow is waiting, but the model list can still be folded
  // away.
  const leave = () => {
    if (!isWaiting) flow.cancelQuote();
  };
  return (
    <Sheet
      name={approval && (isChoosing ? "models" : "price")}
      closeLabel={isChoosing ? "收起模型列表" : "收起报价"}
      onClose={isChoosing ? closeList : leave}
    >
      {approval && isChoosing && <Models flow={flow} approval={approval} onClose={closeList} />}
      {approval && !isChoosing && (
        <Price flow={flow} approval={approval} onChoose={() => setChoosing(true)} />
      )}
    </Sheet>
  );
}

interface PartProps {
  flow: NovelPipeline;
  /**
   * Not optional here: both parts are rendered only while there is an approval.
   */
  approval: PipelineApproval;
}

function Models({ flow, approval, onClose }: PartProps & { onClose(): void }) {
  // The list follows the kind: a plan picks among the text models, a drawing stage among the image
  // models. Composing has an empty model, so Price shows no row that would lead here.
  const { planModels, imageModels } = useStore(flow.store);
  return (
    <>
      <ModelList
        flow={flow}
        title="选择Tarvo模型"
        models={approval.kind === "plan" ? planModels : imageModels}
        modelId={approval.model}
        kind=""
        onChoose={flow.chooseModel}
      />
      <View style={styles.foot}>
        <Button title="返回当前报价" onPress={onClose} />
      </View>
    </>
  );
}

function Price({ flow, approval, onChoose }: PartProps & { onChoose(): void }) {
  const { kind, model, modelName, basic, aigc } = approval;
  // Kept in the store and not in this component, which is unmounted whenever the model list takes
  // its place.
  const consent = useStore(flow.store, (state) => state.consent);
  // Said in the sheet itself, because PipelineFoot blanks its own notice while an approval is up.
  const error = useStore(flow.steps.state, (state) => state.error);
  const isWaiting = useWaiting(flow);
  return (
    <PriceColumn
      foot={
        <>
          <View style={styles.points}>
            <Text kind="title">{basic} 普通算力</Text>
            <Text kind="title">{aigc} AIGC算力</Text>
          </View>
          <Text kind="note">仅确认本次阶段；已有结果按原回执核对，不重新生成。</Text>
          <VoiceConsent
            checked={consent}
            label="同意故事阶段算力报价"
            text="我已核对本次内容、模型与算力消耗"
            disabled={isWaiting}
            onChange={() => flow.setConsent(!consent)}
          />
          <Notice text={error} />
          <Button
            kind="main"
            title="确认报价并开始本阶段"
            disabled={isWaiting || !consent}
            onPress={flow.confirm}
          />
          <Button kind="link" title="返回修改" disabled={isWaiting} onPress={flow.cancelQuote} />
        </>
      }
    >
      <Text kind="section">核对{kindNames[kind]}报价</Text>
      {model !== "" && (
        <ModelRow
          models={[{ id: model, name: modelName }]}
          modelId={model}
          label="更换故事阶段模型"
          disabled={isWaiting}
          onPress={onChoose}
        />
      )}
      <Ordered flow={flow} approval={approval} />
    </PriceColumn>
  );
}

/** What the price is for. */
function Ordered({ flow, approval }: PartProps) {
  const workflow = useStore(flow.store, (state) => state.workflow);
  const { kind, plan } = approval;
  // The text comes from the form held in the approval, so it is the one that was priced even if
  // the form has been edited since.
  if (kind === "plan") return <Text numberOfLines={8}>{plan?.form.content}</Text>;
  if (kind === "compose") return <Text>使用已归档分镜、配音、字幕与背景音乐合成</Text>;
  if (kind === "characters") return <Text>{workflow?.plan.characterList.length}个角色</Text>;
  // Only scenes get this far. Spreading an absent audio gives an empty object, so without a
  // workflow mode is undefined and the voice line stays away.
  const { mode, speakerId } = { ...workflow?.audio };
  return (
    <>
      <Text>{workflow?.plan.sceneList.length}个分镜及当前配音设置</Text>
      {mode === "original" && (
        <Text kind="small">Tarvo将参考「{novelVoice(speakerId)?.name}」试听样片生成配音</Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  points: { flexDirection: "row", gap: 20 },
  foot: { padding: 16, paddingTop: 4 },
});
