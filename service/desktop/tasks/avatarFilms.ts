/*
 * Plans and makes films in which a saved avatar speaks a sound from a project. Planning collects
 * what has to be chosen anew and still returns a title, a summary and an estimate; carrying out
 * looks the same face and sound up again and refuses if either has gone. Both take the price from
 * the sound's length, and the film is drawn inside a paid step.
 */
import { type AvatarInput, readAvatarInput } from "@/desktop/avatarFilms/avatarRecords";
import { importProfiles } from "@/desktop/imports/importProfiles";
import { kindName } from "@/desktop/references/referenceRecords";
import type { Painter } from "../../../studio/studio";
import { lengthText, speakingPoints } from "../../films/shownLength";
import { readInput } from "../../operations";
import { refuse } from "../../refusal";
import type { Asset } from "../computer/assets";
import type { DesktopAvatar } from "../computer/avatars";
import { isSample, type LendMedium, type ReadMedium } from "../computer/sampleMedia";
import { isSilent } from "../computer/silence";
import type { Desktop } from "../desktop";
import type { Asker, Capability } from "./capabilities";

/**
 * Used for both the check and its message, so the two can't drift apart.
 */
const longestMinutes = 8;

interface Parts {
  desktop: Desktop;
  readMedium: ReadMedium;
  lendMedium: LendMedium;
  painter: Painter;
}

/** Lets saved faces speak finished sounds. */
export function createAvatarFilms({ desktop, readMedium, lendMedium, painter }: Parts): Capability {
  const { projects, assets, avatars } = desktop;

  // Searches just the avatars that this member has in this team, so an id from elsewhere counts as
  // not found.
  const faceOf = ({ accountId, teamId }: Asker, { parameters }: AvatarInput) =>
    avatars.ofMember(accountId, teamId).find(({ id }) => id === parameters.avatarId);
  // The first asset id alone counts, and it must belong to an audio asset: the id of a picture is
  // treated like a missing sound.
  const soundOf = ({ projectId, assetIds }: AvatarInput) =>
    assets.ofProject(projectId).find(({ id, kind }) => id === assetIds[0] && kind === "audio");

  /** What has to be changed before the film can be made. */
  async function missingFor(asker: Asker, input: AvatarInput): Promise<string[]> {
    const project = projects.find(input.projectId);
    // A project made for another capability is as unusable as one of another team or one out of
    // the member's reach.
    const isOpen =
      project?.teamId === asker.teamId &&
      project.capabilityId === input.capabilityId &&
      projects.mayReach(asker.accountId, project);
    // Returns early, because the sound is looked up by project and means nothing without one.
    if (!isOpen) return ["原项目已不可用，请重新选择项目。"];
    const sound = soundOf(input);
    // Each check gives a message or an empty string; filtering leaves an empty list when nothing
    // has to change.
    return [
      faceOf(asker, input) ? "" : "所选形象已不可用，请重新选择形象。",
      sound ? await faultOf(sound) : "所选配音已不在项目里，请重新选择配音。",
    ].filter(Boolean);
  }

  async function faultOf(sound: Asset): Promise<string> {
    // Samples skip the silence check. For other sounds silence is reported ahead of a wrong length
    // or size.
    const isMute = !isSample(sound) && (await lendMedium(sound, isSilent));
    return isMute ? "所选配音里没有声音，请换一份配音。" : soundFault(sound);
  }

  /** The face says what is on the sound, as a film of the same length. */
  async function draw({ kind, key }: DesktopAvatar, sound: Asset, tell: (done: number) => void) {
    // An avatar has a bare key; wrapped like this it can be read or lent the way an asset is.
    const face = { content: key };
    const voice = await readMedium(sound);
    // A filmed face is lent to the painter for the length of the call, while any other kind is
    // read whole as a photo.
    if (kind === "video")
      return lendMedium(face, (film) => painter.draw({ kind: "talk", film, voice }, false, tell));
    return painter.draw({ kind: "live", photo: await readMedium(face), voice }, false, tell);
  }

  return {
    async plan(asker, given) {
      const input = readInput(readAvatarInput, given);
      const face = faceOf(asker, input);
      const sound = soundOf(input);
      const missing = await missingFor(asker, input);
      // Given even when something is missing: lines for an absent face or sound are left out, and
      // without a sound the estimate is empty.
      return {
        title: titleOf(face, sound),
        summary: [
          `项目：${projects.nameOf(input.projectId)}`,
          ...(face ? [`形象：${face.name}（${kindName(face.kind)}）`] : []),
          ...(sound ? [`配音：${sound.name}，${lengthText(sound.durationMs)}`] : []),
          "合成：口型随配音变化，成片与配音等长",
        ],
        missing,
        estimate: sound ? `预计普通算力 0，AIGC 算力 ${priceOf(sound).points}` : "",
      };
    },

    async carryOut(work) {
      const input = readAvatarInput(work.input);
      // The avatar may have been removed since the plan was made, so it is looked up anew before
      // anything is paid.
      const face = faceOf(work, input) ?? refuse(409, "所选形象已不可用，请重新生成方案。");
      const sound = soundOf(input) ?? refuse(409, "所选配音已不在项目里，请重新生成方案。");
      const content = await work.step({
        name: "film",
        label: "合成分身视频",
        price: priceOf(sound),
        // Passed as a function, so nothing is drawn until the step calls for it.
        make: () => draw(face, sound, work.tell),
      });
      return { films: [{ name: `${work.title}.mp4`, content }] };
    },
  };
}

/**
 * Milliseconds become seconds here: 5000 is priced as a duration of 5.
 */
const priceOf = ({ durationMs }: Asset) => ({
  bucket: "aigc" as const,
  points: speakingPoints({ duration: durationMs / 1000 }),
});

/** Why nobody can speak a sound; nothing when it can be spoken. */
export function soundFault({ durationMs, bytes }: Pick<Asset, "durationMs" | "bytes">): string {
  const { mostBytes, refusal } = importProfiles.digital_avatar;
  if (bytes > mostBytes) return `${refusal}。`;
  // Exactly 2000 ms is refused, while exactly 8 minutes, 480000 ms, is still accepted.
  if (durationMs > 2000 && durationMs <= longestMinutes * 60_000) return "";
  return `配音需大于2秒、至${longestMinutes}分钟，当前为${lengthText(durationMs)}，请换一份配音。`;
}

/** By which the user knows the film again: who speaks, and what. */
function titleOf(face?: DesktopAvatar, sound?: Asset): string {
  // Drops the extension, then turns runs of spaces and characters that file names can't hold into
  // one space: "a/b: c.mp3" becomes "a b c". The film's file is named after the task's title.
  const spoken = sound?.name.replace(/\.\w+$/, "").replace(/[\\/:*?"<>|\s]+/g, " ") ?? "";
  return [spoken.slice(0, 40), face?.name, "分身成片"].filter(Boolean).join("·");
}
