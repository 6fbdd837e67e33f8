import { createStore } from "zustand/vanilla";
import { createPendingRequest } from "@/core/flow/pendingRequest";
import { createSteps } from "@/core/flow/steps";
import { request } from "@/core/net/accountClient";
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

interface AvatarFlowState {
  avatar?: ProfileAvatar;
  /** The save that is underway; it is stored before it is sent. */
  receipt?: AvatarReceipt;
  /** The newest known state of that save, or of the one that has just ended. */
  outcome?: AvatarState;
  picked?: PickedAvatar;
  /** The stored receipt was read: only then is it known that no save is underway. */
  isReady: boolean;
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
  const pending = createPendingRequest(
    storedAvatarReceipt(accountId),
    { other: "已有原头像保存操作待核对", changed: "原头像保存回执已变化" },
    (receipt) => setState({ receipt }),
  );
  let isOpen = false;
  let stopListening = () => {};
  let reported = "";

  async function readAvatar(): Promise<ProfileAvatar> {
    const { avatar } = checkProfile((await request("mobile/profile")).value, accountId);
    demand(avatar, "头像服务暂不可用");
    setState({ avatar });
    return avatar;
  }

  /** Takes a state that the service gave, unless it is late or steps back. */
  async function accept(value: unknown, receipt: AvatarReceipt) {
    const { requestId } = receipt;
    const next = avatarState(value, accountId, receipt);
    const { receipt: held, outcome } = getState();
    if (!isOpen || held?.requestId !== requestId || !avatarForward(outcome, next)) return;
    setState({ outcome: next });
    if (!avatarTerminal(next)) return;
    await pending.finish(receipt);
    setState({ picked: undefined });
    await readAvatar();
    if (next.state !== "saved" || reported === requestId) return;
    reported = requestId;
    await onChanged();
  }

  const pathOf = ({ requestId }: AvatarReceipt) => `mobile/profile/avatar/requests/${requestId}`;

  async function askAgain() {
    const { receipt } = getState();
    if (receipt) await accept((await request(pathOf(receipt))).value, receipt);
  }

  async function restore() {
    const notice = await pending.restore();
    setState({ isReady: true });
    if (notice) steps.setError(new Error(notice));
    const { activeRequest } = await readAvatar();
    // A save that another phone began is followed here as well.
    if (!getState().receipt && activeRequest && activeRequest.action !== "cancel") {
      await pending.adopt(avatarReceipt(activeRequest, accountId));
    }
    await askAgain();
  }

  function open() {
    isOpen = true;
    stopListening = onForegroundChange((isForeground) => {
      if (isForeground) steps.run(() => (getState().receipt ? askAgain() : readAvatar()), true);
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
      const { receipt } = getState();
      const isOriginal = receipt?.action === "image" && receipt.sourceHash === picked.sourceHash;
      demand(!receipt || isOriginal, "所选图片与原保存操作不一致，请先关闭原操作后重新选择");
      setState(receipt ? { picked } : { picked, outcome: undefined });
    });

  const save = (action: AvatarReceipt["action"]) =>
    steps.run(async () => {
      const { avatar, picked, receipt: held, isReady } = getState();
      demand(avatar && isReady, "请先读取账号头像");
      demand(action === "reset" || picked, "请先选择头像图片");
      const image = action === "image" ? picked : undefined;
      const sourceHash = image?.sourceHash ?? "";
      const fresh = { accountId, requestId: randomUuid(), action, sourceHash };
      const receipt = held ?? { ...fresh, expectedVersion: avatar.version };
      demand(!receipt.closing, "原关闭结果待核对");
      const isSame = receipt.action === action && receipt.sourceHash === sourceHash;
      demand(isSame, "原头像配置不一致");
      const { requestId, expectedVersion } = receipt;
      const content = image && { sourceHash, image: image.image };
      const body = { requestId, action, expectedVersion, ...content };
      const send = () => request("mobile/profile/avatar", body, 120_000);
      await accept((await pending.send(receipt, send)).value, receipt);
    });

  /** Gives the save up, unless the service has carried it out already. */
  const closeRequest = () =>
    steps.run(async () => {
      const { receipt } = getState();
      if (!receipt) return;
      const closing = await pending.note(receipt, (stored) => ({ ...stored, closing: true }));
      await accept((await request(`${pathOf(receipt)}/cancel`, {})).value, closing);
    });

  return {
    store,
    steps,
    open,
    close,
    choose,
    save,
    closeRequest,
    query: () => steps.run(askAgain),
    readProfile: () => steps.run(readAvatar),
    chooseAnew: () => setState({ outcome: undefined }),
    /** Leaves the result behind; true once the rest of the app knows of it. */
    finish: async () => (await steps.run(onChanged)) && isOpen,
  };
}
