import { nativeCache } from "@/core/media/nativeCache";
import type { CacheKind, CacheLease } from "@/core/media/nativeCacheJournal";
import { demand } from "@/core/records";
import { pickers } from "@/platform/pickers";
import { pictureEditor } from "@/platform/pictureEditor";
import { sha256 } from "@/platform/random";

export interface PickedAvatar {
  /** For the preview: the file itself is gone by then. */
  uri: string;
  /** A JPEG as base64. */
  image: string;
  sourceHash: string;
}

const mostPixels = 40_000_000;
const mostBytes = 20 * 1024 ** 2;
const mostSentBytes = 2 * 1024 ** 2;
const side = 512;

/** Makes a small square picture of a photo that the user picks; nothing when none is picked. */
export async function pickProfileAvatar(accountId: string): Promise<PickedAvatar | undefined> {
  const leases: CacheLease[] = [];
  async function acquire<T>(
    kind: CacheKind,
    launch: () => Promise<T>,
    selected: (value: T) => string[],
  ): Promise<T> {
    const request = { accountId, purpose: "avatar", kind } as const;
    const { value, lease } = await nativeCache().acquire(request, launch, selected);
    if (lease) leases.push(lease);
    return value;
  }

  try {
    const photo = await acquire(
      "picker",
      () => pickers.pickSquarePicture(),
      (picked) => (picked ? [picked.address] : []),
    );
    if (!photo) return undefined;
    const { address, width, height, size = 0 } = photo;
    const isFit = width > 0 && height > 0 && width * height <= mostPixels && size <= mostBytes;
    demand(isFit, "请选择20MB以内、尺寸适中的图片");
    const { base64 } = await acquire(
      "manipulator",
      () => pictureEditor.crop(address, middle(width, height), { width: side, height: side }, 0.85),
      (cropped) => [cropped.address],
    );
    demand(base64, "无法读取头像图片，请重新选择");
    const bytes = decodeAvatarBase64(base64);
    demand(bytes.length <= mostSentBytes, "头像图片过大，请重新选择");
    const uri = `data:image/jpeg;base64,${base64}`;
    return { uri, image: base64, sourceHash: await sha256(bytes) };
  } finally {
    await releaseAll(accountId, leases);
  }
}

async function releaseAll(accountId: string, leases: CacheLease[]) {
  const ends = leases.map(({ id }) => nativeCache().release(accountId, id));
  const isClear = (await Promise.allSettled(ends)).every(({ status }) => status === "fulfilled");
  demand(isClear, "头像临时图片清理待核对，请稍后重试");
}

/** The largest square in the middle of a picture. */
function middle(width: number, height: number) {
  const edge = Math.min(width, height);
  const x = Math.floor((width - edge) / 2);
  const y = Math.floor((height - edge) / 2);
  return { x, y, width: edge, height: edge };
}

export function decodeAvatarBase64(text: string): Uint8Array<ArrayBuffer> {
  const isWhole = text.length <= 2_800_000 && text.length % 4 === 0;
  demand(isWhole && /^[A-Za-z0-9+/]+={0,2}$/.test(text), "头像图片数据无效");
  return Uint8Array.from(atob(text), (character) => character.charCodeAt(0));
}
