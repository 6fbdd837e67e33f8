import { assetOrigin } from "@/core/settings";

const media = (name: string) => `${assetOrigin}/image-edits/${name}`;

/** What the tool made of a picture, and the sentence that asked for it. */
const example = (id: number, title: string, prompt: string) => ({
  id,
  title,
  prompt,
  imageUrl: media(`${id}-after.jpg`),
  serverUrl: media(`${id}-before.jpg`),
});

const withInput = (id: number, title: string, prompt: string) => ({
  ...example(id, title, prompt),
  inputImg: media(`${id}-before.jpg`),
});

const materialName = "指令示例";

/** The examples of the tools that edit a picture by instruction, by their profile id. */
export const imageEdits = {
  311: {
    materialName,
    styleList: [{ id: 1058, name: "指令P图", showImg: 1 }],
    materialList: [
      example(27014, "变清晰", "把这张模糊的照片变清晰，保留真实的皮肤和布料纹理"),
      example(27013, "修复老照片", "修复照片上的折痕和划痕，自然上色，保持人物五官不变"),
      example(27012, "变萌趣手办", "把照片里的人做成桌面上的萌趣手办，旁边放上包装盒"),
      example(27015, "修改季节", "把背景改成下雪的冬天，人物姿势和表情不变"),
      example(27010, "消除路人", "去掉背景里的所有路人，补全被遮住的风景"),
      example(27007, "修改光线", "改成傍晚的暖色逆光，让头发边缘透出金边"),
      example(27004, "修改表情", "让人物露出自然的微笑，其他地方保持不变"),
      example(27005, "修改人物", "把左边的人换成一只坐着的金毛犬"),
      example(27006, "修改背景", "把背景换成海边日落，保持人物和光线协调"),
      example(27008, "修改发型", "把头发改成齐肩短发，带一点空气刘海"),
      example(27009, "修改动作", "让人物抬起右手向镜头打招呼"),
      example(27003, "修改服装", "把上衣换成白色衬衫，搭配浅蓝色牛仔裤"),
      example(27002, "修改风格", "把照片改成水彩插画风格，保留人物特征"),
      example(27001, "修改文字", "把招牌上的文字改成“小满咖啡”，字体和透视不变"),
    ],
  },
  419: {
    materialName,
    materialList: [
      withInput(
        28128,
        "樱桃",
        "为这盒樱桃做一张详情页首屏：红色渐变背景，水珠飞溅，标题“当季现摘”，下方三个卖点",
      ),
      withInput(
        28125,
        "沙发",
        "为这张沙发做详情页：放进明亮的客厅，标注尺寸和面料，右侧留出卖点文字",
      ),
      withInput(28127, "西瓜", "为这个西瓜做夏日详情页：切开露出红瓤，冰块环绕，标题“一口爆汁”"),
      withInput(
        28124,
        "露营车",
        "为这辆露营车做详情页：停在湖边草地，分栏展示车内床铺、厨房和储物空间",
      ),
      withInput(28126, "手机壳", "为这款手机壳做详情页：多角度展示，突出防摔和手感，浅紫色背景"),
      withInput(
        28123,
        "垃圾袋",
        "为这款垃圾袋做详情页：展示加厚承重和抽绳收口，配对比图和简洁图标",
      ),
      withInput(28122, "包子", "为这屉包子做详情页：热气升腾，掰开露出馅料，标题“手工现包”"),
    ],
  },
  420: {
    materialName,
    materialList: [
      withInput(29006, "妆容分析", "分析我的五官，给出适合的日常妆容，并在照片旁标注步骤"),
      withInput(29002, "形象分析", "为我做一份形象分析报告，包含风格定位和三套穿搭建议"),
      withInput(29001, "发型分析", "根据我的脸型推荐六种发型，做成对比图并写出名称"),
      withInput(29003, "五官分析", "标注我的五官比例和特点，用简洁的线条和文字说明"),
      withInput(29007, "形象分析", "把我改造成职场精英形象，左右对比展示改造前后"),
      withInput(29004, "个人色彩分析", "判断我适合的色彩季型，列出推荐色卡和应避开的颜色"),
      withInput(29005, "电影感海报", "用我的照片做一张电影感海报，暖色调，加上片名和演职员表"),
    ],
  },
};
