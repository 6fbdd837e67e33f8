import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { cameToNothing, requestForAccount } from "@/core/net/accountClient";
import { demand, reader, text, wholeNumber } from "@/core/records";
import { storedRecord } from "@/core/storage/storedRecord";
import { type CloudFile, readCloudFile } from "@/library/cloudRecords";
import { randomUuid } from "@/platform/random";
import { requestId as uuid } from "@/projects/projectFields";
import { canImport, importProfiles } from "../imports/importProfiles";
import type { RelayPlace } from "../relay/relayRecords";

const capabilityId = "intelligent_analysis";

/** What is said while a film of the team is on its way into the project. */
export const transferLines = {
  submitting: "正在登记视频传输",
  syncing: "正在准备原电脑视频",
  retry: "原视频传输待恢复",
  stopping: "正在停止传输",
  cancelled: "传输已停止",
  removed: "原电脑视频已移除",
  not_started: "原视频状态待核对",
  ready: "",
} as const;
type TransferStatus = keyof typeof transferLines;
const statuses = Object.keys(transferLines) as TransferStatus[];
const moving = ["submitting", "syncing", "stopping"];

const readTransfer = (value: unknown, teamId: number) =>
  reader(
    v.object({
      teamId: v.literal(teamId),
      projectId: text(180),
      fileId: wholeNumber(1),
      name: v.string(),
      requestId: uuid,
    }),
    "原视频传输记录无效",
  )(value);
type AnalysisTransfer = ReturnType<typeof readTransfer>;

/** A film as projects have it. */
export interface ProjectVideo {
  id: string;
  name: string;
}

interface TransferState {
  /** The last film that was sent. It stays known once it is there. */
  transfer?: AnalysisTransfer;
  /** As the service last told it. */
  status?: TransferStatus;
}

/** Brings one film of the team's library into a project on the desktop. `onReady` gets it as it is there. */
export function createAnalysisTransfer(
  { accountId, teamId }: RelayPlace,
  onReady: (video: ProjectVideo) => void,
) {
  const store = createStore<TransferState>(() => ({}));
  const { getState, setState } = store;
  const record = storedRecord(
    `tarvo.mobile.analysis.v1:${accountId}:${teamId}:transfer`,
    (value) => readTransfer(value, teamId),
    { name: "视频传输记录", unsaved: "视频传输记录尚未保存，未提交" },
  );

  const post = async (path: string, body: object = {}): Promise<unknown> => {
    const wish = { ...body, teamId, capabilityId };
    return (await requestForAccount(accountId, `mobile/desktop/imports${path}`, wish)).value;
  };

  async function find(requestId: string): Promise<unknown> {
    const path = `mobile/desktop/imports/${requestId}?teamId=${teamId}`;
    return (await requestForAccount(accountId, path)).value;
  }

  async function keep(transfer: AnalysisTransfer) {
    await record.write(transfer);
    setState({ transfer });
  }

  function accept(value: unknown, transfer: AnalysisTransfer) {
    const { projectId, fileId, requestId } = transfer;
    const own = {
      teamId: v.literal(teamId),
      projectId: v.literal(projectId),
      fileId: v.literal(fileId),
    };
    const { status, asset } = reader(
      v.object({
        ...own,
        requestId: v.literal(requestId),
        capabilityId: v.literal(capabilityId),
        status: v.picklist(statuses),
        asset: v.optional(v.unknown()),
      }),
      "原视频传输回执不一致",
    )(value);
    if (getState().transfer?.requestId !== requestId) return;
    setState({ status });
    if (status === "ready") onReady(readAsset(asset, transfer));
  }

  /** The service may have the same film already, under the id of an earlier request. */
  async function adopt(value: unknown, transfer: AnalysisTransfer) {
    const { projectId, fileId } = transfer;
    const { requestId } = reader(
      v.object({
        projectId: v.literal(projectId),
        fileId: v.literal(fileId),
        requestId: uuid,
      }),
      "原视频回执无效",
    )(value);
    const known = { ...transfer, requestId };
    await keep(known);
    accept(await find(requestId), known);
  }

  async function forget() {
    await record.remove();
    setState({ transfer: undefined, status: undefined });
  }

  async function send(transfer: AnalysisTransfer) {
    const value = await post("", transfer).catch(async (error: unknown) => {
      if (cameToNothing(error)) await forget();
      throw error;
    });
    const isKnown = Reflect.get(Object(value), "status") === "existing";
    if (isKnown) await adopt(value, transfer);
    else accept(value, transfer);
  }

  /** A step about the transfer that there is. */
  const withTransfer = (step: (transfer: AnalysisTransfer) => Promise<void>) => async () => {
    const { transfer } = getState();
    if (transfer) await step(transfer);
  };
  const read = withTransfer(async (transfer) => accept(await find(transfer.requestId), transfer));

  return {
    store,
    /** Reads what was stored, and gives what to tell the user when that makes no sense. */
    async restore(): Promise<string> {
      const { record: transfer, notice } = await record.readOrSetAside();
      setState({ transfer });
      return notice;
    },
    isMoving: () => moving.includes(getState().status ?? ""),
    /** Stores that a file of the team is wanted. `send` follows. */
    async choose(file: CloudFile, projectId: string) {
      const { id: fileId, name } = readCloudFile(file, teamId);
      const isFitting = canImport(importProfiles.matrix_publishing, file);
      demand(isFitting, "请选择500MB以内的已就绪视频");
      await keep({ teamId, projectId, fileId, name, requestId: randomUuid() });
      setState({ status: "submitting" });
    },
    send: withTransfer(send),
    read,
    resume: withTransfer(async (transfer) => {
      if (getState().status !== "retry") return send(transfer);
      accept(await post(`/${transfer.requestId}/retry`), transfer);
    }),
    stop: withTransfer(async (transfer) =>
      accept(await post(`/${transfer.requestId}/cancel`, transfer), transfer),
    ),
    /** The film is no longer wanted. What has come of it stays in its project. */
    forget,
  };
}

/** What the computer doesn't name is called like the file that it got. */
const readAsset = (value: unknown, { projectId, name }: AnalysisTransfer): ProjectVideo =>
  reader(
    v.object({
      id: uuid,
      name: v.nullish(v.string(), name),
      projectId: v.literal(projectId),
      kind: v.literal("video"),
    }),
    "电脑未返回当前项目的视频",
  )(value);
