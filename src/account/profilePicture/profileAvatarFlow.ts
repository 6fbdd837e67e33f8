import { createStore } from "zustand/vanilla";
import { createJournaledOperation, type OperationState } from "@/core/flow/journaledOperation";
import { createSteps } from "@/core/flow/steps";
import { request, requestForAccount } from "@/core/net/accountClient";
import { demand } from "@/core/records";
import { onForegroundChange } from "@/platform/foreground";
import { randomUuid } from "@/platform/random";
import { checkProfile } from "../accountProfile";
import { storedAvatarReceipt } from "./avatarReceipts";
import {
  type AvatarReceipt,
  type AvatarState,
  avatarForward,
  avatarReceipt,
  avatarState,
  avatarTerminal,
  type ProfileAvatar,
} from "./avatarRecords";
import { type PickedAvatar, pickProfileAvatar } from "./pickProfileAvatar";

interface AvatarFlowState extends OperationState<AvatarReceipt, AvatarState> {
  avatar?: ProfileAvatar;
  picked?: PickedAvatar;
}

export type ProfileAvatarFlow = ReturnType<typeof createProfileAvatarFlow>;

/**
 * Changes an account's picture by one journaled request. After a lost answer or a restart that
 * request is only asked about; the user decides whether it is sent again or closed.
 */
export function createProfileAvatarFlow(accountId: string, onChanged: () => Promise<unknown>) {
  const store = createStore<AvatarFlowState>(() => ({ isReady: false }));
  const steps = createSteps("头像保存结果待核对");
  const { getState, setState } = store;
  let isOpen = false;
  let stopListening = () => {};

  async function readAvatar(): Promise<ProfileAvatar> {
    const { avatar } = checkProfile((await request("mobile/profile")).value, accountId);
    demand(avatar, "头像服务暂不可用");
    setState({ avatar });
    return avatar;
  }

  /** Asks about a save, or goes on with it. */
  async function callFor(receipt: AvatarReceipt, path = "", body?: object) {
    const place = `mobile/profile/avatar/requests/${receipt.requestId}${path}`;
    const { value } = await requestForAccount(accountId, place, body);
    return avatarState(value, accountId, receipt);
  }

  const saving = createJournaledOperation(store, {
    record: storedAvatarReceipt(accountId),
    words: { other: "已有原头像保存操作待核对", changed: "原头像保存回执已变化" },
    query: callFor,
    isNewer: avatarForward,
    isOver: avatarTerminal,
    async onAnswer(outcome) {
      if (!avatarTerminal(outcome)) return;
      setState({ picked: undefined });
      await readAvatar();
      if (outcome.state === "saved") await onChanged();
    },
    isOpen: () => isOpen,
  });

  async function restore() {
    const notice = await saving.restore();
    if (notice) steps.setError(new Error(notice));
    const { activeRequest } = await readAvatar();
    if (getState().pending) return saving.ask();
    // A save that another phone began is followed here as well.
    if (activeRequest && activeRequest.action !== "cancel") {
      await saving.adopt(avatarReceipt(activeRequest, accountId));
    }
  }

  function open() {
    isOpen = true;
    stopListening = onForegroundChange((isForeground) => {
      if (isForeground) steps.run(() => (getState().pending ? saving.ask() : readAvatar()), true);
    });
    return steps.run(restore);
  }

  function close() {
    isOpen = false;
    stopListening();
  }

  const choose = () =>
    steps.run(async () => {
      const picked = await pickProfileAvatar(accountId);
      if (!picked || !isOpen) return;
      const { pending } = getState();
      const isOriginal = pending?.action === "image" && pending.sourceHash === picked.sourceHash;
      demand(!pending || isOriginal, "所选图片与原保存操作不一致，请先关闭原操作后重新选择");
      setState(pending ? { picked } : { picked, outcome: undefined });
    });

  const save = (action: AvatarReceipt["action"]) =>
    steps.run(async () => {
      const { avatar, picked, pending, isReady } = getState();
      demand(avatar && isReady, "请先读取账号头像");
      demand(action === "reset" || picked, "请先选择头像图片");
      const image = action === "image" ? picked : undefined;
      const sourceHash = image?.sourceHash ?? "";
      const fresh = { accountId, requestId: randomUuid(), action, sourceHash };
      const receipt = pending ?? { ...fresh, expectedVersion: avatar.version };
      demand(!receipt.closing, "原关闭结果待核对");
      const isSame = receipt.action === action && receipt.sourceHash === sourceHash;
      demand(isSame, "原头像配置不一致");
      const { requestId, expectedVersion } = receipt;
      const content = image && { sourceHash, image: image.image };
      const body = { requestId, action, expectedVersion, ...content };
      await saving.send(receipt, async () => {
        const path = "mobile/profile/avatar";
        const { value } = await requestForAccount(accountId, path, body, 120_000);
        return avatarState(value, accountId, receipt);
      });
    });

  /** Gives the save up, unless the service has carried it out already. */
  const closeRequest = () =>
    steps.run(() =>
      saving.tell(
        (receipt) => callFor(receipt, "/cancel", {}),
        (stored) => ({ ...stored, closing: true }),
      ),
    );

  return {
    store,
    steps,
    open,
    close,
    choose,
    save,
    closeRequest,
    query: () => steps.run(saving.ask),
    readProfile: () => steps.run(readAvatar),
    chooseAnew: () => setState({ outcome: undefined }),
    /** Leaves the result behind; true once the rest of the app knows of it. */
    finish: async () => (await steps.run(onChanged)) && isOpen,
  };
}
