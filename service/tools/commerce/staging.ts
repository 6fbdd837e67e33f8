import type { Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { type Cast, type Seller, sellerOf, unseen } from "./casting";
import type { Shown } from "./goodsFilm";
import type { GoodsOrder } from "./goodsOrder";
import type { Plan } from "./goodsPlan";
import type { Manner } from "./manners";
import { reasonsAgainst, usualWearer } from "./wearing";

/** Says what is seen at each turn of a film, and who speaks unseen. */
export async function stage(order: GoodsOrder, cast: Cast, plan: Plan, { draw }: Workshop) {
  const { manner, scenes } = plan;
  const { tool, isTemplateTool } = order.place;
  const photos = await Promise.all(cast.goods.map(({ read }) => read()));
  const photoAt = (turn: number) => photos[turn % photos.length] ?? refuse(409, "请先选择商品图片");

  if (tool.shows === "clothes") {
    const wearer = (await cast.actor()) ?? usualWearer(order.request);
    const reasons = await reasonsAgainst(photos, wearer, draw);
    const { voice } = await sellerOf(wearer, draw);
    const at = (turn: number): Shown => ({
      photo: photoAt(turn),
      ...(!reasons[turn % photos.length] && { wearer }),
    });
    return { voice, at };
  }

  const sellers = await sellersIn(manner, await cast.sellers(), draw);
  /** Whoever sells is seen each time, or after the photo has been seen by itself. */
  const every = manner.isTalk || isTemplateTool || !scenes[1] ? 1 : 2;
  const sellerAt = (time: number): Pick<Shown, "seller" | "side"> => ({
    seller: sellers[time % sellers.length],
    side: time % 2 === 0 ? "left" : "right",
  });
  const at = (turn: number): Shown => ({
    photo: photoAt(turn),
    isPlace: tool.shows === "shop",
    ...((turn + 1) % every === 0 && sellerAt(Math.floor(turn / every))),
  });
  return { voice: sellers[0]?.voice ?? unseen, at };
}

/** Whom the user has chosen is the first of those in a story; who has chosen nobody gets the people of the sample. */
async function sellersIn({ people = [] }: Manner, chosen: Seller[], draw: Workshop["draw"]) {
  const [hero] = chosen;
  if (hero && (people.length < 2 || chosen.length > 1)) return chosen;
  const usual = await Promise.all(people.map((text, seed) => sellerOf({ text, seed }, draw)));
  return hero ? usual.slice(1).flatMap((other) => [hero, other]) : usual;
}
