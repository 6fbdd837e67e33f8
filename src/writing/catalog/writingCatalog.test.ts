/*
 * Checks the catalog as a whole: that ids lead to real tools, that the set of ids stays the same,
 * and that hints and examples keep within their lengths. Lookups go through writingProfile, while
 * the table itself supplies the full list of profiles.
 */
import { writingProfile, writingSupported } from "../writingTask";
import { writingEntries, writingProfileTable } from "./writingCatalog";

const profiles = Object.values(writingProfileTable).filter((profile) => profile !== undefined);

it("has a tool behind every card and every related one", () => {
  expect(writingEntries).toHaveLength(88);
  // Cards carry no relatedIds, so these are taken off before the rest is compared with the grid.
  for (const { relatedIds, ...entry } of writingEntries.map(({ id }) => writingProfile(id))) {
    expect(writingEntries).toContainEqual(entry);
    // From the grid nothing leads to a tool that can't write yet, but for the stories.
    expect(relatedIds.every((id) => id === 150 || writingSupported(id) || id > 200)).toBe(true);
  }
  const related = profiles.flatMap(({ relatedIds }) => relatedIds);
  // Each related id must come back as itself, which fails if a lookup ends at another tool.
  expect(related.map((id) => writingProfile(id).id)).toEqual(related);
  expect(writingProfile(7).relatedIds).toEqual([242, 125]);
  // 2 has its own difference, 119 takes 1 from its grid twin 225, 231 is the voice call, and 317
  // comes from the lyrics profile.
  expect([2, 119, 231, 317].map((id) => writingProfile(id).otherSupport)).toEqual([
    12, 1, 20, 4001,
  ]);
});

// Drafts, receipts and records of phones in use name these ids.
it("keeps every tool that was shipped", () => {
  // Number-like keys come out in ascending order, so moving tools about in the source doesn't
  // change this list.
  expect(profiles.map(({ id }) => id).join(" ")).toMatchInlineSnapshot(
    `"1 2 4 6 7 8 9 10 11 14 15 17 18 19 20 22 24 26 28 29 31 32 34 36 38 39 40 43 49 52 54 55 56 58 59 62 63 66 67 68 81 87 90 95 105 106 107 108 109 110 111 112 117 119 120 121 122 125 140 141 142 143 144 145 146 147 148 149 150 151 152 154 155 156 157 158 159 160 161 163 164 165 166 168 169 171 172 173 174 175 176 177 178 179 180 182 184 186 187 188 189 190 191 192 195 196 198 199 200 201 202 203 204 205 207 208 209 210 211 212 213 214 215 216 217 218 219 220 222 223 224 225 226 227 228 230 231 232 233 235 236 237 238 239 241 242 253"`,
  );
});

it("asks for something that fits into the input", () => {
  for (const { hint, defaultContent, maxToken } of profiles) {
    expect(hint.length).toBeLessThanOrEqual(158);
    // With limits of 500 and 1000, 145 is the bound that counts; a smaller maxToken would take
    // over.
    expect(defaultContent.length).toBeLessThanOrEqual(Math.min(145, maxToken));
  }
});
