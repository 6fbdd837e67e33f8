import { dirname, join } from "node:path";
import { type Canvas, createCanvas, loadImage } from "@napi-rs/canvas";
import { createEasel } from "../easel";
import { trimmed } from "../photos/edges";
import { lift } from "../photos/matte";
import { readBrief } from "../picture/brief";
import { paint } from "../picture/picture";
import { family } from "../renderer/fonts";
import { isParted } from "./clothes";
import { isCalled, namedIn } from "./named";
import type { Change } from "./retouch";

const easel = createEasel(2);
afterAll(() => easel.close());

const retouch = async (photo: Canvas, change: Change) =>
  loadImage(await easel.draw({ kind: "retouch", photo: photo.toBuffer("image/png"), change }));
const check = (photo: Canvas, change: Change) =>
  easel.draw({ kind: "retouchable", photo: photo.toBuffer("image/png"), change });

/** Red, green, blue and cover of a dot. */
async function dotsOf(picture: Awaited<ReturnType<typeof retouch>> | Canvas) {
  const pen = createCanvas(picture.width, picture.height).getContext("2d");
  pen.drawImage(picture, 0, 0);
  return (x: number, y: number) => [...pen.getImageData(x, y, 1, 1).data];
}

function draw(
  width: number,
  height: number,
  paintOn: (pen: ReturnType<Canvas["getContext"]>) => void,
) {
  const canvas = createCanvas(width, height);
  paintOn(canvas.getContext("2d"));
  return canvas;
}

const portrait = paint(readBrief("汉服女写真 竹林", 3), 300, 400);

/** Sky above a meadow. */
const view = draw(240, 160, (pen) => {
  pen.fillStyle = "#7db4e6";
  pen.fillRect(0, 0, 240, 160);
  pen.fillStyle = "#4f8a3a";
  pen.fillRect(0, 90, 240, 70);
});

test("whoever is on a photo is cut out of it, as large as they were", async () => {
  const cut = await retouch(portrait, { kind: "cutout" });
  const dot = await dotsOf(cut);
  expect([cut.width, cut.height]).toEqual([300, 400]);
  expect([dot(8, 8)[3], dot(150, 160)[3], dot(150, 390)[3]]).toEqual([0, 255, 255]);
  await expect(
    check(
      draw(200, 200, () => {}),
      { kind: "cutout" },
    ),
  ).rejects.toThrow("主体");
});

test("white goods come off white ground without their shadow, and what can't be told apart is refused", async () => {
  const goods = draw(400, 400, (pen) => {
    pen.fillStyle = "#f8f8f8";
    pen.fillRect(0, 0, 400, 400);
    pen.filter = "blur(9px)";
    pen.fillStyle = "#aaa";
    pen.fillRect(130, 285, 140, 25);
    pen.filter = "none";
    pen.fillStyle = "#dcdcdc";
    pen.fillRect(120, 120, 160, 160);
    pen.fillStyle = "#777";
    pen.fillRect(120, 268, 160, 12);
  });
  const dot = await dotsOf(await retouch(goods, { kind: "cutout" }));
  expect([dot(200, 140)[3], dot(200, 270)[3], dot(200, 305)[3]]).toEqual([255, 255, 0]);
  const haze = draw(400, 400, (pen) => {
    pen.filter = "blur(14px)";
    for (let at = 0; at < 400; at++) {
      pen.fillStyle = `hsl(${at * 47}, 60%, ${30 + (at % 5) * 10}%)`;
      pen.fillRect((at * 83) % 400, (at * 59) % 400, 60, 45);
    }
  });
  await expect(check(haze, { kind: "cutout" })).rejects.toThrow("背景简单");
});

const fruit = draw(400, 400, (pen) => {
  pen.fillStyle = "#fff";
  pen.fillRect(0, 0, 400, 400);
  for (const [x, y, size] of [
    [110, 200, 70],
    [290, 170, 70],
    [210, 320, 35],
  ] as const) {
    const light = pen.createRadialGradient(x - size / 3, y - size / 3, 0, x, y, size);
    light.addColorStop(0, "#f08a5a");
    light.addColorStop(1, "#b3261e");
    pen.fillStyle = light;
    pen.beginPath();
    pen.arc(x, y, size, 0, 7);
    pen.fill();
  }
});

test("fruit in several pieces is cut out whole", async () => {
  const dot = await dotsOf(await retouch(fruit, { kind: "cutout", kept: "goods" }));
  expect([dot(110, 200)[3], dot(290, 170)[3], dot(210, 320)[3], dot(200, 60)[3]]).toEqual([
    255, 255, 255, 0,
  ]);
});

test("a girl and her dog are cut out together, or either of them alone", async () => {
  const both = paint(readBrief("女孩和狗，草地", 4), 360, 480);
  const shown = async (kept: "all" | "people" | "goods") => {
    const dot = await dotsOf(await retouch(both, { kind: "cutout", kept }));
    return [dot(95, 282), dot(188, 412), dot(20, 20)].map(([, , , share = 0]) => share > 200);
  };
  expect(await shown("all")).toEqual([true, true, false]);
  expect(await shown("people")).toEqual([true, false, false]);
  expect(await shown("goods")).toEqual([false, true, false]);
});

test("goods lie on a table with their shade below, and would float before the sea", async () => {
  const edit = (text: string) => ({ kind: "edit", text }) as const;
  const dot = await dotsOf(await retouch(fruit, edit("背景换成木桌")));
  const [red = 0, , blue = 0] = dot(20, 380);
  expect(red - blue).toBeGreaterThan(40);
  const lightAt = (x: number, y: number) => dot(x, y)[1]!;
  expect(lightAt(209, 311)).toBeLessThan(0.85 * lightAt(20, 311));
  await expect(check(fruit, edit("背景换成海边"))).rejects.toThrow("悬在半空");
  await expect(check(portrait, edit("背景换成木桌"))).rejects.toThrow("人和宠物");
});

test.each([
  ["a bottle stands", 100, 300, 0, true],
  ["a chest stands", 280, 120, 0, true],
  ["a pen lies", 40, 300, 0.5, false],
])("%s on a table, which is seen as it was", async (_, width, height, turn, isStanding) => {
  const goods = draw(400, 400, (pen) => {
    pen.fillStyle = "#fff";
    pen.fillRect(0, 0, 400, 400);
    pen.fillStyle = "#b3261e";
    pen.translate(200, 200);
    pen.rotate(turn);
    pen.fillRect(-width / 2, -height / 2, width, height);
  });
  const dot = await dotsOf(await retouch(goods, { kind: "edit", text: "背景换成木桌" }));
  const isWood = (y: number) => dot(20, y)[0]! - dot(20, y)[2]! > 37;
  expect([isWood(60), isWood(380)]).toEqual([!isStanding, true]);
});

test("what was cut out once needs no second cut, stands on any ground, and stays clear without one", async () => {
  const figure = draw(240, 240, (pen) => {
    // Out of focus, so that it can become clearer.
    pen.filter = "blur(1.5px)";
    pen.fillStyle = "#c33";
    pen.fillRect(80, 60, 80, 120);
    pen.fillStyle = "#fff";
    for (const x of [88, 98, 136, 146]) pen.fillRect(x, 66, 5, 108);
  });
  const dot = await dotsOf(await retouch(figure, { kind: "edit", text: "换成白色背景" }));
  expect(dot(10, 10).every((value) => value > 245)).toBe(true);
  expect(dot(120, 120)[1]).toBeLessThan(90);
  for (const change of [{ kind: "edit", text: "调亮一点" }, { kind: "sharpen" }] as const) {
    const changed = await retouch(figure, change);
    const clear = await dotsOf(changed);
    expect([clear(3, 3)[3], clear(changed.width / 2, changed.height / 2)[3]]).toEqual([0, 255]);
  }
  await expect(check(figure, { kind: "edit", text: "虚化背景" })).rejects.toThrow("没有背景");
});

test("a white hair before a dark wall stays white, and the wall beside it goes", () => {
  const cat = draw(200, 120, (pen) => {
    pen.fillStyle = "#40382c";
    pen.fillRect(0, 0, 200, 120);
    pen.fillStyle = "#f4efe6";
    pen.fillRect(0, 0, 90, 120);
    // Thinner than a dot, it is half as bright.
    pen.fillStyle = "#9a9389";
    pen.fillRect(90, 60, 60, 1);
  });
  // Networks cover a hair wholly, and a little beside it.
  const cover = new Float32Array(200 * 120).map((_, dot) => {
    const [x, y] = [dot % 200, Math.floor(dot / 200)];
    return x < 90 || (x < 150 && Math.abs(y - 60) < 2) ? 1 : 0;
  });
  const pen = lift(cat, trimmed(cat, cover)).getContext("2d");
  const [red = 0, , , share = 0] = pen.getImageData(120, 60, 1, 1).data;
  expect(red).toBeGreaterThan(200);
  expect([share > 80, share < 200, pen.getImageData(120, 61, 1, 1).data[3]! < 40]).toEqual([
    true,
    true,
    true,
  ]);
});

test("what a photo shows goes on around it", async () => {
  const place = { width: 320, height: 200, left: 50, top: 20 };
  const dot = await dotsOf(await retouch(view, { kind: "expand", ...place }));
  const isSky = ([, , blue]: number[]) => blue! > 180;
  // In the new corners, beside the old edge and on the photo itself.
  const sky = [dot(6, 6), dot(310, 90), dot(160, 40)],
    grass = [dot(6, 190), dot(310, 130), dot(160, 150)];
  expect([...sky, ...grass].map(isSky)).toEqual([true, true, true, false, false, false]);
});

test("a photo whose edge is dark has no frame when more is seen around it", async () => {
  const sky = draw(480, 320, (pen) => {
    const light = pen.createLinearGradient(0, 0, 60, 0);
    light.addColorStop(0, "#2d3c4b");
    light.addColorStop(1, "#86b4e0");
    pen.fillStyle = light;
    pen.fillRect(0, 0, 480, 320);
  });
  const place = { width: 576, height: 384, left: 48, top: 32 };
  const dot = await dotsOf(await retouch(sky, { kind: "expand", ...place }));
  expect(Math.abs(dot(36, 192)[1]! - dot(49, 192)[1]!)).toBeLessThan(40);
});

test("a red dusk is one wish: its sky isn't dyed first", async () => {
  const dot = await dotsOf(await retouch(view, { kind: "edit", text: "把天空换成火红的晚霞" }));
  const [red = 0, , blue = 0] = dot(120, 84);
  expect(red).toBeGreaterThan(blue);
});

test("whoever is cut off below gets no other body, but a photo at the foot of its canvas goes on above", async () => {
  const place = { kind: "expand", width: 300, height: 500, left: 0 } as const;
  await expect(retouch(portrait, { ...place, top: 50 })).rejects.toThrow("下边截断");
  const dot = await dotsOf(await retouch(portrait, { ...place, top: 100 }));
  const [before, after] = [(await dotsOf(portrait))(150, 200), dot(150, 300)];
  expect(after.every((value, part) => Math.abs(value - before[part]!) < 12)).toBe(true);
});

test("a blurred edge gets narrower, and a clear photo is refused", async () => {
  const beam = (blur: number) =>
    draw(900, 600, (pen) => {
      pen.fillStyle = "#ddd";
      pen.fillRect(0, 0, 900, 600);
      pen.filter = blur > 0 ? `blur(${blur}px)` : "none";
      pen.fillStyle = "#444";
      pen.fillRect(300, -50, 300, 700);
    });
  const steepest = async (picture: Awaited<ReturnType<typeof retouch>> | Canvas) => {
    const dot = await dotsOf(picture);
    return Math.max(
      ...Array.from({ length: 40 }, (_, x) => dot(280 + x, 300)[1]! - dot(281 + x, 300)[1]!),
    );
  };
  const soft = beam(3);
  const clear = await steepest(await retouch(soft, { kind: "sharpen" }));
  expect(clear / (await steepest(soft))).toBeGreaterThan(1.3);
  await expect(check(beam(0), { kind: "sharpen" })).rejects.toThrow("已经很清晰");
});

/** Friends on a sofa. */
const friends = async (paintOn: (pen: ReturnType<Canvas["getContext"]>) => void = () => {}) => {
  const folder = dirname(require.resolve("@vladmandic/face-api/package.json"));
  const photo = await loadImage(join(folder, "demo/sample2.jpg"));
  return draw(700, 498, (pen) => {
    paintOn(pen);
    pen.drawImage(photo, 0, 0, 700, 498);
  });
};
const lightsOf = (picture: Awaited<ReturnType<typeof retouch>> | Canvas) => {
  const pen = createCanvas(700, 498).getContext("2d");
  pen.drawImage(picture, 0, 0);
  return pen.getImageData(0, 0, 700, 498).data.filter((_, at) => at % 4 === 1);
};

test("scratches, a fold and a torn corner go from an old print, with the light and shade beside them", async () => {
  const print = await friends((pen) => {
    pen.filter = "grayscale(1)";
  });
  const worn = draw(700, 498, (pen) => {
    pen.drawImage(print, 0, 0);
    for (let far = 0; far < 14; far++) {
      pen.fillStyle = `rgba(0,0,0,${0.2 * (1 - far / 14)})`;
      pen.fillRect(0, 200 + far, 700, 1);
    }
    pen.fillStyle = pen.strokeStyle = "#f4efe4";
    for (let x = 0; x < 700; x += 2) pen.fillRect(x, 199, 2, 1.5 + 1.5 * Math.sin(x * x));
    for (const [start, end, wide] of [
      [60, 260, 1],
      [420, 330, 1.4],
      [640, 480, 3],
    ] as const) {
      pen.lineWidth = wide;
      pen.beginPath();
      pen.moveTo(start, 0);
      pen.quadraticCurveTo(start, 250, end, 498);
      pen.stroke();
    }
    // A corner is torn off.
    pen.beginPath();
    for (const [x, y] of [
      [700, 498],
      [700, 420],
      [660, 440],
      [610, 498],
    ] as const)
      pen.lineTo(x, y);
    pen.fill();
  });
  const [before, after] = [print, worn].map(lightsOf);
  const mended = lightsOf(await retouch(worn, { kind: "repair" }));
  const apart = (one = before, other = after) =>
    one!.reduce((sum, value, dot) => {
      const isWorn = Math.abs(before![dot]! - after![dot]!) > 12;
      return sum + (isWorn ? Math.abs(value - other![dot]!) : 0);
    }, 0);
  expect(apart(before, mended) / apart()).toBeLessThan(0.3);
});

test("a small photo grows with clear edges, and one that would only grow is refused", async () => {
  await expect(check(view, { kind: "sharpen" })).rejects.toThrow("看不出差别");
  const soft = draw(240, 160, (pen) => {
    pen.filter = "blur(2px)";
    pen.drawImage(view, 0, 0);
    // A fence has many edges.
    pen.fillStyle = "#fff";
    for (let x = 10; x < 180; x += 20) pen.fillRect(x, 60, 9, 80);
  });
  const large = await retouch(soft, { kind: "sharpen" });
  expect(large.width).toBeGreaterThanOrEqual(480);
  const size = large.width / 240;
  const dot = await dotsOf(large);
  const { width, height } = large;
  const grown = await dotsOf(
    draw(width, height, (pen) => pen.drawImage(soft, 0, 0, width, height)),
  );
  const step = (at: typeof dot) => at(200 * size, 89 * size)[2]! - at(200 * size, 91 * size)[2]!;
  expect(step(dot)).toBeGreaterThan(1.1 * step(grown));
});

test("a photo without damage has nothing to repair", async () => {
  await expect(retouch(await friends(), { kind: "repair" })).rejects.toThrow("几乎没有变化");
});

test("nobody pays for a photo that comes back as it was", async () => {
  const grey = draw(200, 200, (pen) => {
    pen.fillStyle = "#888";
    pen.fillRect(0, 0, 200, 200);
  });
  await expect(retouch(grey, { kind: "edit", text: "改成黑白" })).rejects.toThrow("看不出变化");
});

test("an instruction changes what it names", async () => {
  const white = await dotsOf(
    await retouch(portrait, { kind: "edit", text: "换成白色背景，其他不变" }),
  );
  expect(white(8, 8).every((value) => value > 245)).toBe(true);
  expect(white(150, 160).every((value) => value > 245)).toBe(false);
  const autumn = await dotsOf(await retouch(view, { kind: "edit", text: "改成秋天" }));
  const [red = 0, green = 0] = autumn(120, 150);
  expect(red).toBeGreaterThan(green);
});

test("a black-and-white photo gets a sea without colours", async () => {
  const print = draw(300, 400, (pen) => {
    pen.filter = "grayscale(1)";
    pen.drawImage(portrait, 0, 0);
  });
  const dot = await dotsOf(await retouch(print, { kind: "edit", text: "背景换成海边" }));
  const sky = dot(8, 8).slice(0, 3);
  expect(Math.max(...sky) - Math.min(...sky)).toBeLessThan(6);
});

test("words on clothes stay, and no sign is wiped in their place", async () => {
  const shop = draw(300, 400, (pen) => {
    pen.drawImage(portrait, 0, 0);
    pen.fillStyle = "#fff";
    pen.fillRect(0, 0, 300, 56);
    pen.fillStyle = "#111";
    pen.font = `700 44px ${family("sans", "SALE")}`;
    pen.fillText("SALE", 20, 44);
  });
  await expect(check(shop, { kind: "edit", text: "去掉衣服上的字" })).rejects.toThrow("人身上");
});

test("of the words on a sign only those go that are named", async () => {
  const sign = draw(600, 300, (pen) => {
    pen.fillStyle = "#fff";
    pen.fillRect(0, 0, 600, 300);
    pen.fillStyle = "#111";
    pen.font = `700 60px ${family("sans", "SALE")}`;
    pen.fillText("SALE", 40, 100);
    pen.fillText("PLEASE WAIT", 40, 240);
  });
  const edit = (text: string) => ({ kind: "edit", text }) as const;
  const linesOf = async (text: string) => {
    const dot = await dotsOf(await retouch(sign, edit(text)));
    return [80, 220].map((y) =>
      Array.from({ length: 300 }, (_, x) => dot(x, y)[0]!).some((light) => light < 99),
    );
  };
  expect(await linesOf("去掉“SALE”")).toEqual([false, true]);
  expect(await linesOf("“PLEASE WAIT”去掉，换成“GO”")).toEqual([true, true]);
  await expect(check(sign, edit("去掉“WAIT”"))).rejects.toThrow("单独的“WAIT”");
});

test.each([
  ["变清晰", ""],
  ["修复照片上的折痕和划痕", "certain"],
  ["把背景换成海边日落，保持人物和光线协调", "varied"],
  ["改成傍晚的逆光", "certain"],
  ["让人物露出自然的微笑", "certain"],
  ["把头发染成栗棕色", "certain"],
  ["把上衣换成红色", "certain"],
  ["改成水彩风格", "certain"],
  ["做成油画风格", "certain"],
  ["做一张蓝底证件照", "certain"],
  ["眼睛大一点，脸小一点", "certain"],
  ["给她戴上墨镜", "certain"],
  ["给她戴上草帽", ""],
  ["帽子换成红色", ""],
  ["把照片里的人做成桌面上的萌趣手办", "certain"],
  ["让人物抬起右手打招呼", ""],
  ["去掉左边的大象", ""],
  ["变清晰，再加一条龙", ""],
])(
  "before anyone pays it is known whether “%s” can be done, and in other ways",
  async (text, outcome) => {
    const answer = check(portrait, { kind: "edit", text });
    if (outcome) expect(String(await answer)).toBe(`"${outcome}"`);
    else await expect(answer).rejects.toThrow(/还不会|还不懂|只能|还去不掉|看不出差别/);
  },
);

test.each([
  ["那只黑狗", "狗"],
  ["狗狗旁边的树枝都", "树枝"],
  ["狗的尾巴", "尾巴"],
  ["那辆红色的车", "车"],
  ["穿红衣服的人", "人"],
  ["桌上的猫和狗", "猫 狗"],
])("of “%s” only “%s” is meant", (phrase, names) => {
  const words = namedIn(phrase);
  expect(words.map(({ text }) => text).join(" ")).toBe(names);
});

test("a word for a dog means no kennel, and one for a book no bag", () => {
  const means = (text: string, name: string) => namedIn(text).some((word) => isCalled(word, name));
  expect([means("小黑狗", "狗"), means("金毛", "狗"), means("车", "汽车")]).toEqual([
    true,
    true,
    true,
  ]);
  expect([
    means("狗窝", "狗"),
    means("热狗", "狗"),
    means("马", "狗"),
    means("书包", "书"),
  ]).toEqual([false, false, false, false]);
});

test.each([
  ["trousers", 40, true],
  ["a skirt", 200, false],
])("%s are told by where the legs part", (_, crotch, expected) => {
  const cover = new Float32Array(100 * 200).map((_, dot) => {
    const [x, y] = [dot % 100, Math.floor(dot / 100)];
    return y < 130 && x > 20 && x < 80 && (y < crotch || Math.abs(x - 50) > 6) ? 1 : 0;
  });
  const pair = (y: number) => [[35, y, 1] as const, [65, y, 1] as const] as const;
  const body = { hips: pair(10), knees: pair(100), ankles: pair(190) };
  expect(isParted(cover, { width: 100 }, body)).toBe(expected);
});

test("a menu is translated where its words stand, and what nobody can translate is refused", async () => {
  const write = (...lines: string[]) =>
    draw(500, 80 * lines.length + 40, (pen) => {
      pen.fillStyle = "#fff";
      pen.fillRect(0, 0, 500, 999);
      pen.fillStyle = "#222";
      pen.font = `44px ${family("sans", lines.join(""))}`;
      for (const [index, line] of lines.entries()) pen.fillText(line, 40, 80 + index * 80);
    });
  const menu = write("宫保鸡丁", "西红柿炒鸡蛋");
  const english = { kind: "translation", from: "zh", to: "en" } as const;
  const translated = await retouch(menu, english);
  const again = draw(500, 200, (pen) => pen.drawImage(translated, 0, 0));
  // Read back, it is English.
  await expect(check(again, { ...english, from: "auto", to: "zh" })).resolves.toBeDefined();
  await expect(check(again, english)).rejects.toThrow("没有看清中文");
  await expect(check(menu, { ...english, to: "jp" })).rejects.toThrow("中文和英语");
  // Beside what is known a line may stay as it is.
  await expect(check(write("宫保鸡丁", "我们不见不散"), english)).resolves.toBeDefined();
  await expect(check(write("我们不见不散"), english)).rejects.toThrow("不见不散");
});

test("every line of a long page is translated", async () => {
  const lines = Array.from({ length: 12 }, (_, index) => 200 + 400 * index);
  const page = draw(600, 4800, (pen) => {
    pen.fillStyle = "#fff";
    pen.fillRect(0, 0, 600, 4800);
    pen.fillStyle = "#222";
    pen.font = `40px ${family("sans", "全场五折")}`;
    for (const line of lines) pen.fillText("全场五折", 200, line);
  });
  const translated = await retouch(page, { kind: "translation", from: "zh", to: "en" });
  const both = draw(600, 4800, (pen) => {
    pen.drawImage(page, 0, 0);
    pen.globalCompositeOperation = "difference";
    pen.drawImage(translated, 0, 0);
  }).getContext("2d");
  const isSame = (line: number) =>
    both.getImageData(200, line - 40, 200, 50).data.every((dot, at) => at % 4 === 3 || dot < 100);
  expect(lines.filter(isSame)).toEqual([]);
});

test("a room gets a style that the studio knows", async () => {
  const room = { kind: "interior", scene: "卧室" } as const;
  const furnished = await retouch(view, { ...room, wish: "北欧风" });
  expect([furnished.width, furnished.height]).toEqual([240, 160]);
  await expect(check(view, { ...room, wish: "火星风" })).rejects.toThrow("还不会这种装修风格");
  await expect(check(view, { ...room, wish: "北欧风，放一台三角钢琴" })).rejects.toThrow("钢琴");
});
