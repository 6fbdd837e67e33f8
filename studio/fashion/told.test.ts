/*
 * Feeds Chinese descriptions to clothesIn and checks the garments it finds, in order, with their
 * cut, weave and colours.
 */
import { clothesIn } from "./told";

test.each([
  ["穿条纹T恤和牛仔短裤", [{ weave: "stripes" }, { cut: { kind: "trousers", length: 50 } }]],
  ["粉色长袖连衣裙", [{ cut: { kind: "dress", sleeve: 1 } }]],
  ["黑色吊带长裙，戴草帽", [{ cut: { kind: "dress", neck: "straps" } }]],
  ["白衬衫配灰色百褶裙", [{ cut: { front: "buttons" } }, { cut: { detail: "pleats" } }]],
])("“%s” tells of each garment how it is cut", (text, clothes) => {
  // Only the fields named here are compared, but both lists must be equally long, so a garment too
  // many fails.
  expect(clothesIn(text)).toMatchObject(clothes);
});

test("each garment has the colours that stand before its name", () => {
  const [coat, trousers] = clothesIn("米色风衣黑色西裤");
  expect(coat!.colour![0]).toBeGreaterThan(10 * trousers!.colour![0]);
  // The first colour sign, 红, dyes the cloth; the second, 黑, its figures.
  const [shirt] = clothesIn("红黑格子衬衫");
  expect(shirt!.colour![0]).toBeGreaterThan(5 * shirt!.figure![0]);
});
