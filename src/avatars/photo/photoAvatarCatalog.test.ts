/*
 * Guards the catalog's ids, names and suggested anchors with one hash over all rows.
 */
import { createHash } from "node:crypto";
import { characterGroups, exampleGroups, photoStyles, speakers } from "./photoAvatarCatalog";

const charactersOf = <Row>(groups: { characterList: Row[] }[]) =>
  groups.flatMap(({ characterList }) => characterList);

test("every row keeps its id and name: stored forms and receipts are checked by them", () => {
  const characters = charactersOf(characterGroups);
  const rows = [characters, charactersOf(exampleGroups), photoStyles, speakers].map((list) =>
    list.map(({ id, name }) => [id, name]),
  );
  expect(rows.map(({ length }) => length)).toEqual([18, 24, 5, 52]);
  const voices = characters.map(({ speakerId }) => speakerId);
  const digest = createHash("sha256")
    .update(JSON.stringify([rows, voices]))
    .digest("hex");
  // Order counts as well as content, so moving a row changes the digest even when the lengths
  // above still match.
  expect(digest.slice(0, 16)).toBe("831b8512a86746d7");
});
