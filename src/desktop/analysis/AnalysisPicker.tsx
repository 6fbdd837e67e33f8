import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { LibraryPicker } from "@/library/LibraryPicker";
import { StepError } from "@/projects/StepError";
import { BusySign } from "@/ui/BusySign";
import { Group } from "@/ui/Group";
import { PageOverlay } from "@/ui/overlays/PageOverlay";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import { DesktopTaskHistory } from "../execution/DesktopTaskHistory";
import { ProjectPicker } from "../relay/ProjectPicker";
import type { RelayPlace } from "../relay/relayRecords";
import type { AnalysisFlow } from "./analysisFlow";
import { useAnalysisLock } from "./useAnalysisLock";

const titles = { project: "切换项目", video: "项目视频", history: "解析记录" };
type PageName = keyof typeof titles;
/** "cloud" is the team's library, which has a page of its own. */
export type PickerName = PageName | "cloud";

interface AnalysisPickerProps {
  flow: AnalysisFlow;
  place: RelayPlace;
  /** What is open now, if anything. */
  name?: PickerName;
  onClose(): void;
}

type PartProps = Omit<AnalysisPickerProps, "name">;

/** What is chosen for an analysis, and the earlier ones, each on a page that slides over the form. */
export function AnalysisPicker({ name, ...props }: AnalysisPickerProps) {
  const { flow, place, onClose } = props;
  const busy = useStore(flow.steps.state, isUserBusy);
  const error = useStore(flow.steps.state, (state) => state.error);
  const isReading = useStore(flow.catalogue.store, (request) => request.state === "pending");
  const [last, setLast] = useState<PageName>("project");
  if (name && name !== "cloud" && name !== last) setLast(name);
  const Content = contents[last];
  return (
    <>
      <PageOverlay
        visible={name !== undefined && name !== "cloud"}
        title={titles[last]}
        backLabel={last === "history" ? "返回解析配置" : "关闭来源选择"}
        onBack={onClose}
      >
        <View style={styles.column}>
          {last !== "history" && <StepError steps={flow.steps} />}
          <Content {...props} />
        </View>
        {last !== "history" && (busy || isReading) && <BusySign />}
      </PageOverlay>
      <LibraryPicker
        visible={name === "cloud"}
        title="选择视频"
        backLabel="关闭来源选择"
        error={error}
        {...place}
        mediaKind="video"
        onBack={onClose}
        onSelect={(file) => flow.chooseFile(file, onClose)}
      />
    </>
  );
}

function Projects({ flow, place, onClose }: PartProps) {
  const { catalogue, projectId } = useStore(flow.store);
  const { locked } = useAnalysisLock(flow);
  return (
    <ProjectPicker
      {...place}
      capabilityId="intelligent_analysis"
      projects={catalogue?.projects}
      chosenId={projectId}
      disabled={locked}
      searchLabel="搜索解析项目"
      onChoose={({ id }) => {
        onClose();
        void flow.chooseProject(id);
      }}
      onNames={flow.rename}
      onReload={{ disabled: locked, press: flow.readComputer }}
    />
  );
}

function Videos({ flow, onClose }: PartProps) {
  const { catalogue, projectId, video } = useStore(flow.store);
  const { locked } = useAnalysisLock(flow);
  const media = catalogue?.media.filter((item) => item.projectId === projectId) ?? [];
  if (catalogue && media.length === 0 && !locked)
    return <Text kind="small">此项目暂无视频，可返回后从团队素材上传。</Text>;
  return (
    <Group>
      {media.map((item) => (
        <Row
          key={item.id}
          icon="video"
          title={item.name}
          selected={item.id === video?.id}
          disabled={locked}
          onPress={async () => {
            if (await flow.chooseVideo(item)) onClose();
          }}
        />
      ))}
    </Group>
  );
}

const contents: Record<PageName, (props: PartProps) => ReactNode> = {
  project: Projects,
  video: Videos,
  history: ({ place }) => (
    <DesktopTaskHistory {...place} flat separateDetails capabilityId="intelligent_analysis" />
  ),
};

const styles = StyleSheet.create({ column: { gap: spaces.medium, paddingHorizontal: 12 } });
