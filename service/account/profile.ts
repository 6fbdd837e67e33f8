import * as v from "valibot";
import { cacheUuid } from "@/core/media/nativeCacheJournal";
import { label, reader, sha256, wholeNumber } from "@/core/records";
import type { Operations } from "../operations";
import { refuse } from "../refusal";
import type { Account, Accounts } from "./accounts";
import type { Avatars } from "./profilePictures";

const readNothing = () => undefined;
const readName = reader(
  v.object({ name: v.pipe(v.string(), v.trim(), label(30)) }),
  "昵称为 1 到 30 个字",
);
const requestId = v.custom<string>(cacheUuid);
const readRequestId = reader(v.object({ requestId }), "头像保存请求编号无效");
const readSave = reader(
  v.object({
    requestId,
    action: v.picklist(["image", "reset"]),
    expectedVersion: wholeNumber(),
    sourceHash: v.optional(v.union([sha256, v.literal("")]), ""),
    /** A JPEG as base64. */
    image: v.optional(v.string()),
  }),
  "头像保存请求无法读取",
);

/** The name and picture of an account. */
export function addProfile(
  { get, post }: Operations,
  { accounts, avatars }: { accounts: Accounts; avatars: Avatars },
) {
  const profile = ({ id, name, phone }: Account) => ({
    id,
    name,
    phone: `${phone.slice(0, 3)}****${phone.slice(-4)}`,
    avatar: avatars.shown(id),
  });

  get("mobile/profile", readNothing, (_, account) => profile(account));
  post("mobile/profile", readName, ({ name }, account) => {
    accounts.rename(account.id, name);
    return profile({ ...account, name });
  });

  // Nobody asks again after a save, so it is carried out before it is answered.
  post("mobile/profile/avatar", readSave, ({ image, ...save }, { id }) =>
    avatars.save({ ...save, accountId: id }, image),
  );
  get(
    "mobile/profile/avatar/requests/:requestId",
    readRequestId,
    ({ requestId }, { id }) =>
      avatars.find(id, requestId) ??
      refuse(404, "头像保存请求尚未送达，可按原图片重试，或关闭后重新选择"),
  );
  post("mobile/profile/avatar/requests/:requestId/cancel", readRequestId, ({ requestId }, { id }) =>
    avatars.cancel(id, requestId),
  );
}
