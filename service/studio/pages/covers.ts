import { type Canvas, createCanvas } from "@napi-rs/canvas";
import type { Expression } from "../figures/face";
import { wear } from "../photos/edits";
import type { Brief } from "../picture/brief";
import { styles } from "../picture/styles";
import { copyOf, fall, flow, ramp } from "../renderer/paint";
import {
  type Box,
  card,
  changed,
  collage,
  compare,
  corners,
  cover,
  figure,
  lay,
  note,
  type Page,
  play,
  type Scene,
  scene,
  shadow,
  sparkle,
  subtitle,
  tag,
  voice,
  within,
  write,
} from "./collage";
import { layouts } from "./layouts";
import { setPoster } from "./poster";

/** Leaves room for the title that lies over each cover. */
const low = (brief: Brief): Brief => ({ ...brief, headroom: 0.1 });
const stage = (text: string, seed: number): Scene => scene(text, seed, low);

const filter =
  (wish: string) =>
  (picture: Canvas): Canvas => {
    const canvas = createCanvas(picture.width, picture.height);
    const pen = canvas.getContext("2d");
    pen.filter = wish;
    pen.drawImage(picture, 0, 0);
    return canvas;
  };

const dull = filter("saturate(0.35) brightness(0.82) contrast(0.85)");
function sketch(picture: Canvas): Canvas {
  const drawing = copyOf(picture);
  styles.sketch(drawing);
  return drawing;
}

/** As a small old file looks when it is made large. */
function coarse(picture: Canvas): Canvas {
  const { width, height } = picture;
  const file = createCanvas(34, Math.round((34 * height) / width));
  file.getContext("2d").drawImage(picture, 0, 0, file.width, file.height);
  const canvas = createCanvas(width, height);
  const pen = canvas.getContext("2d");
  pen.imageSmoothingEnabled = false;
  pen.filter = "saturate(0.75) contrast(0.9)";
  pen.drawImage(file, 0, 0, width, height);
  return canvas;
}

const plain = (from: string, to: string): Scene =>
  collage(({ pen, tall }) => {
    pen.fillStyle = ramp(pen, [0, 0], [300, tall], [0, from], [1, to]);
    pen.fillRect(0, 0, 300, tall);
  });

const feeling =
  (expression: Partial<Expression>) =>
  (brief: Brief): Brief =>
    brief.subject.kind === "person"
      ? { ...brief, subject: { ...brief.subject, expression } }
      : brief;

/** The face of a portrait alone. */
const closer = (from: Scene): Scene =>
  collage((page) => lay(page, from, [-130, -page.tall * 0.32, 560, page.tall * 1.87]));

/** Three small pictures at the foot of a page. */
function trio(page: Page, scenes: readonly Scene[]) {
  scenes.forEach((what, index) => {
    card(page, what, [18 + index * 92, page.tall - 100, 80, 82]);
  });
}

/** What there was before, as a small print in a corner. */
const before = (page: Page, what: Scene) =>
  card(page, what, [20, page.tall - 136, 86, 114], { turn: -0.06, rim: 5, round: 3 });

/** What each tool does, shown in a picture, by its id. */
export const covers = {
  301: collage((page) => {
    cover(page, stage("狐狸雪地", 1));
    const { pen, tall } = page;
    pen.save();
    shadow(page, 16, 5);
    pen.fillStyle = "rgba(255,255,255,0.95)";
    pen.beginPath();
    pen.roundRect(18, tall - 80, 264, 60, 20);
    pen.fill();
    pen.restore();
    write(page, "初雪里的小狐狸", 34, tall - 49, { size: 23, colour: "#20263a" });
    pen.fillStyle = "#2862ff";
    pen.fillRect(200, tall - 63, 3, 28);
    play(page, 250, tall - 50, 20);
  }),
  302: collage((page) => {
    const { pen, tall } = page;
    cover(page, scene("宫殿风景清晨", 2));
    const edge = () => {
      pen.moveTo(300, tall * 0.36);
      pen.lineTo(0, tall * 0.68);
    };
    within(
      page,
      () => {
        edge();
        pen.lineTo(0, tall);
        pen.lineTo(300, tall);
      },
      () => cover(page, scene("宫殿风景夜", 2)),
    );
    pen.strokeStyle = "#fff";
    pen.lineWidth = 3.5;
    pen.beginPath();
    edge();
    pen.stroke();
    play(page, 150, tall * 0.52, 32);
  }),
  303: collage((page) => {
    cover(page, stage("汉服美女宫殿黄昏半身", 5));
    trio(page, [scene("汉服美女棚拍写真", 5), scene("汉服服装单品", 5), scene("宫殿风景黄昏", 5)]);
  }),
  305: (width, height) => layouts.petals({ text: "仙女云海", seed: 4, width, height }),
  306: collage((page) => compare(page, stage("小精灵森林", 2), sketch, 40)),
  307: stage("汉服美女桃花写真", 1),
  308: collage((page) => {
    cover(page, stage("健身男增肌运动草原半身晴蓝", 3));
    before(page, scene("健身男运动草原半身晴蓝", 3));
  }),
  309: collage((page) =>
    compare(page, stage("旗袍美女写真江南", 12), (picture) => wear(picture, 5)),
  ),
  310: collage((page) => compare(page, stage("小女孩花裙田野写真", 6), coarse)),
  311: collage((page) => {
    compare(page, stage("美女花裙海边写真", 4), dull, -30);
    sparkle(page, 244, 130, 18);
    sparkle(page, 272, 158, 9);
  }),
  312: collage((page) => {
    cover(page, stage("美女大衣城市全身", 3));
    card(page, scene("大衣服装单品", 3), [18, page.tall - 134, 88, 116]);
  }),
  314: collage((page) => {
    cover(page, plain("#ffb199", "#ff5e7e"));
    card(page, poster, [62, 92, 176, page.tall - 122], { turn: 0.05, round: 4, rim: 0 });
  }),
  315: collage((page) => {
    const { pen, tall } = page;
    const picture = scene("山水风景清晨", 4);
    const box: Box = [72, tall * 0.36, 156, tall * 0.36];
    cover(page, changed(picture, filter("brightness(0.78) saturate(0.8)")));
    within(
      page,
      () => pen.rect(...box),
      () => cover(page, picture),
    );
    pen.strokeStyle = "#fff";
    pen.lineWidth = 3;
    pen.strokeRect(...box);
    corners(page, [20, 92, 260, tall - 114], 30);
  }),
  316: collage((page) => {
    const { pen, tall } = page;
    cover(page, stage("可爱猫咪草原", 3));
    within(
      page,
      () => pen.rect(150, 0, 150, tall),
      () => {
        cover(page, checks);
        cover(page, sticker(figure("可爱猫咪草原", 3, low)));
      },
    );
    pen.strokeStyle = "#fff";
    pen.lineWidth = 3;
    pen.setLineDash([10, 9]);
    pen.strokeRect(150, -5, 200, tall + 10);
    pen.setLineDash([]);
  }),
  317: collage((page) => {
    cover(page, scene("海边风景黄昏", 3));
    card(page, lyrics, [44, 102, 212, 262], { turn: -0.06, rim: 0, round: 6 });
  }),
  318: stage("橙色唱片", 4),
  319: collage((page) => {
    cover(page, stage("唱歌少女舞台半身", 4));
    subtitle(page, "♪ 把心事唱给晚风");
  }),
  320: stage("红色钢琴", 3),
  323: stage("蓝色电脑", 5),
  324: collage((page) => {
    cover(page, stage("紫色麦克风", 4));
    voice(page, [30, page.tall - 74, 240, 50], "#5b46d9");
  }),
  327: collage((page) => {
    cover(page, stage("商务先生西装介绍手机都市晴", 2));
    subtitle(page, "大家好，欢迎来到直播间");
  }),
  329: collage((page) => {
    cover(page, stage("猫咪舞台", 4));
    note(page, 52, 150, 22, -0.2);
    note(page, 254, 190, 17, 0.2);
  }),
  330: collage((page) => {
    cover(
      page,
      scene("少年卫衣霓虹写真", 5, (brief) => low(feeling({ smile: 0.6, open: 0.9 })(brief))),
    );
    voice(page, [40, page.tall - 66, 220, 46]);
  }),
  331: collage((page) => {
    const face = (expression: Partial<Expression>, change?: (brief: Brief) => Brief) =>
      scene("小男孩毛衣棚拍写真", 3, (brief) =>
        feeling(expression)(change ? change(brief) : brief),
      );
    cover(page, face({ smile: 0.9, open: 0.7 }, low));
    trio(page, [
      closer(face({ smile: 1, blink: 1 })),
      closer(face({ smile: -1, gaze: [0, 0.8] })),
      closer(face({ smile: 0, open: 1, gaze: [0, -0.7] })),
    ]);
  }),
  334: collage((page) => {
    cover(page, stage("蓝色地球仪", 4));
    tag(page, "你好", 22, 108);
    tag(page, "Hello", 196, 160, "#ff7a45");
  }),
  338: collage((page) => compare(page, scene("客厅装修", 1), sketch, 40)),
  339: collage((page) => {
    cover(page, stage("古风剑客夜竹林写真", 1));
    const line = [..."夜雨十年灯"];
    line.forEach((sign, index) => {
      write(page, sign, 268, 120 + index * 34, { size: 30, face: "brush", align: "center" });
    });
  }),
  346: collage((page) => {
    cover(page, changed(scene("书房装修暖光", 2), filter("blur(3px) brightness(0.8)")));
    card(page, scene("爷爷毛衣写真晴", 1, feeling({ smile: 0.9, open: 0.3 })), [54, 96, 192, 236], {
      turn: 0.04,
      rim: 9,
      round: 3,
    });
    voice(page, [60, page.tall - 54, 180, 36]);
  }),
  347: stage("跳舞女孩舞台全身", 1),
  348: collage((page) => {
    cover(page, stage("主播裙介绍口红棚拍", 3));
    tag(page, "¥ 59", 24, page.tall - 62, "#ff4d4f");
  }),
  401: collage((page) => {
    cover(page, plain("#2d3f8f", "#141a38"));
    const scenes = ["樱桃", "猫咪草原", "奶茶", "宫殿风景黄昏", "露营车", "礼盒"];
    const height = (page.tall - 92 - 18 - 20) / 3;
    scenes.forEach((text, index) => {
      const x = 18 + (index % 2) * 137,
        y = 92 + Math.floor(index / 2) * (height + 10);
      card(page, scene(text, index + 1), [x, y, 127, height], { rim: 0, round: 16 });
    });
  }),
  404: collage((page) => {
    cover(page, stage("爷爷奶奶海边黄昏", 2));
    subtitle(page, "牵手，就是一辈子");
  }),
  405: collage((page) => {
    cover(page, stage("王妃宫殿夜写真", 1));
    subtitle(page, "这一世，我要赢回一切");
  }),
  408: collage((page) => {
    const picture = stage("美女花裙海边夕阳半身", 6);
    cover(page, picture);
    before(page, picture);
    play(page, 240, page.tall - 58, 30);
  }),
  417: collage((page) => {
    cover(page, changed(scene("咖啡馆装修暖光", 2), filter("blur(2.5px)")));
    cover(page, figure("少女毛衣奶茶半身暖光", 2, low));
    tag(page, "人气小店", 24, page.tall - 62, "#ff7a1a");
  }),
  418: collage((page) => {
    cover(page, stage("情侣大衣街头半身", 1));
    card(page, scene("口红", 1), [20, page.tall - 104, 84, 84]);
    tag(page, "同款好物", 118, page.tall - 62, "#ff4d4f");
  }),
  419: collage((page) => {
    cover(page, plain("#8fd3c9", "#2f8f8a"));
    card(page, shopPage, [58, 90, 184, page.tall - 90], { rim: 0, round: 14 });
  }),
  420: collage((page) => {
    cover(page, stage("美女礼服花园写真晴", 3));
    before(page, changed(scene("美女T恤棚拍写真", 3), dull));
  }),
  422: collage((page) => {
    const { pen, tall } = page;
    cover(page, stage("红色奶茶", 2));
    corners(page, [36, 96, 228, tall - 136], 34);
    pen.fillStyle = fall(
      pen,
      tall * 0.42,
      tall * 0.58,
      "rgba(40,98,255,0)",
      "rgba(64,150,255,0.65)",
    );
    pen.fillRect(36, tall * 0.42, 228, tall * 0.16);
    pen.fillStyle = "#dff0ff";
    pen.fillRect(30, tall * 0.58, 240, 3);
  }),
  427: stage("婚礼新娘新郎海边夕阳全身", 2),
  428: collage((page) => {
    const roles = ["女将军铠甲雪山写真", "女医生写真棚拍", "仙女云海写真"];
    roles.forEach((role, index) => {
      within(
        page,
        () => page.pen.rect(index * 100 + 1.5, 0, 97, page.tall),
        () => lay(page, scene(role, 3, asHeroine), [index * 100 - 100, 0, 300, page.tall]),
      );
    });
  }),
} satisfies Record<number, Scene>;

export type CoverName = keyof typeof covers;

/** The same face in every role. */
function asHeroine(brief: Brief): Brief {
  const { subject } = brief;
  if (subject.kind !== "person") return brief;
  return low({
    ...brief,
    side: 1,
    subject: { ...subject, person: { ...subject.person, seed: 21 } },
  });
}

const checks: Scene = collage(({ pen, tall }) => {
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, 300, tall);
  pen.fillStyle = "#d5dcea";
  for (let x = 0; x < 300; x += 30) {
    for (let y = 0; y < tall; y += 30) {
      pen.fillRect(x, y, 15, 15);
      pen.fillRect(x + 15, y + 15, 15, 15);
    }
  }
});

/** A cut-out figure with the white rim that scissors leave. */
const sticker = (from: Scene): Scene =>
  changed(from, (picture) => {
    const { width, height } = picture;
    const silhouette = createCanvas(width, height);
    const white = silhouette.getContext("2d");
    white.drawImage(picture, 0, 0);
    white.globalCompositeOperation = "source-in";
    white.fillStyle = "#fff";
    white.fillRect(0, 0, width, height);
    const canvas = createCanvas(width, height);
    const pen = canvas.getContext("2d");
    for (let turn = 0; turn < 24; turn++) {
      const angle = (turn / 24) * Math.PI * 2,
        far = width * 0.016;
      pen.drawImage(silhouette, Math.cos(angle) * far, Math.sin(angle) * far);
    }
    pen.drawImage(picture, 0, 0);
    return canvas;
  });

const lyrics: Scene = collage((page) => {
  const { pen, tall } = page;
  pen.fillStyle = fall(pen, 0, tall, "#fffaf0", "#f3e8d6");
  pen.fillRect(0, 0, 300, tall);
  ["晚风把你的名字", "轻轻吹到海面上", "我把没说完的话", "写成了一首歌"].forEach((line, index) => {
    const y = 64 + index * 78;
    write(page, line, 22, y, { size: 37, face: "brush", colour: "#2b2a44", weight: 400 });
    pen.strokeStyle = "rgba(60,70,110,0.25)";
    pen.lineWidth = 1.5;
    pen.stroke(
      flow([
        [20, y + 30],
        [280, y + 30],
      ]),
    );
  });
});

const poster: Scene = (width, height) => {
  const text = "精华新品海报，标题“焕亮”，副标题“把好光景留在脸上”，小字“限时上新”";
  return setPoster({ text, scene: "精华护肤品", seed: 3, width, height });
};

/** The page of a product in a shop. */
const shopPage: Scene = collage((page) => {
  const { pen, tall } = page;
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, 300, tall);
  lay(page, scene("香水", 3), [0, 0, 300, 260]);
  write(page, "山茶花淡香水", 20, 292, { size: 30, colour: "#20263a", weight: 800 });
  write(page, "¥ 199", 20, 334, { size: 32, colour: "#ff4d4f", weight: 800 });
  ["绿色香水", "粉色香水", "紫色香水"].forEach((text, index) => {
    card(page, scene(text, index + 5), [20 + index * 90, 366, 80, 96], { rim: 0, round: 10 });
  });
});
