export interface PictureNames {
  /** Of the picture itself. */
  name: string;
  /** What is tapped to put one in, to change it and to take it out. */
  add: string;
  change: string;
  remove: string;
  /** Below a picture that is one of several. */
  caption?: string;
}

interface Pictured {
  photos: number;
  pictureName?: string;
}

/** What a place for a picture is called, of as many as the tool has. */
export function pictureNames({ photos, pictureName }: Pictured, slot: number): PictureNames {
  if (photos === 1) {
    const add = `上传${pictureName ?? "图片"}`;
    return { name: add, add, change: "更换图片", remove: "移除图片" };
  }
  const isPair = photos === 2;
  const caption = isPair ? (slot === 0 ? "首帧" : "尾帧") : `参考图${slot + 1}`;
  const name = isPair ? `${caption}图片` : caption;
  const add = `${isPair ? "添加" : "上传"}${name}`;
  return { name, add, change: `更换${name}`, remove: `移除${name}`, caption };
}
