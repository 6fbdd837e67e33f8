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

/** These take up to four pictures. */
const several = [303, 427, 428];

const single: Partial<Record<number, string>> = {
  417: "上传商铺门头图片",
  418: "上传商品图",
};

/** What a place for a picture is called. */
export function pictureNames(profileId: number, slot: number): PictureNames {
  if (profileId === 302) {
    const caption = slot === 0 ? "首帧" : "尾帧";
    const name = `${caption}图片`;
    return { name, add: `添加${name}`, change: `更换${name}`, remove: `移除${name}`, caption };
  }
  if (several.includes(profileId)) {
    const name = `参考图${slot + 1}`;
    return {
      name,
      add: `上传${name}`,
      change: `更换${name}`,
      remove: `移除${name}`,
      caption: name,
    };
  }
  const add = single[profileId] ?? "上传图片";
  return { name: add, add, change: "更换图片", remove: "移除图片" };
}
