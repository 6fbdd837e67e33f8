import { nativeCache } from "@/core/media/nativeCache";
import { demand } from "@/core/records";
import { session } from "@/core/session/session";
import { type PickedPicture, pickers } from "@/platform/pickers";

/** A picture from the phone that a tool may work with. */
export interface ReferenceImage {
  uri: string;
  name: string;
  mimeType: "image/jpeg" | "image/png";
  /** In bytes. */
  size: number;
  /** In milliseconds, as `Date.now()`. */
  lastModified: number;
  /** In pixels, as displayed. */
  imageWidth: number;
  imageHeight: number;
  /** Its content, which only a browser offers. */
  file?: Blob;
}

type ChosenImages =
  { canceled: true; assets: null } | { canceled: false; assets: ReferenceImage[] };

const largestImage = 10 * 1024 * 1024;

/**
 * Lets the user take a photo, or pick up to `selectionLimit` pictures from the phone's library. The
 * copies on the phone are the tool's until the app is started again, or the account erased.
 */
export async function chooseReferenceImage(
  source: "camera" | "library",
  selectionLimit = 1,
): Promise<ChosenImages> {
  const { accountId } = session;
  demand(accountId, "请先登录账号");
  const request = { accountId, purpose: "tool", kind: "picker" } as const;
  const launch = () => pickReferenceImages(source, selectionLimit);
  const chosen = ({ assets }: ChosenImages) => (assets ?? []).map(({ uri }) => uri);
  return (await nativeCache().acquire(request, launch, chosen)).value;
}

/** The same for who keeps account of the copies. */
export async function pickReferenceImages(
  source: "camera" | "library",
  selectionLimit = 1,
): Promise<ChosenImages> {
  const limit = source === "camera" ? 1 : selectionLimit;
  const pictures = await pick(source, limit);
  if (pictures.length === 0) return { canceled: true, assets: null };
  const tooMany = limit > 1 ? "一次请选择 1 至 3 张模特照片" : "请选择一张图片";
  demand(pictures.length <= limit, tooMany);
  return { canceled: false, assets: pictures.map(referenceImage) };
}

async function pick(source: "camera" | "library", limit: number): Promise<PickedPicture[]> {
  if (source === "library") return pickers.pickPictures({ limit });
  const isAllowed = await pickers.allowCamera();
  demand(isAllowed, "尚未允许使用相机，请从相册选择图片或在系统设置中允许相机访问。");
  const picture = await pickers.takePicture();
  return picture ? [picture] : [];
}

function referenceImage(picture: PickedPicture): ReferenceImage {
  const { address, type, size = 0, width, height } = picture;
  const isRightSize = Number.isSafeInteger(size) && size >= 1 && size <= largestImage;
  demand(
    (type === "image/jpeg" || type === "image/png") && isRightSize,
    "图片支持jpg/png格式，文件大小不超过10M",
  );
  const isMeasured = [width, height, width * height].every(
    (count) => Number.isSafeInteger(count) && count >= 1,
  );
  demand(isMeasured, "图片尺寸无法核验或过大，请重新选择");
  const title = picture.name?.replace(/\.[^.]*$/, "") || "图片";
  return {
    uri: address,
    name: title + (type === "image/png" ? ".png" : ".jpg"),
    mimeType: type,
    size,
    lastModified: Date.now(),
    imageWidth: width,
    imageHeight: height,
    ...(picture.file && { file: picture.file }),
  };
}
