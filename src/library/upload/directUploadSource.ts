import { nativeCache, stageSelectedUpload } from "@/core/media/nativeCache";
import { demand } from "@/core/records";
import type { LibraryChoice, Media } from "../browse/libraryChoice";
import type { CloudFile } from "../cloudRecords";
import { imageProfiles } from "./imageProfiles";
import { itemMedia, type UploadItem, type UploadMark } from "./uploadMatching";
import {
  chosenTypes,
  demandChosenKind,
  type HeldItem,
  type PictureSize,
  pickDocument,
  pickPicture,
  type TeamMember,
  type UploadSource,
} from "./uploadSource";

/**
 * What a tool says of the file that it wants from the phone. One of the first six groups tells its
 * entry; any of them makes the library an uploader without a library.
 */
export interface DirectInputs extends TeamMember, LibraryChoice {
  directImageSource?: "library" | "camera";
  directImageProfile?: number;
  directImageSlot?: number;
  directImagePurpose?: "photo-avatar-character";
  directVideoProfile?: 327;
  directAudioProfile?: 346;
  directVoiceSampleProfile?: 327;
  directAudioExtractProfile?: 327 | 346;
  directRecordedAudioProfile?: 327 | 346;
  initialImageAsset?: UploadItem;
  initialVideoAsset?: UploadItem;
  initialVoiceSampleAsset?: UploadItem;
  initialVoiceSampleLease?: string;
  initialRecordedAudioAsset?: UploadItem;
  initialRecordedAudioLease?: string;
  /** The upload to continue. */
  directUploadRequestId?: string;
  /** Takes the finished file; when it fails, the next start of the entry hands it over again. */
  onSelect?(file: CloudFile, size?: PictureSize): unknown;
  /** Learns the id of the upload before anything is sent. */
  onDirectReceiptSaved?(requestId: string): unknown;
  onDirectUploadComplete?(): void;
  onPickerCancelled?(): void;
}

interface EntryKind {
  /** What ties an upload to the entry; without a value the tool means another one. */
  mark(inputs: DirectInputs): UploadMark;
  preparing: string;
  retry: string;
  /** Refuses to go on with an upload of another entry. */
  foreign: string;
  limit?: { type: "audio/" | "video/"; most: number; refusal: string };
}

const megabyte = 1024 * 1024;
const sound = { preparing: "正在准备声音上传…", retry: "重试原声音" };
const film = { preparing: "正在准备视频上传…", retry: "重试原视频" };

const recording: EntryKind = {
  ...sound,
  mark: (inputs) => ({ recordedAudioProfile: inputs.directRecordedAudioProfile }),
  foreign: "原录音上传不属于此音频来源，请保留原回执核对",
  limit: { type: "audio/", most: 50 * megabyte, refusal: "请选择本次50MB以内的完整录音" },
};
const soundOfFilm: EntryKind = {
  ...film,
  mark: (inputs) => ({ audioExtractProfile: inputs.directAudioExtractProfile }),
  foreign: "原视频取音频上传不属于当前入口，请保留原回执核对",
  limit: { type: "video/", most: 300 * megabyte, refusal: "请选择300MB以内的完整视频文件" },
};
const voiceSample: EntryKind = {
  ...sound,
  mark: (inputs) => ({ voiceSampleProfile: inputs.directVoiceSampleProfile }),
  foreign: "原录音上传不属于此复刻音色入口，请保留原回执核对",
};
const personFilm: EntryKind = {
  ...film,
  mark: (inputs) => ({ videoSourceProfile: inputs.directVideoProfile }),
  foreign: "原视频上传不属于此口播入口，请保留原回执核对",
  limit: {
    type: "video/",
    most: 300 * megabyte,
    refusal: "请选择300MB以内的人物视频，声音不能代替人物画面",
  },
};
const voiceFile: EntryKind = {
  ...sound,
  mark: (inputs) => ({ audioSourceProfile: inputs.directAudioProfile }),
  foreign: "原声音上传不属于此照片数字人入口，请保留原回执核对",
};
const picture: EntryKind = {
  mark: (inputs) => ({
    sourceProfile: inputs.directImageProfile ?? 408,
    sourceSlot: inputs.directImageSlot,
    sourcePurpose: inputs.directImagePurpose,
  }),
  preparing: "正在准备图片上传…",
  retry: "重试原图片",
  foreign: "原上传不属于当前创作功能，已保留原回执",
};

/** The entry that the tool names; a library to look through has none. */
export function directEntry(inputs: DirectInputs): EntryKind | undefined {
  const isMeant = ({ mark }: EntryKind) =>
    Object.values(mark(inputs)).some((profile) => profile !== undefined);
  const named = [recording, soundOfFilm, voiceSample, personFilm, voiceFile].find(isMeant);
  return named ?? (inputs.directImageSource && picture);
}

/** Whether a film or sound is one that the entry takes. */
export const isWithinLimit = ({ limit }: EntryKind, { mime, size }: Media) =>
  !limit || (mime.startsWith(limit.type) && size <= limit.most);

interface DirectSource extends UploadSource {
  kind: EntryKind;
  /** The picture or film that the tool gave. */
  handedOver?: UploadItem;
}

/** The file that a tool has at hand or asks for. */
export function createDirectSource(inputs: DirectInputs): DirectSource {
  const kind = directEntry(inputs) ?? picture;
  const { directImageSource: from } = inputs;
  const handedOver = inputs.initialVideoAsset ?? inputs.initialImageAsset;
  const recorded = inputs.initialRecordedAudioAsset ?? inputs.initialVoiceSampleAsset;
  /** The hold on a recording ends with its upload, so it can't be taken twice. */
  let isRecordingUsed = false;

  async function pick(types?: string[]) {
    const held = await (from ? pickPicture(inputs, from) : pickDocument(inputs, types));
    if (!held) inputs.onPickerCancelled?.();
    return held;
  }

  return {
    kind,
    mark: kind.mark(inputs),
    foreign: kind.foreign,
    handedOver,
    isHandedOver: handedOver !== undefined,
    demandFitting(media: Media) {
      demand(isWithinLimit(kind, media), kind.limit?.refusal ?? "");
      demandChosenKind(media, inputs);
    },
    async take() {
      demandEntry(inputs, kind);
      if (recorded && !isRecordingUsed) {
        isRecordingUsed = true;
        return holdRecorded(inputs, recorded);
      }
      demand(kind !== recording, "原录音缓存不存在，请保留原上传回执核对");
      return handedOver ? stage(inputs, handedOver) : pick(chosenTypes(inputs));
    },
    // A photo that was just taken is nowhere else.
    endsWhenLeft: from !== "camera" || handedOver !== undefined,
    onReceiptSaved: inputs.onDirectReceiptSaved,
    accept: inputs.onSelect,
  };
}

/** Refuses what a tool hands over to an entry of another kind. */
function demandEntry(inputs: DirectInputs, kind: EntryKind) {
  const isRecording = !inputs.initialRecordedAudioAsset || kind === recording;
  demand(isRecording, "原录音与音频来源入口不一致");
  const isSample = kind === voiceSample && inputs.voiceSample;
  demand(!inputs.initialVoiceSampleAsset || isSample, "原录音与复刻音色入口不一致");
  demand(!inputs.initialVideoAsset || kind === personFilm, "原视频与口播入口不一致");
  const profile = imageProfiles.get(kind.mark(inputs).sourceProfile ?? 0);
  const isPicture = profile && (inputs.directImageSource === "library" || profile.camera);
  demand(!inputs.initialImageAsset || isPicture, "原图片与创作入口不一致");
}

/** A recording already lies in the cache, under the hold that the recorder took for it. */
async function holdRecorded(inputs: DirectInputs, item: UploadItem): Promise<HeldItem> {
  const leaseId = inputs.initialRecordedAudioLease ?? inputs.initialVoiceSampleLease;
  demand(leaseId, "原录音缓存尚未登记");
  const lease = await nativeCache().get(inputs.accountId, leaseId);
  const isOwn = lease?.teamId === inputs.teamId && lease.purpose === "upload";
  demand(isOwn && lease.uris[0] === item.uri, "原录音不属于当前账号与团队");
  return { item, leaseId };
}

async function stage({ accountId, teamId }: TeamMember, item: UploadItem): Promise<HeldItem> {
  const { name, size } = itemMedia(item);
  const { lease, uri } = await stageSelectedUpload(accountId, teamId, { ...item, name, size });
  return { item: { ...item, uri }, leaseId: lease.id };
}
