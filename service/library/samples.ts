import { setTimeout as wait } from "node:timers/promises";
import type { Job, Painter } from "../../studio/studio";
import type { Accounts } from "../account/accounts";
import type { Teams } from "../teams/teams";
import type { Library } from "./library";

interface Sample {
  name: string;
  job: Job;
}

const picture = (name: string, text: string, seed: number, width = 900, height = 1200): Sample => ({
  name: `${name}.jpg`,
  job: { kind: "picture", text, seed, width, height },
});

interface Action {
  speech?: string;
  /** People on smaller films can't be made to say something else. */
  width?: number;
  height?: number;
}

const film = (name: string, text: string, seed: number, action: Action = {}) => ({
  name: `${name}.mp4`,
  job: { kind: "film", text, seed, width: 540, height: 960, seconds: 6, ...action } as const,
});

const music = (name: string, text: string): Sample => ({
  name: `${name}.wav`,
  job: { kind: "music", text, seed: 3, seconds: 24 },
});

/** What the studio is told for each product and each backdrop. */
const products = {
  明前龙井: "茶",
  春茶礼盒: "礼盒",
  桂花鲜奶茶: "奶茶",
  茶香奶黄包: "点心",
  樱桃奶油蛋糕: "蛋糕",
  冷泡果茶: "果汁",
};
const backdrops = ["棚拍", "清晨 庭院", "江南 山水", "窗边 暖光", "竹林"];

const folders: Record<string, Sample[]> = {
  商品图: [
    picture("首页横幅-茶山晨雾", "江南 烟雨 风景", 50, 1500, 750),
    picture("首页横幅-云海日出", "高山 云海 清晨 风景", 51, 1500, 750),
    ...Object.entries(products).flatMap(([product, words], row) =>
      backdrops.map((backdrop, index) => {
        const name = `${product}-主图${index + 1}`;
        return picture(name, `${words} ${backdrop}`, row * 5 + index + 1, 800, 800);
      }),
    ),
  ],
  人物与场景: [
    picture("旗袍讲解-园林", "旗袍女介绍茶 园林", 41),
    picture("汉服茶艺师-竹林", "汉服女写真 竹林", 45),
    picture("茶艺师-烟雨山水", "男茶艺师 汉服 介绍茶 山水", 53),
    picture("闺蜜踏青", "闺蜜 春 草原半身", 46),
    picture("门店-吧台", "咖啡店 暖光", 48, 1200, 900),
    picture("门店-会客区", "客厅 日出", 49, 1200, 900),
  ],
  音乐: [music("午后茶席", "国风"), music("直播间暖场", "活力流行"), music("新品预告", "科技电子")],
  短视频: [
    film("春茶礼盒-开箱", "礼盒 棚拍", 16),
    film("茶山晨雾-空镜", "江南 烟雨 风景", 50),
    film("明前龙井-冲泡", "茶 江南 山水", 3),
    film("新茶上市-口播", "旗袍女介绍茶 园林", 41, {
      speech: "南巷新茶上市，今天下单送品鉴装。",
      width: 720,
      height: 1280,
    }),
  ],
};

const all = Object.values(folders).flat();

/** Nobody waits longer than this for the studio; what is still missing shows at the next look. */
const patience = 6000;

interface Parts {
  library: Library;
  accounts: Accounts;
  teams: Teams;
  painter: Painter;
}

/**
 * The files of the account to try the app with, painted when its library is first opened. Each is added
 * under its own name, so a service that was stopped halfway goes on where it was, and what the user
 * deletes stays deleted.
 */
export function createSamples({ library, accounts, teams, painter }: Parts) {
  /** By folder. */
  const underway = new Map<number, Promise<unknown>>();

  function fillFolder(teamId: number, name: string, samples: Sample[]) {
    const { id: root } = library.items.root(teamId);
    const { id: parentId } = library.createFolder(teamId, name, { parentId: root, name, size: 0 });
    const missing = samples.filter((sample) => !library.isKnown(teamId, sample.name));
    // Painted side by side, added one after another: the newest file is listed first.
    const filling = missing.reduceRight<Promise<unknown>>(async (before, { name, job }) => {
      const [picture] = await Promise.all([painter.draw(job), before]);
      return library.add(teamId, { name, content: [picture], requestId: name, parentId });
    }, Promise.resolve());
    const end = filling.catch(console.error).finally(() => underway.delete(parentId));
    underway.set(parentId, end);
  }

  const isSampleTeam = (teamId: number) =>
    teams.ofAccount(accounts.byPhone("13800000001")?.id ?? "")[0]?.id === teamId;

  /** The root is there at once, with its folders; in these it is worth waiting a little. */
  async function open(teamId: number, folderId = 0) {
    const isThere = (sample: Sample) => library.isKnown(teamId, sample.name);
    if (!isSampleTeam(teamId) || all.every(isThere)) return;
    if (underway.size === 0) {
      for (const [name, samples] of Object.entries(folders)) fillFolder(teamId, name, samples);
    }
    await Promise.race([underway.get(folderId), wait(patience, undefined, { ref: false })]);
  }

  return { open };
}
