import { StyleSheet, View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Choice, ChoiceRow } from "@/ui/Choices";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Notice } from "@/ui/Notice";
import { Row } from "@/ui/Row";
import { Text } from "@/ui/Text";
import { spaces } from "@/ui/theme";
import type { PickerName } from "./MatrixPicker";
import { isFormLocked, type MatrixFlow } from "./matrixFlow";
import {
  matrixDeclarations,
  matrixPlatformNames,
  matrixPlatforms,
  platformRules,
} from "./matrixPlatforms";

interface MatrixFormPageProps {
  flow: MatrixFlow;
  onPick(name: PickerName): void;
}

/** Which videos go to which accounts, and with what words. */
export function MatrixFormPage({ flow, onPick }: MatrixFormPageProps) {
  const state = useStore(flow.store);
  const steps = useStore(flow.steps.state);
  const asked = useStore(flow.catalogue.store, (request) => request.state);
  const { connection } = useStore(flow.relay.store);
  const isOff = connection?.connected === true && !connection.device.online;
  const locked = isFormLocked(state, steps, asked);
  const { form, catalogue } = state;
  const { projectId, publishPlatform: platform, assetIds, publishAccountIds } = form;
  const rules = platformRules[platform];
  const project = catalogue?.projects.find(({ id }) => id === projectId);
  const declared = matrixDeclarations(platform).find(
    ({ value }) => value === form.publishDeclaration,
  );
  const noProject = locked || projectId === "";
  const field = (
    name: "publishTitle" | "publishDescription" | "publishShortTitle" | "topics",
    title: string,
    label: string,
    maxLength: number,
    placeholder: string,
  ) => (
    <View style={styles.field}>
      <Text kind="small">{title}</Text>
      <Field
        label={label}
        placeholder={placeholder}
        maxLength={maxLength}
        value={form[name]}
        editable={!locked}
        onChangeText={(text) => flow.change({ [name]: text })}
      />
    </View>
  );
  return (
    <View style={styles.column}>
      {isOff && (
        <Notice
          kind="info"
          text="执行电脑当前离线，开机后才能选择项目和核对方案。"
          action={{ title: "核对连接", disabled: isUserBusy(steps), onPress: flow.connect }}
        />
      )}
      <Group>
        <Row
          label="所属矩阵项目"
          title={project?.name ?? (projectId || "请选择项目")}
          disabled={locked}
          onPress={() => onPick("project")}
        />
      </Group>
      <View accessibilityRole="tablist" style={styles.wide}>
        <ChoiceRow>
          {matrixPlatforms.map((id) => (
            <Choice
              key={id}
              role="tab"
              title={matrixPlatformNames[id]}
              isChosen={id === platform}
              disabled={locked}
              onPress={() => flow.choosePlatform(id)}
            />
          ))}
        </ChoiceRow>
      </View>
      <Group>
        <Row
          title="发布视频"
          note={
            assetIds.length > 0
              ? `已选择 ${assetIds.length} 个，按选择顺序分配`
              : "选择当前项目的视频，最多20个"
          }
          value={assetIds.length > 0 ? "更换" : "选择"}
          disabled={noProject}
          onPress={() => onPick("video")}
        />
        <Row
          title="发布账号"
          note={
            publishAccountIds.length > 0
              ? `已选择 ${publishAccountIds.length} 个账号`
              : "选择本人电脑已登录和认证的账号"
          }
          value={publishAccountIds.length > 0 ? "更换" : "选择"}
          disabled={noProject}
          onPress={() => onPick("account")}
        />
      </Group>
      {catalogue?.matrixImportReady && (
        <Button
          kind="link"
          title="从团队素材添加视频 ›"
          disabled={noProject}
          onPress={() => onPick("cloud")}
        />
      )}
      {field("publishTitle", "视频标题", "矩阵视频标题", rules.title, "填写本次发布的视频标题")}
      {rules.hasShortTitle
        ? field("publishShortTitle", "视频号短标题", "视频号短标题", 16, "6–16字短标题")
        : field("publishDescription", "视频简介", "矩阵视频简介", 1000, "选填，单段简介")}
      {field("topics", "话题", "矩阵话题", 650, "用逗号分隔，不需要填写 #")}
      <Group>
        <Row
          title="作者声明"
          value={declared?.label}
          disabled={locked}
          onPress={() => onPick("declaration")}
        />
        {rules.asksDownload && (
          <Row
            title="允许下载"
            label="允许下载发布视频"
            selected={form.publishAllowDownload}
            isTicked
            disabled={locked}
            onPress={() => flow.change({ publishAllowDownload: !form.publishAllowDownload })}
          />
        )}
      </Group>
      <View style={styles.field}>
        <Text kind="small">定时发送（选填）</Text>
        <Field
          label="矩阵定时发送"
          placeholder="年-月-日 时:分，留空立即发送"
          autoCapitalize="none"
          maxLength={16}
          value={form.publishSchedule}
          editable={!locked}
          onChangeText={(publishSchedule) => flow.change({ publishSchedule })}
        />
        <Text kind="note">使用电脑所在时区{catalogue && `：${catalogue.computerTimeZone}`}。</Text>
      </View>
      <Button
        kind="main"
        title="核对发布方案"
        disabled={
          locked ||
          assetIds.length === 0 ||
          publishAccountIds.length === 0 ||
          form.publishTitle.trim() === ""
        }
        onPress={flow.propose}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: spaces.large },
  field: { gap: spaces.small },
  /** What there is no room for scrolls to the edge. */
  wide: { marginHorizontal: -12 },
});
