/*
 * Receives a project from another team by its share code, follows the operation, and leads on to
 * an editable copy. ShareCodeEntry first has the flow look the code up, shows what it found, and
 * sends the same code with flow.receive once the user agrees. After that Received shows the
 * project and can open ProjectCopySheet for it, while AfterReceiving offers the next code once the
 * operation has ended. All parts share one flow, and the request id of its pending operation ties
 * the code field and the copy to that operation.
 */
import { useState } from "react";
import { View } from "react-native";
import { useStore } from "zustand";
import { isUserBusy } from "@/core/flow/steps";
import { Button } from "@/ui/Button";
import { Field } from "@/ui/Field";
import { Group } from "@/ui/Group";
import { Text } from "@/ui/Text";
import { useFlow } from "@/ui/useFlow";
import { megabytes } from "./megabytes";
import { OperationPage, type OperationPlace } from "./OperationPage";
import { receiving } from "./operationKinds";
import type { OperationWords } from "./operationWords";
import { ProjectCopySheet } from "./ProjectCopySheet";
import { ProjectGrantsButton } from "./ProjectGrantsButton";
import { createProjectReceive, type ProjectReceive } from "./projectReceive";
import { AskingButton } from "./Question";
import type { ReceiveIntent, receiveResult } from "./receiveRecords";
import type { ProjectName } from "./reloadProjectNames";

interface ProjectReceiveSheetProps extends OperationPlace<ReceiveIntent> {
  /** Gets the user's projects once one of them is a copy of what was received. */
  onNames?(names: ProjectName[]): unknown;
}

/**
 * There are no fills, so a question about stopping replaces the buttons, and no state is shown
 * until the outcome has a status.
 */
const words: OperationWords<ReceiveIntent, ReturnType<typeof receiveResult>["status"]> = {
  kind: receiving,
  noun: "接收",
  title: "接收共享工程",
  backLabel: "返回项目列表",
  backToRecords: "返回工程接收记录",
  states: {
    not_started: "尚未查到原接收登记",
    pending: "原电脑正在接收工程",
    retry: "接收中断，请核对后继续",
    unconfirmed: "原接收结果待核对",
    ready: "工程已接收到原电脑",
    stopped: "本次工程接收已停止",
    removed: "原工程授权或归档当前不可用",
  },
  steps: {
    check: "核对原接收进度",
    continue: "继续原工程接收",
    resend: "重发原接收继续请求",
    stop: "停止本次工程接收",
  },
  stopping: {
    title: "确认停止本次接收？",
    note: "停止后不再确认本次导入完成。已获得的团队授权和已经落盘的工程、素材会保留。",
    confirm: "确认停止工程接收",
  },
  records: { title: "本人的接收记录", empty: "暂无本人在此入口的接收记录" },
  restoring: { title: "恢复此工程接收", states: ["accepted"] },
};

/**
 * For the rows of earlier operations, whose states are fewer than the statuses above.
 */
const recordStates = { accepted: "待核对", ready: "已接收", stopped: "已停止" };

/** Receives a project of another team by its code. */
export function ProjectReceiveSheet(props: ProjectReceiveSheetProps) {
  const flow = useFlow(() => createProjectReceive(props, props.initialIntent));
  // Serves as the key of the code field. It is undefined until an operation is pending, so the
  // field is emptied when one begins as well as when the next one follows.
  const requestId = useStore(flow.store, ({ pending }) => pending?.requestId);
  return (
    <OperationPage
      {...props}
      flow={flow}
      words={words}
      intro={
        <Text kind="small">
          接收完整工程轨道和素材到本人已授权的在线电脑。接收原工程为只读，版本在本次接收中固定；不会覆盖已有工程。
        </Text>
      }
      result={<Received {...props} flow={flow} />}
      form={
        <>
          <AfterReceiving {...props} flow={flow} />
          {/* Each project has a code of its own, so the next one begins with an empty field. */}
          <ShareCodeEntry key={requestId} flow={flow} />
        </>
      }
      row={({ name, state }) => ({
        title: name,
        label: `核对工程接收 ${name}`,
        value: recordStates[state],
      })}
      review={(earlier) => <ProjectReceiveSheet {...props} {...earlier} />}
    />
  );
}

type PartProps = ProjectReceiveSheetProps & { flow: ProjectReceive };

/**
 * The rest goes on to the copy sheet, onNames included. The intent is held back because it belongs
 * to receiving and not to copying, and reviewOnly because it is about this page.
 */
function Received({ flow, reviewOnly, initialIntent, ...place }: PartProps) {
  const { pending, outcome } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const [isCopying, setCopying] = useState(false);
  const project = outcome?.made?.project;
  // The copy is made from the pending operation's request id, so a project alone isn't enough to
  // offer it.
  if (!project || !pending) return null;
  return (
    <>
      <Group style={{ gap: 6, padding: 16 }}>
        <Text kind="title">{project.name}</Text>
        <Text kind="small">只读工程 · 同步版本 {project.revision}</Text>
        <Text kind="small">
          {project.sessions} 个工程，{project.resources} 项归档素材。保留原轨道结构。
        </Text>
      </Group>
      {!reviewOnly && (
        <Button
          kind="main"
          title="创建可编辑副本"
          disabled={busy}
          onPress={() => setCopying(true)}
        />
      )}
      {isCopying && (
        <ProjectCopySheet
          {...place}
          receiveRequestId={pending.requestId}
          onClose={() => setCopying(false)}
        />
      )}
    </>
  );
}

function AfterReceiving({ flow, accountId, teamId }: PartProps) {
  const status = useStore(flow.store, ({ outcome }) => outcome?.status);
  const busy = useStore(flow.steps.state, isUserBusy);
  // Another code is offered only after an end, so that an unfinished operation isn't put aside
  // from here. Of the ends, only ready also leads to the grants that the team has received.
  if (!status || !receiving.ends.includes(status)) return null;
  return (
    <>
      <Button title="接收其他工程" disabled={busy} onPress={flow.another} />
      {status === "ready" && (
        <ProjectGrantsButton
          accountId={accountId}
          teamId={teamId}
          direction="incoming"
          disabled={busy}
        />
      )}
    </>
  );
}

function ShareCodeEntry({ flow }: { flow: ProjectReceive }) {
  const { pending, outcome, source, isReady } = useStore(flow.store);
  const busy = useStore(flow.steps.state, isUserBusy);
  const [code, setCode] = useState("");
  // Guards the buttons that look up or resend a code. Spaces and line breaks alone count as empty,
  // though the flow gets the text as it was typed.
  const isEmpty = code.trim() === "";
  // A pending operation needs no code, with one exception: if it is not_started, the field returns
  // so that the same code can be pasted and sent again.
  if (pending && outcome?.status !== "not_started") return null;
  // One of three things follows the field: resending if an operation is pending, looking the code
  // up if there is no source yet, or the source that was found. A blocked source is shown with a
  // hint to its record and can't be received again here.
  return (
    <View style={{ gap: 12 }}>
      <Text kind="section">{pending ? "粘贴原共享码" : "工程共享码"}</Text>
      <Field
        label="工程共享码"
        placeholder="粘贴完整共享信息或共享码"
        multiline
        maxLength={4096}
        autoCapitalize="none"
        autoCorrect={false}
        value={code}
        editable={!busy}
        onChangeText={(typed) => {
          setCode(typed);
          // What was looked up belongs to the code before this edit. If it stayed, the user could
          // confirm one project while the changed code for another was sent.
          flow.forgetSource();
        }}
      />
      {pending && (
        <Button
          kind="main"
          title="重发原接收登记"
          disabled={busy || isEmpty}
          onPress={() => flow.receive(code)}
        />
      )}
      {!pending && !source && (
        <Button
          kind="main"
          title="核对共享工程"
          disabled={busy || !isReady || isEmpty}
          onPress={() => flow.look(code)}
        />
      )}
      {!pending && source && (
        <Group style={{ gap: 6, padding: 16 }}>
          <Text kind="title">{source.source.name}</Text>
          <Text kind="small">
            预检版本 {source.source.revision} · {megabytes(source.source.bytes)} MB · 只读工程
          </Text>
          <Text kind="note">开始接收时再次检查并固定已同步版本。预检不会创建团队共享授权。</Text>
          {source.blocked && <Text kind="small">此共享码已有待核对接收，请从下方记录恢复。</Text>}
        </Group>
      )}
      {!pending && source && !source.blocked && (
        <AskingButton
          title="接收到授权电脑"
          question={{
            title: "确认接收共享工程？",
            note: "将为当前团队取得此共享工程的读取授权，并在原电脑保存只读工程。",
            confirm: "确认接收共享工程",
          }}
          disabled={busy}
          onConfirm={() => flow.receive(code)}
        />
      )}
    </View>
  );
}
