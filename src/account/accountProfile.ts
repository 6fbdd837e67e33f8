/*
 * Turns an unknown value into an account profile and makes sure that it belongs to the expected
 * account. Missing or null texts become empty strings, and a foreign id fails.
 */
import * as v from "valibot";
import { demand, reader } from "@/core/records";
import { type ProfileAvatar, profileAvatar } from "./profilePicture/avatarRecords";

const readProfile = reader(
  v.object({
    id: v.string(),
    name: v.nullish(v.string(), ""),
    phone: v.nullish(v.string(), ""),
    email: v.nullish(v.string(), ""),
    avatar: v.optional(v.unknown()),
  }),
  "账号资料不一致",
);

export interface AccountProfile {
  id: string;
  name: string;
  /** Empty when none is bound. */
  phone: string;
  email: string;
  avatar?: ProfileAvatar;
}

export function checkProfile(value: unknown, accountId: string): AccountProfile {
  const { avatar, ...profile } = readProfile(value);
  demand(profile.id === accountId, "账号资料不一致");
  // The loose comparison catches null as well as undefined; in both cases the profile has no
  // avatar key at all.
  return avatar == null ? profile : { ...profile, avatar: profileAvatar(avatar, accountId) };
}
