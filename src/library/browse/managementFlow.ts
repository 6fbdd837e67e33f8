import * as v from "valibot";
import { createStore } from "zustand/vanilla";
import { errorText } from "@/core/errorText";
import { createPendingRequest } from "@/core/flow/pendingRequest";
import { createSteps } from "@/core/flow/steps";
import { RequestError, request } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { randomUuid } from "@/platform/random";
import { cloudContext, cloudPath } from "../cloudCalls";
import { type CloudFile, readCloudFile } from "../cloudRecords";
import { cloudMoveTargets, type MoveTarget } from "./cloudMoveTargets";
import { type FolderReceipt, folderReceipt } from "./folderReceipts";

export type FileAction = "rename" | "move" | "trash" | "restore" | "delete";
export type LibraryEdit = { action: "create" } | { action: FileAction; file: CloudFile };

export interface ManagementInputs {
  accountId: string;
  teamId: number;
  /** The root folder of the team's library. */
  rootId: number;
  /** The folder that is shown; a new one goes there. */
  parentId: number;
  edit: LibraryEdit;
  onClose(): void;
  /** Gets the item as it is after the action. */
  onChanged(changed: CloudFile): void;
  onBusy(isBusy: boolean): void;
}

interface ManagementState {
  /** The action can be carried out. */
  ready: boolean;
  name: string;
  /** The name typed again before deleting for good. */
  confirmation: string;
  targets: MoveTarget[];
  targetId?: number;
  filter: string;
  /** The folder that an earlier attempt asked for. */
  pending?: FolderReceipt;
}

const isDeleted = (value: unknown, id: number) =>
  v.is(v.object({ id: v.literal(id), deleted: v.literal(true) }), value);

/** Carries out one action on a team's library. */
export function createManagementFlow(inputs: ManagementInputs) {
  const { accountId, teamId, rootId, parentId, edit, onClose, onChanged, onBusy } = inputs;
  const steps = createSteps("操作结果待确认");
  const store = createStore<ManagementState>(() => ({
    ready: false,
    name: edit.action === "create" ? "" : edit.file.name,
    confirmation: "",
    targets: [],
    filter: "",
  }));
  const { getState, setState } = store;
  const newFolder = createPendingRequest(
    folderReceipt(accountId, teamId, parentId),
    { other: "请先核对原文件夹创建结果", changed: "原文件夹创建回执已变化，请重新打开核对" },
    (pending) => setState(pending ? { pending, name: pending.name } : { pending }),
  );
  let isOpen = false;
  steps.state.subscribe(({ busy }, { busy: wasBusy }) => {
    if (isOpen && busy !== wasBusy) onBusy(busy);
  });

  async function prepare() {
    await cloudContext(accountId, teamId);
    if (edit.action === "create") {
      const notice = await newFolder.restore();
      if (notice) steps.setError(new Error(notice));
    }
    if (edit.action === "move") {
      const { value } = await request(cloudPath(teamId, "folders"));
      setState({ targets: cloudMoveTargets(value, teamId, rootId, edit.file) });
    }
    setState({ ready: true });
  }

  /** What sends the action. Wrong input fails here, before anything is sent. */
  function prepareRequest(): () => Promise<CloudFile> {
    if (edit.action !== "create") {
      const { action, file } = edit;
      const body = bodyOf(action, file);
      return () => change(action, file, body);
    }
    const receipt = getState().pending ?? {
      parentId,
      name: validName(getState().name, "请输入160字以内的文件夹名称"),
      requestId: randomUuid(),
    };
    return () => createFolder(receipt);
  }

  async function createFolder(receipt: FolderReceipt): Promise<CloudFile> {
    const send = (body: FolderReceipt) => request(cloudPath(teamId, "folders"), body);
    const { value } = await newFolder.send(receipt, send).catch(async (error) => {
      // Asking again would end the same way for ever.
      const isDone = error instanceof RequestError && error.requestState === "confirmed";
      if (isDone) await newFolder.finish(receipt);
      throw error;
    });
    const folder = readCloudFile(value, teamId);
    const isReady = folder.kind === "folder" && folder.status === "ready";
    demand(isReady, "原文件夹创建状态待核对");
    await newFolder.finish(receipt);
    return folder;
  }

  /** Gives the item as it is now. */
  async function change(action: FileAction, file: CloudFile, body: object): Promise<CloudFile> {
    const deadline = action === "delete" ? 120_000 : 15_000;
    const path = cloudPath(teamId, `files/${file.id}/${action}`);
    const { value } = await request(path, body, deadline);
    if (action === "delete") {
      demand(isDeleted(value, file.id), "云端删除尚未确认，保留原记录");
      return { ...file, status: "deleted" };
    }
    const changed = readCloudFile(value, teamId);
    const status = action === "trash" ? "trashed" : "ready";
    const isDone = changed.id === file.id && changed.status === status;
    demand(isDone, "素材操作结果与原记录不一致");
    return changed;
  }

  function bodyOf(action: FileAction, file: CloudFile) {
    const { name, targets, targetId, confirmation } = getState();
    if (action === "rename") return { name: validName(name, "请输入160字以内的名称") };
    if (action === "move") {
      const target = targets.find(({ id }) => id === targetId);
      demand(target, "请选择可用的目标文件夹");
      return { parentId: target.id };
    }
    const isConfirmed = action !== "delete" || confirmation === file.name;
    demand(isConfirmed, "请输入完整名称后确认永久删除");
    return {};
  }

  async function submitEdit() {
    const send = prepareRequest();
    const { canEdit } = await cloudContext(accountId, teamId);
    demand(canEdit, "当前成员没有素材编辑权限");
    if (!isOpen) return;
    const changed = await send().catch(explain);
    if (!isOpen) return;
    onChanged(changed);
    onClose();
  }

  function explain(error: unknown): never {
    const advice = getState().pending
      ? "；原回执已保存，重试将核对同一文件夹。"
      : "；请刷新目录核对原记录。";
    throw new Error(errorText(error, "操作结果待确认") + advice);
  }

  return {
    store,
    steps,
    open() {
      isOpen = true;
      return steps.run(() =>
        prepare().catch((error) => {
          throw new Error(errorText(error, "目录读取失败"));
        }),
      );
    },
    close() {
      isOpen = false;
    },
    async submit() {
      if (getState().ready) await steps.run(submitEdit);
    },
    setName: (name: string) => setState({ name }),
    setConfirmation: (confirmation: string) => setState({ confirmation }),
    setFilter: (filter: string) => setState({ filter }),
    choose: (targetId: number) => setState({ targetId }),
  };
}

export type ManagementFlow = ReturnType<typeof createManagementFlow>;

function validName(text: string, message: string): string {
  const name = text.trim();
  const isSized = name !== "" && name.length <= 160;
  // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
  demand(isSized && !/[\u0000-\u001f/\\]/.test(name), message);
  return name;
}
