import { sha256Of } from "../sha256";
import type { Team } from "../teams/teams";
import { type Product, products, rules } from "./products";

const day = 24 * 3600_000;
/** Days begin in China. */
const dayOf = (time: number) => Math.floor((time + 8 * 3600_000) / day);

const offered = products.filter(({ offerFen }) => offerFen !== undefined);

interface Buyer {
  team: Team;
  now: number;
  /** How many people its plan lets in. */
  seats: number;
  /** What whoever looks has had, in whichever team. */
  had: Set<string>;
}

/** What a team can buy at this moment, each bound to its price and to the rules. */
export const catalogFor = (buyer: Buyer) =>
  products.map((product) => {
    const { offerFen, isOnce, storeLimit, ...shown } = {
      ...product,
      ...offerOf(product, buyer.now),
    };
    const purchaseRestriction = restrictionOf(product, buyer);
    const bound = [buyer.team.id, shown.id, shown.priceFen, rules];
    const quote = sha256Of(JSON.stringify(bound));
    return { ...shown, quote, ...(purchaseRestriction && { purchaseRestriction }) };
  });

/** One pack of points is cheaper each day, until midnight. */
function offerOf({ id, priceFen, offerFen }: Product, now: number): Partial<Product> {
  const isOffered = offered[dayOf(now) % offered.length]?.id === id;
  if (!isOffered || offerFen === undefined) return {};
  return {
    priceFen: offerFen,
    description: `今日特价，24:00 恢复 ¥${(priceFen / 100).toFixed(2)}`,
  };
}

function restrictionOf(product: Product, { team, seats, had }: Buyer): string | undefined {
  const { id, title, kind, memberLimit = 0, isOnce, purchaseRestriction } = product;
  if (purchaseRestriction) return purchaseRestriction;
  if (isOnce && had.has(id)) return "你已经领取过。";
  if (kind === "plan" && memberLimit < seats)
    return `当前${team.planTitle}的权益更高，到期后可购买${title}。`;
  return undefined;
}
