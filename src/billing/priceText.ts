const twoPlaces = { minimumFractionDigits: 2, maximumFractionDigits: 2 };

/** An amount of fen, as prices are written. */
export const priceText = (fen?: number | null) =>
  typeof fen === "number" ? `¥${(fen / 100).toLocaleString("zh-CN", twoPlaces)}` : "—";

/** With the sign of what was added. */
export const pointsText = (points: number) =>
  `${points > 0 ? "+" : ""}${points.toLocaleString("zh-CN", { maximumFractionDigits: 3 })} 点`;
