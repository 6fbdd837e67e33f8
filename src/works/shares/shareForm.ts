import type { WorkRecord } from "../workRecords";
import {
  type CreatedShare,
  longestShareName,
  type ShareDays,
  type WorkShareIntent,
} from "./workShareRecords";

/** The settings of a link, as the user edits them. */
export interface ShareForm {
  name: string;
  allowDownload: boolean;
  /** "keep": an existing link ends when it did before. */
  validDays: ShareDays | "keep";
  hasPassword: boolean;
  /** For an existing link: what becomes of its PIN. */
  pinAction: "keep" | "set" | "remove";
  pin: string;
  consent: boolean;
}

/** Works may have longer names than links, on several lines. */
export const shareName = (name: string): string =>
  [...name.replace(/\p{Cc}+/gu, " ").trim()].slice(0, longestShareName).join("").trim();

export const newShareForm = (work?: WorkRecord): ShareForm => ({
  name: shareName(work?.name ?? "") || "成片分享",
  allowDownload: false,
  validDays: 7,
  hasPassword: false,
  pinAction: "keep",
  pin: "",
  consent: false,
});

export const formOfIntent = ({ name, allowDownload, validDays, hasPassword }: WorkShareIntent) => ({
  name,
  allowDownload,
  validDays,
  hasPassword,
});

export const formOfShare = (share: CreatedShare): ShareForm => ({
  ...newShareForm(),
  name: share.name,
  allowDownload: share.allowDownload,
  validDays: share.expired ? 7 : "keep",
  hasPassword: share.hasPassword,
});

const isPin = (pin: string) => /^[0-9]{4}$/.test(pin);

export const isNewShareComplete = ({ name, hasPassword, pin, consent, validDays }: ShareForm) =>
  consent && validDays !== "keep" && shareName(name) !== "" && (!hasPassword || isPin(pin));

export const isUpdateComplete = ({ name, pinAction, pin }: ShareForm) =>
  shareName(name) !== "" && (pinAction !== "set" || isPin(pin));
